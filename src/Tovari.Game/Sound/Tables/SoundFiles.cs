using Tovari.Engine;

namespace Tovari;

/// <summary>The files of the sound tables. They must be opened on the main thread, but can be read on any thread.</summary>
public sealed class SoundFiles
{
    private readonly Dictionary<string, TextAsset> files;

    public SoundFiles(params IEnumerable<string> paths)
    {
        files = paths.ToDictionary(static path => path, static path => Resources2.Load<TextAsset>(path, allowNull: false)!);
        foreach (var file in files.Values)
            Resources2.Release(file);
    }

    public string GetText(string path) => files[path].Text;
}
