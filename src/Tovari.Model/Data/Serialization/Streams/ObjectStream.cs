using System.Runtime.Serialization;

namespace Tovari;

/// <summary>
/// Reads and writes messages on a stream. A message consists of its length and an object or plain bytes, packed by
/// <see cref="SerializeUtils.Compress"/>. Supports one reader and one writer at a time.
/// </summary>
public sealed class ObjectStream(Stream stream, bool bufferedWrite) : IDisposable
{
    private const int WriteBufferSize = 8192;

    // The payload of 256 packets, in bytes. The UDP transport numbers its packets from 0 to 255.
    private const int MaxBytesPerWrite = 256 * 1229;

    /// <summary>Number of bytes that all ObjectStreams have written since the start, for display.</summary>
    public static int totalWritten;

    /// <summary>Number of bytes that all ObjectStreams have read from the network since the start, for display.</summary>
    public static int totalRead;

    private Stream? readStream = stream;
    private Stream? writeStream = bufferedWrite ? new BufferedStream(stream, WriteBufferSize) : stream;

    /// <summary>
    /// Whether <see cref="Read(int)"/> leaves <see cref="totalRead"/> unchanged. Set for reading files, which aren't network traffic.
    /// </summary>
    public bool IgnoreCount { get; set; }

    private Stream ReadStream => readStream ?? throw new ObjectDisposedException(nameof(ObjectStream));

    private PacketStream PacketReader => new(ReadStream, nameof(ObjectStream));

    private Stream WriteStream => writeStream ?? throw new ObjectDisposedException(nameof(ObjectStream));

    public Stream? GetStream() => readStream;

    /// <param name="silent">Has no effect.</param>
    public void Write(object? obj, bool silent = false) => WriteArray(SerializeUtils.GetByteArray(obj), silent);

    /// <param name="silent">Has no effect.</param>
    public void WriteArray(byte[] array, bool silent = false)
    {
        if (array.Length == 0)
            throw new ArgumentException("An empty message can't be sent");
        var message = ConvertWriteBytes(SerializeUtils.Compress(array));
        for (var start = 0; start < message.Length; start += MaxBytesPerWrite)
        {
            WriteStream.Write(message, start, Math.Min(MaxBytesPerWrite, message.Length - start));
            WriteStream.Flush();
        }
        totalWritten += message.Length;
    }

    public static byte[] ConvertWriteBytes(byte[] buff) => PacketStream.GetWriteBytes(buff, buff.Length);

    public void Flush(bool write) => (write ? WriteStream : ReadStream).Flush();

    /// <summary>Returns the next object. If it can't be deserialized, returns null or throws, depending on the cause.</summary>
    public object? Read() => Decode(Read(ReadSize()));

    public T? Read<T>()
    {
        var obj = Read();
        if (!SerializeUtils.TryCleanup<T>(obj, out var value))
            throw new InvalidDataException($"Problem reading object of type {typeof(T).Name}, got type {obj?.GetType().Name ?? "null"} instead!");
        return value;
    }

    public byte[] ReadArray() => SerializeUtils.Decompress(Read(ReadSize()));

    public int ReadSize() => PacketReader.ReadSize();

    public byte[] Read(int size)
    {
        if (size == 0)
            throw new EndOfStreamException("EOF(ObjectStream)");
        var bytes = PacketReader.Read(size);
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
    /// Calls the callback once, asynchronously: with the object that <see cref="Read()"/> would return, or with null at the end of the stream. Skips
    /// damaged messages for which <see cref="Read()"/> would throw, so that later ones are still received.
    /// </summary>
    public async void ReadAsync(Action<object?> callback)
    {
        // The callback can call this method again. Without yielding, many available messages would cause a stack overflow.
        await Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        while (await ReadPayloadAsync().ConfigureAwait(false) is { } payload)
        {
            if (!TryDecode(payload, out var obj))
                continue;
            InvokeCallback(callback, obj);
            return;
        }
        InvokeCallback(callback, null);
    }

    /// <summary>
    /// Calls <paramref name="onMessage"/> with the serialized object of every message, in order, on threads of the pool. Stops at the end of the
    /// stream, at a damaged message or when <paramref name="onMessage"/> throws, and then calls <paramref name="onEnd"/>.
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
            // Doesn't log the error message, because it may contain received data.
            LogService.LogWarning($"Exception while an ObjectStream decompressed or handled a message: {error.GetType().Name}{Environment.NewLine}{error.StackTrace}");
        }
        onEnd();
    }

    private async Task<byte[]?> ReadPayloadAsync()
    {
        try
        {
            var size = await ReadSizeAsync().ConfigureAwait(false);
            return size == 0 ? null : await ReadBytesAsync(size).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // Callers only need to know that the stream has ended, not why.
            return null;
        }
    }

    private async Task<int> ReadSizeAsync()
    {
        // Byte by byte, because the length takes up a variable number of bytes.
        var digits = new MemoryStream();
        do
        {
            digits.Write(await ReadBytesAsync(1).ConfigureAwait(false));
        }
        while (digits.Length < SerializeUtils.MaxVarIntLength && digits.GetBuffer()[digits.Length - 1] >= 0x80);
        digits.Position = 0;
        return SerializeUtils.ReadVarInt(digits);
    }

    private async Task<byte[]> ReadBytesAsync(int size)
    {
        totalRead += size;
        return await ReadStream.ReadBytesAsync(size, SerializeUtils.MaxBodyLength).ConfigureAwait(false);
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

    private static void InvokeCallback(Action<object?> callback, object? obj)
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
