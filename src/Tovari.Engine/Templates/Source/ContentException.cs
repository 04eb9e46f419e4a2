namespace Tovari.Engine;

/// <summary>Content that can't be used. The message names file and line of every mistake.</summary>
public sealed class ContentException(IReadOnlyList<ContentMistake> mistakes)
    : Exception(string.Join(Environment.NewLine, mistakes))
{
    public ContentException(SourcePlace place, string code, string text) : this([new ContentMistake(place, code, text)])
    {
    }

    public IReadOnlyList<ContentMistake> Mistakes { get; } = mistakes;
}
