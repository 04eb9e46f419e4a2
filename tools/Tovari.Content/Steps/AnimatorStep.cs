using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Checks and packs animators. <see cref="TemplateStep"/> checks whether they fit the templates that use them.</summary>
public sealed class AnimatorStep : IContentStep, IChecksAssets
{
    private const string FileExtension = ".animator.xml";

    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(f => f.Path.EndsWith(FileExtension, StringComparison.OrdinalIgnoreCase)).Select(f => new ContentJob([f.PathWithoutExtension], [f], output =>
        {
            var source = f.ReadXml();
            AnimatorBinder.Bind(source, f.Path, output.Catalog);
            output.Add(f.PathWithoutExtension, SourceSerializer.ToBytes(source));
        }));

    /// <summary>Returns the animator of a template; null if it is missing or has mistakes, which the animator's own job reports.</summary>
    internal static AnimatorDefinition? Read(string path, ContentOutput output)
    {
        if (output.Catalog.Find(typeof(AnimatorDefinition), path) is not { } name || output.FindDependency(name + ".xml") is not { } file)
            return null;
        try
        {
            return AnimatorBinder.Bind(file.ReadXml(), file.Path);
        }
        catch (ContentException)
        {
            return null;
        }
    }
}
