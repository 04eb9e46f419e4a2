using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Checks font files and whether their sprites exist, and packs the files unchanged.</summary>
public sealed class FontStep : IContentStep, IChecksAssets
{
    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool) => pool.TakeFiles(".font").Select(f => new ContentJob([f.Path], [f], output =>
    {
        // Used for every sprite that exists, because the check of a font doesn't depend on the contents of its sprites.
        var placeholder = new Sprite("", new Texture("", 1, 1), 0, 0, 1, 1);
        // A sprite name without an atlas refers to the atlas that has the font's name.
        var mistakes = FontDescription.Check(f.ReadText(), name => output.Catalog.Contains(typeof(Sprite), name.Contains(':') ? name : $"{f.PathWithoutExtension}:{name}") ? placeholder : null);
        if (mistakes.Count > 0)
            throw new ContentException(mistakes.ConvertAll(m => new ContentMistake(new SourcePlace(f.Path, m.Line, 1), "FNT01", m.Text)));
        output.Add(f.Path, f.ReadBytes());
    }));
}
