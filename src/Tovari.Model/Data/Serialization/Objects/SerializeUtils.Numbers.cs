namespace Tovari;

public static partial class SerializeUtils
{
    internal const int MaxVarIntLength = 5;

    // 2016-07-29 08:31:27.070 UTC, in milliseconds since the beginning of the year 1.
    private const long BASE_TIME = 63605377887070;

    /// <summary>Writes an integer in groups of 7 bits, the highest first. All bytes but the last have their top bit set.</summary>
    public static void WriteVarInt(Stream stream, int v)
    {
        Span<byte> bytes = stackalloc byte[MaxVarIntLength];
        var start = MaxVarIntLength - 1;
        bytes[start] = (byte)(v & 0x7F);
        for (var rest = (uint)v >> 7; rest != 0; rest >>= 7)
            bytes[--start] = (byte)(rest | 0x80);
        stream.Write(bytes[start..]);
    }

    public static int ReadVarInt(Stream stream)
    {
        var value = 0;
        for (var i = 0; i < MaxVarIntLength; i++)
        {
            var next = stream.ReadByte();
            if (next < 0)
                throw new EndOfStreamException();
            value = (value << 7) | (next & 0x7F);
            if (next < 0x80)
                return value;
        }
        throw new InvalidDataException("The integer has too many bytes");
    }

    /// <summary>Converts a time to milliseconds since <see cref="BASE_TIME"/>.</summary>
    public static long DateTimeToString(DateTime time) => (time.Ticks / TimeSpan.TicksPerMillisecond) - BASE_TIME;

    /// <summary>Converts milliseconds since <see cref="BASE_TIME"/> to a time.</summary>
    public static DateTime StringToDateTime(long ms) => new(checked((ms + BASE_TIME) * TimeSpan.TicksPerMillisecond));
}
