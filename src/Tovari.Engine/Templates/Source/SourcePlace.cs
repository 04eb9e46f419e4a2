namespace Tovari.Engine;

/// <summary>A place in a source file, counted from 1.</summary>
public readonly record struct SourcePlace(string File, int Line, int Column)
{
    public override string ToString() => $"{File}({Line},{Column})";
}
