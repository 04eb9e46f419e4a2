/*
 * Publishes two small packs to a server folder and checks the download list against the files
 * there. The test reads the list and the offered pack back as a client would, down to a text
 * inside the pack.
 */
using System.IO.Hashing;
using Tovari.Engine;

namespace Tovari.Content;

public sealed class PackOfferTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-packs").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_server_offers_all_packs_except_localdata_for_download()
    {
        foreach (var name in (string[])["localdata", "ui"])
        {
            // Disposed at the end of each pass, so the pack is completely written before it is
            // published.
            using var file = File.Create(Path.Combine(folder, name + ".pack"));
            AssetPackWriter.Write(file, [($"{name}/Texts/greeting.txt", "こんにちは"u8.ToArray())]);
        }
        var server = Path.Combine(folder, "server");
        PackPublisher.Write(folder, server);

        // The key is computed from the raw bytes of the list, so these are read in addition to the
        // text.
        var written = File.ReadAllBytes(Path.Combine(server, "list.txt"));
        var list = PlainJson.Read<DLCDataJson>(File.ReadAllText(Path.Combine(server, "list.txt")));
        var offered = Assert.Single(list.packs!);
        var bytes = File.ReadAllBytes(Path.Combine(server, offered.url!));
        Assert.Equal((DLCComponent.GetMD5FromJSON(written), Crc32.HashToUInt32(bytes), (uint)bytes.Length), (list.key, offered.crc, offered.size));
        using var pack = AssetPack.Open("ui", bytes);
        // Packs store paths in lower case below assets/dlc, unlike the path given to the writer.
        Assert.Equal("こんにちは"u8, pack.Read("assets/dlc/ui/texts/greeting.txt"));
    }
}
