using Tovari.Engine;

namespace Tovari.Content;

/// <summary>One tone of a <see cref="SoundRecipe"/>. Times are seconds, pitches are waves a second.</summary>
[TemplateRecord]
public sealed class SoundTone
{
    /// <summary>How loud a tone still is at its end, before it is brought to silence.</summary>
    private const float Remains = 0.01f;

    public SoundWave Wave { get; set; }

    public float Start { get; set; }

    public float Length { get; set; } = 0.2f;

    public float Attack { get; set; } = 0.003f;

    public float Pitch { get; set; } = 440;

    /// <summary>0 keeps the pitch.</summary>
    public float EndPitch { get; set; }

    public float Volume { get; set; } = 1;

    public void AddTo(float[] samples, int rate)
    {
        var noise = new Random(1);
        var (first, count) = ((int)(Start * rate), (int)(Length * rate));
        var phase = 0.0;
        for (var i = 0; i < count; i++)
        {
            var t = (float)i / count;
            var loudness = (MathF.Pow(Remains, t) - Remains) * Math.Min(i / (Attack * rate + 1), 1);
            samples[first + i] += Swing((float)phase, noise) * loudness * Volume;
            var pitch = EndPitch > 0 ? Pitch * MathF.Pow(EndPitch / Pitch, t) : Pitch;
            phase = (phase + pitch / rate) % 1;
        }
    }

    private float Swing(float phase, Random noise) => Wave switch
    {
        SoundWave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
        SoundWave.Square => phase < 0.5f ? 1 : -1,
        SoundWave.Noise => noise.NextSingle() * 2 - 1,
        _ => MathF.Sin(phase * MathF.Tau),
    };
}
