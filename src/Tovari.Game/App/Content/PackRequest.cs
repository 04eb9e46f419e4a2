using System.IO.Hashing;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Brings one pack from the cache, or from the server into the cache. What isn't as the list says is deleted, so that the next
/// start fetches it anew.
/// </summary>
public sealed class PackRequest(string address, DLCPackJson pack, bool isCached) : WebRequest(address)
{
    private readonly string file = ContentPackCache.GetFile(pack);
    private AssetPack? opened;

    /// <summary>Hands the pack over, once; null for a file of the right size and checksum that is no pack.</summary>
    public AssetPack? TakePack() => Interlocked.Exchange(ref opened, null);

    public override void Dispose()
    {
        base.Dispose();
        TakePack()?.Dispose();
    }

    protected override async Task RunAsync(CancellationToken token)
    {
        if (isCached)
            await Task.Yield();
        else
            await DownloadAsync(token).ConfigureAwait(false);
        if (!IsAsListed())
        {
            File.Delete(file);
            throw new InvalidDataException("The pack isn't what the list says");
        }
        try
        {
            // So that the cache can be cleared while the game reads from it, on Windows, too.
            var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
            Interlocked.Exchange(ref opened, AssetPack.Open(pack.url!, stream));
            // Nobody comes for it any more.
            if (token.IsCancellationRequested)
                TakePack()?.Dispose();
        }
        catch (InvalidDataException error)
        {
            LogService.LogWarning(error.Message);
            File.Delete(file);
        }
    }

    private async Task DownloadAsync(CancellationToken token)
    {
        // Two runs may fetch the same pack, so each has a file of its own until it is whole.
        var unfinished = $"{file}.{Path.GetRandomFileName()}";
        try
        {
            await using (var stream = File.Create(unfinished))
                await ReceiveAsync(stream, pack.size, token).ConfigureAwait(false);
            File.Move(unfinished, file, overwrite: true);
        }
        finally
        {
            File.Delete(unfinished);
        }
    }

    private bool IsAsListed()
    {
        using var stream = File.OpenRead(file);
        var checksum = new Crc32();
        checksum.Append(stream);
        return stream.Length == pack.size && checksum.GetCurrentHashAsUInt32() == pack.crc;
    }
}
