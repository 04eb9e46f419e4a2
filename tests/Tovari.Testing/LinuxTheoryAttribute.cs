namespace Tovari;

/// <summary>A <see cref="LinuxFactAttribute"/> with a table of cases.</summary>
public sealed class LinuxTheoryAttribute : TheoryAttribute
{
    public LinuxTheoryAttribute() => Skip = new LinuxFactAttribute().Skip;
}
