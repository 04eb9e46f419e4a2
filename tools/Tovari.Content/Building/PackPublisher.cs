using System.IO.Hashing;
using System.Security.Cryptography;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Converts the packs that come with the program to the format of packs on a content server.</summary>
internal static class PackPublisher
{
    private const string ListFileName = "list.txt";

    /// <summary>The pack that the game needs before any download. It isn't published.</summary>
    private const string LocalPackName = "localdata";

    /// <param name="serverFolder">The folder for one version of the content.</param>
    public static void Write(string packFolder, string serverFolder)
    {
        var packs = Directory.GetFiles(packFolder, "*.pack");
        // Otherwise, a folder without packs would replace the current list by an empty one.
        if (packs.Length == 0)
            throw new FileNotFoundException("Build the content first. There are no packs in " + packFolder);
        Directory.CreateDirectory(serverFolder);
        var packList = new List<DLCPackJson>();
        foreach (var file in packs.Order(StringComparer.Ordinal))
        {
            using var pack = AssetPack.Open(file);
            if (pack.Name == LocalPackName)
                continue;
            var memory = new MemoryStream();
            AssetPackWriter.Write(memory, pack.Names.Select(name => ((Resources2.DLC_PATH + name).ToLowerInvariant(), pack.Read(name))));
            var bytes = memory.ToArray();
            File.WriteAllBytes(Path.Combine(serverFolder, Path.GetFileName(file)), bytes);
            packList.Add(new DLCPackJson
            {
                url = Path.GetFileName(file), crc = Crc32.HashToUInt32(bytes), size = (uint)bytes.Length,
                hash = Convert.ToHexStringLower(SHA256.HashData(bytes).AsSpan(0, 16)),
            });
        }
        // Written last, so that clients don't get a list of packs that are still incomplete.
        File.WriteAllBytes(Path.Combine(serverFolder, ListFileName), DLCDataJson.SerializePackList(packList));
    }
}
