using System.Collections.Concurrent;
using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// An instrument that sounds while it is bowed, blown or sung. Its overtones are stored
/// in two waves, a soft and a loud one, which are mixed depending on the volume.
/// </summary>
internal sealed class SustainedTone : IInstrument
{
    private const int PointBits = 11;
    private const int Points = 1 << PointBits;

    /// <summary>Number of fraction bits in a phase. The bits above them are the index of the point, and the overflow starts the next wave.</summary>
    private const int PartBits = 32 - PointBits;

    /// <summary>Samples between two updates of pitch and volume.</summary>
    private const int Step = 32;

    /// <summary>Seconds in which two tied notes overlap.</summary>
    private const float Tied = 0.05f;

    /// <summary>The part of a volume change that remains after each sample.</summary>
    private static readonly float[] remains = [.. Enumerable.Range(1, Step).Select(static i => MathF.Pow(1 - 1f / Step, i))];

    private readonly ConcurrentDictionary<int, Vector2[]> waves = [];

    /// <summary>How fast the strength of overtones decreases in soft notes: 1 sounds sharp, 3 nearly pure.</summary>
    public float Soft { get; init; } = 2;

    /// <summary>How fast the strength of overtones decreases in loud notes.</summary>
    public float Loud { get; init; } = 1.2f;

    /// <summary>The strength of even overtones. Low values sound hollow.</summary>
    public float Even { get; init; } = 1;

    /// <summary>Resonances of the body or throat: frequency in Hz, strength, and width in octaves.</summary>
    public (float Pitch, float Strength, float Width)[] Body { get; init; } = [];

    /// <summary>Seconds until the note reaches its volume.</summary>
    public float Attack { get; init; } = 0.06f;

    public float Release { get; init; } = 0.12f;

    /// <summary>In semitones.</summary>
    public float Vibrato { get; init; } = 0.2f;

    /// <summary>In Hz.</summary>
    public float VibratoSpeed { get; init; } = 5.3f;

    public int Players { get; init; } = 1;

    /// <summary>The greatest deviation in pitch between players, in semitones.</summary>
    public float Strife { get; init; } = 0.08f;

    /// <summary>How far below its pitch a note begins, in semitones.</summary>
    public float Scoop { get; init; } = 0.3f;

    /// <summary>Seconds that the pitch takes to change between tied notes.</summary>
    public float Slide { get; init; } = 0.05f;

    /// <summary>Volume of the noise of breath or bow.</summary>
    public float Breath { get; init; }

    public Span<float> Play(Note note, Random chance)
    {
        var release = note.Ring >= 0 ? Math.Max(note.Ring, 0.02f) : note.GoesOn ? Math.Min(Release, Tied) : Release;
        var sound = SampleBuffer.Take((int)((note.Held + release) * Recording.Rate));
        var wave = waves.GetOrAdd((int)MathF.Round(note.Pitch), pitch => [.. Draw(pitch, Soft).Zip(Draw(pitch, Loud), static (soft, loud) => new Vector2(soft, loud))]);
        for (var player = 0; player < Players; player++)
            PlayOne(note, release, wave, sound, chance);
        if (Breath > 0)
            Breathe(note, release, sound, chance);
        return sound;
    }

    private void PlayOne(Note note, float release, Vector2[] wave, Span<float> sound, Random chance)
    {
        var strife = Players == 1 ? 0 : (chance.NextSingle() * 2 - 1) * Strife;
        var late = Players == 1 ? 0 : chance.NextSingle() * 0.02f;
        var (speed, swing, drift) = (VibratoSpeed * (0.94f + 0.12f * chance.NextSingle()), chance.NextSingle(), chance.NextSingle() * 10);
        var share = 1 / MathF.Sqrt(Players);
        var phase = (uint)(chance.NextSingle() * uint.MaxValue);
        var volume = 0f;
        for (var start = 0; start < sound.Length; start += Step)
        {
            var t = (float)start / Recording.Rate - late;
            var next = Loudness(note, t + (float)Step / Recording.Rate, release);
            // The vibrato begins only after the note has settled.
            var tremble = Vibrato * Math.Clamp((t - 0.18f) / 0.35f, 0, 1) * MathF.Sin(MathF.Tau * (speed * t + swing));
            var sway = 0.03f * MathF.Sin(drift + 2.3f * t) + 0.02f * MathF.Sin(2 * drift + 5.1f * t);
            var pitch = note.Pitch * note.Glide(t) * MathF.Pow(2, (strife + tremble + sway + Approach(note, t)) / 12);
            var step = (uint)(pitch / Recording.Rate * uint.MaxValue);
            var bright = Math.Clamp(next * note.Force * (1 + 0.12f * tremble), 0, 1);
            // No sample depends on the one before, so that the processor computes several at once.
            var samples = sound[start..Math.Min(start + Step, sound.Length)];
            var mix = new Vector2(1 - bright, bright) * share * note.Force;
            for (var i = 0; i < samples.Length; i++)
            {
                var place = phase + step * (uint)i;
                var (at, part) = ((int)(place >> PartBits), (int)(place & (1 << PartBits) - 1) * (1f / (1 << PartBits)));
                var tone = wave[at] + (wave[at + 1] - wave[at]) * part;
                samples[i] += Vector2.Dot(tone, mix) * (next + (volume - next) * remains[i]);
            }
            phase += step * Step;
            volume = next + (volume - next) * remains[^1];
        }
    }

    /// <summary>
    /// Returns how far a note is from its pitch, in semitones. At its beginning, it slides from slightly below or from the pitch of the previous
    /// note.
    /// </summary>
    private float Approach(Note note, float t)
    {
        var from = note.From > 0 ? 12 * MathF.Log2(note.From / note.Pitch) : -Scoop;
        var way = Math.Clamp(t / (note.From > 0 ? Slide : 0.09f), 0, 1);
        return from * (1 - way * way * (3 - 2 * way));
    }

    /// <summary>Returns the volume at a time: it rises first, swells during long notes and fades out after the release.</summary>
    private float Loudness(Note note, float t, float release)
    {
        var attack = note.From > 0 ? Math.Min(Attack, Tied) : Attack;
        var swell = Math.Clamp(t / attack, 0, 1);
        var lean = 0.82f + 0.18f * MathF.Sin(MathF.PI * Math.Clamp(t / Math.Max(note.Held, 0.4f), 0, 1));
        var end = Math.Clamp(1 - (t - note.Held) / release, 0, 1);
        return swell * (2 - swell) * lean * end * end;
    }

    private void Breathe(Note note, float release, Span<float> sound, Random chance)
    {
        var air = new FilterBank((note.Pitch * 2, 1.2f, 1), (5200, 0.6f, 0.35f));
        Span<float> noise = stackalloc float[Step];
        for (var start = 0; start < sound.Length; start += Step)
        {
            var t = (float)start / Recording.Rate;
            // The noise of the lips comes before the tone.
            var lips = note.From > 0 ? 0 : 2.5f * MathF.Exp(-t / 0.03f) * Math.Min(t / 0.006f, 1);
            var volume = (Loudness(note, t, release) + lips) * Breath * note.Force;
            var samples = sound[start..Math.Min(start + Step, sound.Length)];
            for (var i = 0; i < samples.Length; i++)
                noise[i] = chance.NextSingle() * 2 - 1;
            air.Pass(noise);
            for (var i = 0; i < samples.Length; i++)
                samples[i] += noise[i] * volume;
        }
    }

    /// <summary>Returns one wave with all audible overtones. All waves are equally loud.</summary>
    private float[] Draw(float pitch, float fade)
    {
        var wave = new float[Points + 1];
        var count = Math.Clamp((int)(15000 / pitch), 1, 80);
        var energy = 0f;
        for (var overtone = 1; overtone <= count; overtone++)
        {
            var strength = MathF.Pow(overtone, -fade) * (overtone % 2 == 0 ? Even : 1) * Resound(pitch * overtone);
            energy += strength * strength;
            var phase = overtone * overtone * 0.37f;
            for (var i = 0; i < Points; i++)
                wave[i] += strength * MathF.Sin(MathF.Tau * (overtone * i % Points) / Points + phase);
        }
        var scale = 0.35f / MathF.Sqrt(energy / 2);
        for (var i = 0; i < Points; i++)
            wave[i] *= scale;
        wave[Points] = wave[0];
        return wave;
    }

    private float Resound(float pitch)
    {
        if (Body.Length == 0)
            return 1;
        var sum = 0.15f;
        foreach (var (middle, strength, width) in Body)
        {
            var distance = MathF.Log2(pitch / middle) / width;
            sum += strength * MathF.Exp(-distance * distance * 2);
        }
        return sum;
    }
}
