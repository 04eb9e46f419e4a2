namespace Tovari;

public static partial class SerializeUtils
{
    // Data of up to this many bytes aren't compressed, unless they begin with ShortDataPrefix.
    private const int MIN_COMP_SIZE = 50;

    // Precedes compressed data of up to MIN_COMP_SIZE bytes, which readers would otherwise treat as uncompressed.
    private static ReadOnlySpan<byte> ShortDataPrefix => "@Z"u8;

    public static byte[] Compress(byte[] arr)
    {
        // Short data that happen to begin with the prefix must be compressed, too. Otherwise, the reader would try to decompress them.
        if (arr.Length <= MIN_COMP_SIZE && !HasShortDataPrefix(arr))
            return arr;
        var packed = Lzf.Compress(arr);
        return packed.Length <= MIN_COMP_SIZE ? [.. ShortDataPrefix, .. packed] : packed;
    }

    public static byte[] Decompress(byte[] arr)
    {
        if (arr.Length <= MIN_COMP_SIZE + ShortDataPrefix.Length && HasShortDataPrefix(arr))
            return Lzf.Decompress(arr.AsSpan(ShortDataPrefix.Length), MaxBodyLength);
        return arr.Length <= MIN_COMP_SIZE ? arr : Lzf.Decompress(arr, MaxBodyLength);
    }

    public static byte[] SerializeToBytes(object? obj) => Compress(GetByteArray(obj));

    public static string SerializeToString(object? obj) => Convert.ToBase64String(SerializeToBytes(obj));

    public static T? DeserializeFromBytes<T>(byte[]? arr)
    {
        if (arr == null)
            return default;
        if (!TryCleanup<T>(GetObjectInternal(Decompress(arr)), out var value))
            LogService.LogWarning("Problem at DeserializeFromString?");
        return value;
    }

    public static T? DeserializeFromString<T>(string str) => DeserializeFromBytes<T>(Convert.FromBase64String(str));

    private static bool HasShortDataPrefix(byte[] arr) => arr.Length > ShortDataPrefix.Length && arr.AsSpan().StartsWith(ShortDataPrefix);
}
