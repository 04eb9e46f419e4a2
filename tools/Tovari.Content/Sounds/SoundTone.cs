using Tovari.Engine;

namespace Tovari.Content;

/// <summary>One tone of a sound. Times are seconds, pitches are waves a second.</summary>
[TemplateRecord]
public sealed class SoundTone
{
    /// <summary>How loud a tone still is at its end, before it is brought to silence.</summary>
    private const float Remains = 0.01f;

    /// <summary>Flutes end within this part of their length.</summary>
    private const float Release = 0.15f;

    public SoundWave Wave { get; set; }

    public float Start { get; set; }

    public float Length { get; set; } = 0.2f;

    public float Attack { get; set; } = 0.003f;

    public float Pitch { get; set; } = 440;

    /// <summary>0 keeps the pitch.</summary>
    public float EndPitch { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>What reaches beyond the end of the samples begins anew at their start, so that music can go round.</summary>
    public void AddTo(float[] samples, int rate)
    {
        var noise = new Random(1);
        var wire = Wave == SoundWave.Pluck ? new PluckedString(Pitch, rate, noise) : null;
        var (first, count) = ((int)(Start * rate), (int)(Length * rate));
        var phase = 0.0;
        for (var i = 0; i < count; i++)
        {
            var t = (float)i / count;
            var fade = Wave == SoundWave.Flute ? Math.Min((1 - t) / Release, 1) : MathF.Pow(Remains, t) - Remains;
            var swing = wire?.Next() ?? Swing((float)phase, noise);
            samples[(first + i) % samples.Length] += swing * fade * Math.Min(i / (Attack * rate + 1), 1) * Volume;
            var pitch = EndPitch > 0 ? Pitch * MathF.Pow(EndPitch / Pitch, t) : Pitch;
            phase = (phase + pitch / rate) % 1;
        }
    }

    private float Swing(float phase, Random noise) => Wave switch
    {
        SoundWave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
        SoundWave.Square => phase < 0.5f ? 1 : -1,
        SoundWave.Noise => noise.NextSingle() * 2 - 1,
        SoundWave.Flute => MathF.Sin(phase * MathF.Tau) + 0.2f * MathF.Sin(2 * phase * MathF.Tau) + 0.04f * (noise.NextSingle() - 0.5f),
        _ => MathF.Sin(phase * MathF.Tau),
    };
}
