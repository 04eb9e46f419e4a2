namespace Tovari;

/// <summary>Like <see cref="LinuxFactAttribute"/>, but for a test with a table of cases.</summary>
public sealed class LinuxTheoryAttribute : TheoryAttribute
{
    public LinuxTheoryAttribute() => Skip = new LinuxFactAttribute().Skip;
}
