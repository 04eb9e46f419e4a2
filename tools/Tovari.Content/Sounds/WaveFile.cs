/*
 * Turns float samples into a complete WAV file in memory. Write allocates the whole array first,
 * because WriteHeader derives both of its size fields from the array's length. The samples then
 * follow the header as little-endian 16-bit numbers, two bytes each.
 */
using System.Buffers.Binary;

namespace Tovari.Content;

/// <summary>A WAV file with one channel of 16 bits.</summary>
public static class WaveFile
{
    private const int HeaderLength = 44;

    /// <param name="volume">That of the loudest moment, up to 1.</param>
    public static byte[] Write(float[] samples, int rate, float volume)
    {
        // Dividing by the peak lets tones add up beyond 1 without overflow: with a peak of 2.5 and
        // a volume of 0.5, the loudest sample becomes 16383. The lower bound keeps pure silence
        // from dividing by zero. An empty array throws here.
        var loudest = Math.Max(samples.Max(MathF.Abs), 1e-6f);
        var file = new byte[HeaderLength + samples.Length * 2];
        WriteHeader(file, rate);
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(HeaderLength + i * 2), (short)(samples[i] / loudest * volume * short.MaxValue));
        return file;
    }

    private static void WriteHeader(byte[] file, int rate)
    {
        "RIFF"u8.CopyTo(file);
        // The RIFF size leaves out its own field and the tag before it, 8 bytes together.
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), file.Length - 8);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
        // Plain samples, one channel.
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(20), 1);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(22), 1);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(24), rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), rate * 2);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(32), 2);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(34), 16);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), file.Length - HeaderLength);
    }
}
