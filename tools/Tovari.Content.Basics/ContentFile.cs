using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A source file below the content folder.</summary>
/// <param name="Path">From the content folder on, with slashes: the name that code and templates use.</param>
public sealed record ContentFile(string Path, string FullPath, long Length, DateTime Changed)
{
    public string Ending => System.IO.Path.GetExtension(Path);

    public string Stem => Path[..^Ending.Length];

    public string Folder => Path[..Math.Max(0, Path.LastIndexOf('/'))];

    public string ShortName => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <summary>Changes with the file.</summary>
    public string Stamp => $"{Path}|{Length}|{Changed.Ticks}";

    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);

    public string ReadText() => File.ReadAllText(FullPath);

    public SourceElement ReadXml() => SourceReader.Read(Path, ReadText());
}
