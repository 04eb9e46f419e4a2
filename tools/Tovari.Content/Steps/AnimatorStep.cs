using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Animators are checked by themselves here, and again by every template that uses them.</summary>
public sealed class AnimatorStep : IContentStep, IChecksAssets
{
    public const string Source = ".animator.xml";
    public const string Ending = ".animator";

    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => tree.Take(f => f.Path.EndsWith(Source, StringComparison.OrdinalIgnoreCase)).Select(f => new ContentJob([f.Stem], [f], output =>
        {
            var source = f.ReadXml();
            AnimatorBinder.Bind(source, f.Path, output.Catalog.Has);
            output.Add(f.Stem, SourceFormat.ToBytes(source));
        }));
}
