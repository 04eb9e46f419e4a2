namespace Tovari.Engine;

/// <summary>
/// A mistake in a source file. <c>ToString</c> uses the format of compiler errors, so that editors and build logs can link to the line.
/// </summary>
public sealed record ContentMistake(SourcePlace Place, string Code, string Text)
{
    public override string ToString() => $"{Place}: error {Code}: {Text}";
}
