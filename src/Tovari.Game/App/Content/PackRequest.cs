using System.IO.Hashing;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Opens a pack from the cache. If the pack isn't cached, downloads it first. Deletes a file that isn't a valid pack or doesn't match the list of
/// packs, so that the pack is downloaded again when the content is loaded the next time.
/// </summary>
public sealed class PackRequest(string address, DLCPackJson pack, bool isCached) : WebRequest(address)
{
    private readonly string filePath = ContentPackCache.GetFilePath(pack);
    private AssetPack? openedPack;

    /// <summary>
    /// Returns the opened pack, which the caller must dispose. Returns null if no pack has been opened or if it was already returned.
    /// </summary>
    public AssetPack? DetachPack() => Interlocked.Exchange(ref openedPack, null);

    public override void Dispose()
    {
        base.Dispose();
        DetachPack()?.Dispose();
    }

    protected override async Task RunAsync(CancellationToken token)
    {
        // A cached file is checked on a background thread, so that Send returns immediately.
        if (isCached)
            await Task.Yield();
        else
            await DownloadAsync(token).ConfigureAwait(false);
        if (!FileMatchesPackList())
        {
            File.Delete(filePath);
            throw new InvalidDataException("The size or checksum of the content pack differs from the list of packs");
        }
        try
        {
            // FileShare.Delete allows clearing the cache while the game reads from it, even on Windows.
            var stream = new FileStream(filePath, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
            Interlocked.Exchange(ref openedPack, AssetPack.Open(pack.url!, stream));
            // After a cancellation, no caller will take the pack and dispose it.
            if (token.IsCancellationRequested)
                DetachPack()?.Dispose();
        }
        catch (InvalidDataException error)
        {
            LogService.LogWarning(error.Message);
            File.Delete(filePath);
        }
    }

    private async Task DownloadAsync(CancellationToken token)
    {
        // Two instances of the game may download the same pack, so each uses a separate file until the download is complete.
        var temporaryFile = $"{filePath}.{Path.GetRandomFileName()}";
        try
        {
            await using (var stream = File.Create(temporaryFile))
                await ReceiveAsync(stream, pack.size, token).ConfigureAwait(false);
            File.Move(temporaryFile, filePath, overwrite: true);
        }
        finally
        {
            File.Delete(temporaryFile);
        }
    }

    private bool FileMatchesPackList()
    {
        using var stream = File.OpenRead(filePath);
        var checksum = new Crc32();
        checksum.Append(stream);
        return stream.Length == pack.size && checksum.GetCurrentHashAsUInt32() == pack.crc;
    }
}
