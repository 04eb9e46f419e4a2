using System.Buffers.Binary;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A short sound, told as the tones that it is made of.</summary>
[TemplateRecord]
public sealed class SoundRecipe
{
    private const int Rate = 44100;
    private const int HeaderLength = 44;

    /// <summary>That of the loudest moment, up to 1.</summary>
    public float Volume { get; set; } = 0.5f;

    public List<SoundTone> Tones { get; set; } = [];

    /// <summary>A WAV file with one channel of 16 bits.</summary>
    public byte[] ToWave()
    {
        var samples = new float[(int)(Tones.Max(t => t.Start + t.Length) * Rate) + 1];
        foreach (var tone in Tones)
            tone.AddTo(samples, Rate);
        var loudest = Math.Max(samples.Max(MathF.Abs), 1e-6f);

        var file = new byte[HeaderLength + samples.Length * 2];
        WriteHeader(file);
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(HeaderLength + i * 2), (short)(samples[i] / loudest * Volume * short.MaxValue));
        return file;
    }

    private static void WriteHeader(byte[] file)
    {
        "RIFF"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), file.Length - 8);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
        // Plain samples, one channel.
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(20), 1);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(22), 1);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(24), Rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), Rate * 2);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(32), 2);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(34), 16);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), file.Length - HeaderLength);
    }
}
