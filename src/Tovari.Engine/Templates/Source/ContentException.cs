namespace Tovari.Engine;

/// <summary>Thrown for invalid content. The message lists the mistakes with file and line.</summary>
public sealed class ContentException(IReadOnlyList<ContentMistake> mistakes)
    : Exception(string.Join(Environment.NewLine, mistakes))
{
    public ContentException(SourcePlace place, string code, string text) : this([new ContentMistake(place, code, text)])
    {
    }

    public IReadOnlyList<ContentMistake> Mistakes { get; } = mistakes;
}
