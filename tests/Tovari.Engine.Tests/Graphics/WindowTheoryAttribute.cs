namespace Tovari.Engine.Tests;

/// <summary>A <see cref="WindowFactAttribute"/> with a table of cases.</summary>
public sealed class WindowTheoryAttribute : TheoryAttribute
{
    public WindowTheoryAttribute() => Skip = new WindowFactAttribute().Skip;
}
