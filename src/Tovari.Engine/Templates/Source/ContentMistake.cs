namespace Tovari.Engine;

/// <summary>A mistake in a source file, printed as compilers do so that editors and build logs can jump to it.</summary>
public sealed record ContentMistake(SourcePlace Place, string Code, string Text)
{
    public override string ToString() => $"{Place}: error {Code}: {Text}";
}
