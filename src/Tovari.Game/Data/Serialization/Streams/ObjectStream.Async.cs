namespace Tovari;

public sealed partial class ObjectStream
{
    /// <summary>
    /// Calls back once, on a thread of the pool: with what <see cref="Read()"/> would give, or with null when the stream
    /// has ended. A damaged message is dropped, so that it doesn't silence all later ones.
    /// </summary>
    public async void ReadAsync(Action<object?> callback)
    {
        // The callback usually asks for the next object; on this thread, messages that lie ready would fill its stack.
        await Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        while (await ReadPayloadAsync().ConfigureAwait(false) is { } payload)
        {
            if (!TryDecode(payload, out var obj))
                continue;
            Call(callback, obj);
            return;
        }
        Call(callback, null);
    }

    private async Task<byte[]?> ReadPayloadAsync()
    {
        try
        {
            var size = await ReadSizeAsync().ConfigureAwait(false);
            return size == 0 ? null : await ReadCountedAsync(size).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // However a connection ends, its reader only learns that nothing more comes.
            return null;
        }
    }

    private async Task<int> ReadSizeAsync()
    {
        // Byte by byte: what follows the length may not have been sent yet.
        var digits = new MemoryStream();
        do
        {
            digits.Write(await ReadCountedAsync(1).ConfigureAwait(false));
        }
        while (digits.Length < SerializeUtils.MaxVarIntLength && digits.GetBuffer()[digits.Length - 1] >= 0x80);
        digits.Position = 0;
        return SerializeUtils.ReadVarInt(digits);
    }

    private async Task<byte[]> ReadCountedAsync(int size)
    {
        var bytes = await Reading.ReadBytesAsync(size, SerializeUtils.MaxBodyLength).ConfigureAwait(false);
        totalRead += size;
        return bytes;
    }

    private static bool TryDecode(byte[] payload, out object? obj)
    {
        try
        {
            obj = Decode(payload);
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception at ReadAsyncCallback: " + error.Message);
            obj = null;
            return false;
        }
    }

    private static void Call(Action<object?> callback, object? obj)
    {
        try
        {
            callback(obj);
        }
        catch (Exception error)
        {
            LogService.LogWarning("Exception at ReadAsyncCallback: " + error.Message);
        }
    }
}
