using System.Buffers.Binary;
using System.Globalization;
using NVorbis;

namespace Tovari.Engine;

/// <summary>Decodes WAV and Ogg Vorbis files.</summary>
internal static class AudioDecoder
{
    /// <summary>In seconds. Longer Ogg clips, such as music, are decoded while they play.</summary>
    private const int MaxSecondsInMemory = 12;

    /// <summary>Largest number of takes in a file. Takes are equally long variants of a sound.</summary>
    private const int MaxTakes = 16;

    /// <summary>Audio frames that are faded at each end of a take: half a millisecond at 48,000 frames per second.</summary>
    private const int EdgeFadeFrames = 24;

    public static AudioData Decode(byte[] file)
    {
        if (file.AsSpan().StartsWith("OggS"u8))
            return DecodeVorbis(file);
        if (file.Length >= 12 && file.AsSpan().StartsWith("RIFF"u8) && file.AsSpan(8).StartsWith("WAVE"u8))
            return DecodeWave(file);
        throw new InvalidDataException("it is neither a WAV nor an Ogg file");
    }

    private static AudioData DecodeVorbis(byte[] file)
    {
        using var reader = new VorbisReader(new MemoryStream(file));
        var (channels, rate, tags) = (reader.Channels, reader.SampleRate, reader.Tags);
        CheckFormat(channels, rate);
        // The number of takes, and the length of each. A loop can end before the end of the file.
        var (takes, frames) = (1, (int)Math.Min(reader.TotalSamples, int.MaxValue));
        if (tags.GetTagSingle(AudioClip.LoopTag) is { Length: > 0 } loop)
            frames = int.Parse(loop, CultureInfo.InvariantCulture);
        else if (tags.GetTagSingle(AudioClip.TakesTag).Split(' ') is [var count, var each])
            (takes, frames) = (int.Parse(count, CultureInfo.InvariantCulture), int.Parse(each, CultureInfo.InvariantCulture));
        if (takes is < 1 or > MaxTakes)
            throw new InvalidDataException($"its tags define {takes} takes, but only 1 to {MaxTakes} are allowed");
        if (frames < 0 || (long)takes * frames > reader.TotalSamples)
            throw new InvalidDataException($"its tags define a length of {takes} × {frames} frames, but the file has {reader.TotalSamples}");
        if (frames > MaxSecondsInMemory * rate)
            return AudioData.CreateStreamed(file, channels, rate, frames);
        var samples = new float[takes * frames * channels];
        for (int at = 0, read = 1; at < samples.Length && read > 0; at += read)
            read = reader.ReadSamples(samples, at, samples.Length - at);
        if (tags.GetTagSingle(AudioClip.TakesTag) != "")
        {
            for (var take = 0; take < takes; take++)
                FadeEdges(samples.AsSpan(take * frames * channels, frames * channels), channels);
        }
        return new AudioData(AudioData.ToInt16Samples(samples), channels, rate, takes);
    }

    /// <summary>Fades both ends of a take, to avoid clicks: Vorbis makes the next take audible slightly too early.</summary>
    private static void FadeEdges(Span<float> take, int channels)
    {
        for (var i = 0; i < Math.Min(EdgeFadeFrames * channels, take.Length / 2); i++)
        {
            var volume = (float)(i / channels) / EdgeFadeFrames;
            take[i] *= volume;
            take[^(i + 1)] *= volume;
        }
    }

    private static AudioData DecodeWave(ReadOnlySpan<byte> file)
    {
        int format = 0, channels = 0, rate = 0, bits = 0;
        // The header has 12 bytes. Each chunk after it has a name and a length, 4 bytes each, and is padded to an even number of bytes.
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
                // WAVE_FORMAT_EXTENSIBLE: the actual format is at the start of the GUID.
                if (format == 0xfffe && length >= 26)
                    format = BinaryPrimitives.ReadUInt16LittleEndian(chunk[24..]);
            }
            if (kind.SequenceEqual("data"u8))
            {
                CheckFormat(channels, rate);
                return new AudioData(AudioData.ToInt16Samples(ReadSamples(chunk, format, bits)), channels, rate);
            }
            at += 8 + length + (length & 1);
        }
        throw new InvalidDataException("the WAV file contains no samples");
    }

    private static float[] ReadSamples(ReadOnlySpan<byte> bytes, int format, int bits)
    {
        // Format 1 stands for integers, format 3 for floating-point numbers.
        if (!(format == 1 && bits is 8 or 16 or 24 or 32) && !(format == 3 && bits == 32))
            throw new InvalidDataException($"unsupported WAV format {format} with {bits} bits per sample");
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

    private static void CheckFormat(int channels, int rate)
    {
        if (channels is <= 0 or > 8 || rate is < 4000 or > 384000)
            throw new InvalidDataException($"{channels} channels at {rate} samples per second aren't supported");
    }
}
