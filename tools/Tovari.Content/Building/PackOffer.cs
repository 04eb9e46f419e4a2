using System.IO.Hashing;
using System.Security.Cryptography;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Makes what a content server offers of the packs that come with the program.</summary>
internal static class PackOffer
{
    private const string List = "list.txt";

    /// <summary>It must be there before any download, and is never taken from one.</summary>
    private const string Local = "localdata";

    /// <param name="serverFolder">That of one version of the content.</param>
    public static void Write(string packFolder, string serverFolder)
    {
        var packs = Directory.GetFiles(packFolder, "*.pack");
        // A mistyped folder would take the place of what is offered now.
        if (packs.Length == 0)
            throw new FileNotFoundException("There are no packs in " + packFolder);
        Directory.CreateDirectory(serverFolder);
        var offered = new List<DLCPackJson>();
        foreach (var file in packs.Order(StringComparer.Ordinal))
        {
            using var pack = AssetPack.Open(file);
            if (pack.Name == Local)
                continue;
            var memory = new MemoryStream();
            AssetPackWriter.Write(memory, pack.Names.Select(name => ((Resources2.DLC_PATH + name).ToLowerInvariant(), pack.Read(name))));
            var bytes = memory.ToArray();
            File.WriteAllBytes(Path.Combine(serverFolder, Path.GetFileName(file)), bytes);
            offered.Add(new DLCPackJson
            {
                url = Path.GetFileName(file), crc = Crc32.HashToUInt32(bytes), size = (uint)bytes.Length,
                hash = Convert.ToHexStringLower(SHA256.HashData(bytes).AsSpan(0, 16)),
            });
        }
        // Last: whoever asks meanwhile finds the former list, or none.
        File.WriteAllBytes(Path.Combine(serverFolder, List), DLCDataJson.WriteFile(offered));
    }
}
