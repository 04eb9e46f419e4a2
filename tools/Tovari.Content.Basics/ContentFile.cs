using System.Security.Cryptography;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A source file below the content folder.</summary>
/// <param name="Path">From the content folder on, with slashes: the name that code and templates use.</param>
public sealed record ContentFile(string Path, string FullPath)
{
    public string Ending => System.IO.Path.GetExtension(Path);

    public string Stem => Path[..^Ending.Length];

    public string Folder => Path[..Math.Max(0, Path.LastIndexOf('/'))];

    public string ShortName => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <summary>Changes with the file's name and contents, not with its date, which a copied folder or another branch renews.</summary>
    public string Stamp { get; } = $"{Path}|{Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(FullPath)))}";

    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);

    public string ReadText() => File.ReadAllText(FullPath);

    public SourceElement ReadXml() => SourceReader.Read(Path, ReadText());
}
