using System.Runtime.Serialization;

namespace Tovari;

/// <summary>
/// Messages one after another on a stream of bytes: each a length and the packed form of an object or of plain bytes.
/// One reader and one writer at a time.
/// </summary>
public sealed class ObjectStream(Stream stream, bool bufferedWrite) : IDisposable
{
    private const int WriteBufferSize = 8192;

    // A flushed piece is one message of the transport below.
    private const int MaxPieceLength = 256 * 1229;

    /// <summary>Bytes of all streams since the start, for display.</summary>
    public static int totalWritten;

    /// <inheritdoc cref="totalWritten"/>
    public static int totalRead;

    private Stream? readStream = stream;
    private Stream? writeStream = bufferedWrite ? new BufferedStream(stream, WriteBufferSize) : stream;

    /// <summary>Leaves what is read out of <see cref="totalRead"/>: files are no traffic.</summary>
    public bool IgnoreCount { get; set; }

    private Stream Reading => readStream ?? throw new ObjectDisposedException(nameof(ObjectStream));

    private PacketStream Packets => new(Reading, nameof(ObjectStream));

    private Stream Writing => writeStream ?? throw new ObjectDisposedException(nameof(ObjectStream));

    public Stream? GetStream() => readStream;

    public void Write(object? obj, bool silent = false) => WriteArray(SerializeUtils.GetByteArray(obj), silent);

    public void WriteArray(byte[] array, bool silent = false)
    {
        if (array.Length == 0)
            throw new ArgumentException("An empty message can't be read back");
        var message = ConvertWriteBytes(SerializeUtils.Compress(array));
        for (var start = 0; start < message.Length; start += MaxPieceLength)
        {
            Writing.Write(message, start, Math.Min(MaxPieceLength, message.Length - start));
            Writing.Flush();
        }
        totalWritten += message.Length;
    }

    public static byte[] ConvertWriteBytes(byte[] buff) => PacketStream.GetWriteBytes(buff, buff.Length);

    public void Flush(bool write) => (write ? Writing : Reading).Flush();

    /// <summary>Null also stands for a record that nobody here knows, and for an object without a value that it needs.</summary>
    public object? Read() => Decode(Read(ReadSize()));

    public T? Read<T>()
    {
        var obj = Read();
        if (!SerializeUtils.TryCleanup<T>(obj, out var value))
            throw new InvalidDataException($"Problem reading object of type {typeof(T).Name}, got type {obj?.GetType().Name ?? "null"} instead!");
        return value;
    }

    public byte[] ReadArray() => SerializeUtils.Decompress(Read(ReadSize()));

    public int ReadSize() => Packets.ReadSize();

    public byte[] Read(int size)
    {
        if (size == 0)
            throw new EndOfStreamException("EOF(ObjectStream)");
        var bytes = Packets.Read(size);
        if (!IgnoreCount)
            totalRead += size;
        return bytes;
    }

    public void Dispose()
    {
        if (readStream == null)
            return;
        if (writeStream != readStream)
            Close(ref writeStream, nameof(writeStream));
        writeStream = null;
        Close(ref readStream, nameof(readStream));
    }

    private static object? Decode(byte[] payload)
    {
        try
        {
            return SerializeUtils.GetObjectInternal(SerializeUtils.Decompress(payload));
        }
        catch (SerializationException error)
        {
            LogService.LogWarning("Exception when deserializing object: " + error.Message);
            return null;
        }
    }

    private static void Close(ref Stream? stream, string name)
    {
        try
        {
            stream?.Dispose();
        }
        catch (Exception error)
        {
            LogService.LogWarning($"Problem when disposing ObjectStream.{name}: {error.Message}");
        }
        stream = null;
    }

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

    /// <summary>
    /// Hands over every message as the bytes of its object, in order, on threads of the pool. Ends with the stream, or with the first
    /// message that the receiver doesn't bear.
    /// </summary>
    public async void Listen(Action<byte[]> onMessage, Action onEnd)
    {
        await Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        try
        {
            while (await ReadPayloadAsync().ConfigureAwait(false) is { } payload)
                onMessage(SerializeUtils.Decompress(payload));
        }
        catch (Exception error)
        {
            // Not the message: it may quote what came.
            LogService.LogWarning($"Exception at ObjectStream's listener: {error.GetType().Name}{Environment.NewLine}{error.StackTrace}");
        }
        onEnd();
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
        totalRead += size;
        return await Reading.ReadBytesAsync(size, SerializeUtils.MaxBodyLength).ConfigureAwait(false);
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
