using System.Security.Cryptography;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A source file of the content.</summary>
/// <param name="Path">Relative to the source folder, with forward slashes, such as "Masters/MapElementMaster/Castle.csv".</param>
public sealed record ContentFile(string Path, string FullPath)
{
    public string Extension => System.IO.Path.GetExtension(Path);

    public string PathWithoutExtension => Path[..^Extension.Length];

    public string Folder => Path[..Math.Max(0, Path.LastIndexOf('/'))];

    public string NameWithoutExtension => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <summary>The path with a hash of the contents. Not the date, which changes when the folder is copied or the branch is switched.</summary>
    public string Stamp { get; } = $"{Path}|{Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(FullPath)))}";

    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);

    public string ReadText() => File.ReadAllText(FullPath);

    public SourceElement ReadXml() => SourceReader.Read(Path, ReadText());
}
