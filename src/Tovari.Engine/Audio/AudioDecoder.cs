using System.Buffers.Binary;
using NVorbis;

namespace Tovari.Engine;

/// <summary>Reads sound files into samples.</summary>
internal static class AudioDecoder
{
    public static AudioData Decode(byte[] file)
    {
        if (file.AsSpan().StartsWith("OggS"u8))
            return DecodeVorbis(file);
        if (file.Length >= 12 && file.AsSpan().StartsWith("RIFF"u8) && file.AsSpan(8).StartsWith("WAVE"u8))
            return DecodeWave(file);
        throw new InvalidDataException("neither WAV nor Ogg");
    }

    private static AudioData DecodeVorbis(byte[] file)
    {
        using var reader = new VorbisReader(new MemoryStream(file));
        var samples = new List<float>();
        var buffer = new float[reader.Channels * 4096];
        int read;
        while ((read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0)
            samples.AddRange(buffer.AsSpan(0, read));
        return Checked(samples.ToArray(), reader.Channels, reader.SampleRate);
    }

    private static AudioData DecodeWave(ReadOnlySpan<byte> file)
    {
        int format = 0, channels = 0, rate = 0, bits = 0;
        var at = 12;
        while (at + 8 <= file.Length)
        {
            var kind = file.Slice(at, 4);
            var length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]), (uint)(file.Length - at - 8));
            var chunk = file.Slice(at + 8, length);
            if (kind.SequenceEqual("fmt "u8) && length >= 16)
            {
                format = BinaryPrimitives.ReadUInt16LittleEndian(chunk);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(chunk[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(chunk[14..]);
                // The extensible form names the real one at the start of its identifier.
                if (format == 0xfffe && length >= 26)
                    format = BinaryPrimitives.ReadUInt16LittleEndian(chunk[24..]);
            }
            if (kind.SequenceEqual("data"u8))
                return Checked(ReadSamples(chunk, format, bits), channels, rate);
            at += 8 + length + (length & 1);
        }
        throw new InvalidDataException("no samples");
    }

    private static float[] ReadSamples(ReadOnlySpan<byte> bytes, int format, int bits)
    {
        if (!(format == 1 && bits is 8 or 16 or 24 or 32) && !(format == 3 && bits == 32))
            throw new InvalidDataException($"format {format} with {bits} bits");
        var size = bits / 8;
        var samples = new float[bytes.Length / size];
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = bytes.Slice(i * size, size);
            samples[i] = (format, bits) switch
            {
                (3, _) => BinaryPrimitives.ReadSingleLittleEndian(sample),
                (_, 8) => (sample[0] - 128) / 128f,
                (_, 16) => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32768f,
                (_, 24) => (sample[0] << 8 | sample[1] << 16 | sample[2] << 24) / 2147483648f,
                _ => BinaryPrimitives.ReadInt32LittleEndian(sample) / 2147483648f,
            };
        }
        return samples;
    }

    private static AudioData Checked(float[] samples, int channels, int rate)
        => channels is > 0 and <= 8 && rate is >= 4000 and <= 384000
            ? new AudioData(samples, channels, rate)
            : throw new InvalidDataException($"{channels} channels at {rate} samples a second");
}
