using System.Collections.Concurrent;
using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// A bowed or blown instrument, or a choir. The overtones of each pitch are stored in two waves,
/// one for soft and one for loud notes, which are mixed depending on the volume.
/// </summary>
internal sealed class SustainedTone : IInstrument
{
    private const int PointIndexBits = 11;
    private const int PointsPerWave = 1 << PointIndexBits;

    /// <summary>
    /// Number of fraction bits in a phase. The bits above them are the index of a point in the wave. On overflow, the wave repeats.
    /// </summary>
    private const int FractionBits = 32 - PointIndexBits;

    /// <summary>Samples between two updates of pitch and volume.</summary>
    private const int Step = 32;

    /// <summary>Default overlap of two tied notes, in seconds.</summary>
    private const float TieOverlap = 0.05f;

    /// <summary>The part of a volume change that is still to come after each sample of a step.</summary>
    private static readonly float[] remainingChange = [.. Enumerable.Range(1, Step).Select(static i => MathF.Pow(1 - 1f / Step, i))];

    /// <summary>For each pitch in Hz: one period of the wave for soft notes (X) and for loud notes (Y).</summary>
    private readonly ConcurrentDictionary<int, Vector2[]> waves = [];

    /// <summary>How fast the strength of overtones decreases in soft notes: 1 sounds sharp, 3 nearly pure.</summary>
    public float SoftOvertoneSlope { get; init; } = 2;

    /// <summary>How fast the strength of overtones decreases in loud notes.</summary>
    public float LoudOvertoneSlope { get; init; } = 1.2f;

    /// <summary>Factor for the strength of the even harmonics. Low values sound hollow.</summary>
    public float EvenHarmonicStrength { get; init; } = 1;

    /// <summary>Resonances of the body or throat: frequency in Hz, strength, and width in octaves.</summary>
    public (float Pitch, float Strength, float Width)[] Resonances { get; init; } = [];

    /// <summary>Seconds until a new breath or bow stroke reaches its volume.</summary>
    public float Attack { get; init; } = 0.06f;

    public float Release { get; init; } = 0.12f;

    /// <summary>In semitones.</summary>
    public float VibratoDepth { get; init; } = 0.2f;

    /// <summary>In Hz.</summary>
    public float VibratoSpeed { get; init; } = 5.3f;

    public int InstrumentCount { get; init; } = 1;

    /// <summary>How far each instrument of a group can be out of tune, in semitones.</summary>
    public float MaxDetuning { get; init; } = 0.08f;

    /// <summary>How far below its pitch a note with a new breath or bow stroke begins, in semitones.</summary>
    public float InitialPitchDrop { get; init; } = 0.3f;

    /// <summary>Duration of the slide from the pitch of the previous note, in seconds.</summary>
    public float SlideTime { get; init; } = 0.05f;

    /// <summary>Volume of the noise of breath or bow.</summary>
    public float BreathVolume { get; init; }

    public Span<float> Render(Note note, Random random)
    {
        var release = note.ReleaseTime >= 0 ? Math.Max(note.ReleaseTime, 0.02f) : note.IsTiedToNext ? Math.Min(Release, TieOverlap) : Release;
        var sound = SampleBuffer.GetSilent((int)((note.Duration + release) * Recording.Rate));
        var wave = waves.GetOrAdd((int)MathF.Round(note.Pitch), pitch => [.. CreateWave(pitch, SoftOvertoneSlope).Zip(CreateWave(pitch, LoudOvertoneSlope), static (soft, loud) => new Vector2(soft, loud))]);
        for (var instrument = 0; instrument < InstrumentCount; instrument++)
            AddInstrument(note, release, wave, sound, random);
        if (BreathVolume > 0)
            AddBreathNoise(note, release, sound, random);
        return sound;
    }

    private void AddInstrument(Note note, float release, Vector2[] wave, Span<float> sound, Random random)
    {
        var detuning = InstrumentCount == 1 ? 0 : (random.NextSingle() * 2 - 1) * MaxDetuning;
        var delay = InstrumentCount == 1 ? 0 : random.NextSingle() * 0.02f;
        var (speed, vibratoPhase, pitchPhase) = (VibratoSpeed * (0.94f + 0.12f * random.NextSingle()), random.NextSingle(), random.NextSingle() * 10);
        var share = 1 / MathF.Sqrt(InstrumentCount);
        var phase = (uint)(random.NextSingle() * uint.MaxValue);
        var volume = 0f;
        for (var start = 0; start < sound.Length; start += Step)
        {
            var t = (float)start / Recording.Rate - delay;
            var next = GetVolume(note, t + (float)Step / Recording.Rate, release);
            // The vibrato begins only after the pitch has settled.
            var vibrato = VibratoDepth * Math.Clamp((t - 0.18f) / 0.35f, 0, 1) * MathF.Sin(MathF.Tau * (speed * t + vibratoPhase));
            var pitchVariation = 0.03f * MathF.Sin(pitchPhase + 2.3f * t) + 0.02f * MathF.Sin(2 * pitchPhase + 5.1f * t);
            var pitch = note.Pitch * note.GetPitchFactor(t) * MathF.Pow(2, (detuning + vibrato + pitchVariation + GetPitchOffset(note, t)) / 12);
            var step = (uint)(pitch / Recording.Rate * uint.MaxValue);
            var bright = Math.Clamp(next * note.Force * (1 + 0.12f * vibrato), 0, 1);
            // No sample depends on the one before, so that the processor computes several at once.
            var samples = sound[start..Math.Min(start + Step, sound.Length)];
            var mix = new Vector2(1 - bright, bright) * share * note.Force;
            for (var i = 0; i < samples.Length; i++)
            {
                var place = phase + step * (uint)i;
                var (at, part) = ((int)(place >> FractionBits), (int)(place & (1 << FractionBits) - 1) * (1f / (1 << FractionBits)));
                var tone = wave[at] + (wave[at + 1] - wave[at]) * part;
                samples[i] += Vector2.Dot(tone, mix) * (next + (volume - next) * remainingChange[i]);
            }
            phase += step * Step;
            volume = next + (volume - next) * remainingChange[^1];
        }
    }

    /// <summary>
    /// Returns the difference from the pitch of the note, in semitones. A note slides to its pitch from <see cref="Note.SlideStartPitch"/>, or from
    /// slightly below if that is 0.
    /// </summary>
    private float GetPitchOffset(Note note, float t)
    {
        var from = note.SlideStartPitch > 0 ? 12 * MathF.Log2(note.SlideStartPitch / note.Pitch) : -InitialPitchDrop;
        var progress = Math.Clamp(t / (note.SlideStartPitch > 0 ? SlideTime : 0.09f), 0, 1);
        return from * (1 - progress * progress * (3 - 2 * progress));
    }

    /// <summary>Returns the volume at a time: it rises first, swells during long notes and fades out after the release.</summary>
    private float GetVolume(Note note, float t, float release)
    {
        var attack = note.SlideStartPitch > 0 ? Math.Min(Attack, TieOverlap) : Attack;
        var attackVolume = Math.Clamp(t / attack, 0, 1);
        var swellVolume = 0.82f + 0.18f * MathF.Sin(MathF.PI * Math.Clamp(t / Math.Max(note.Duration, 0.4f), 0, 1));
        var end = Math.Clamp(1 - (t - note.Duration) / release, 0, 1);
        return attackVolume * (2 - attackVolume) * swellVolume * end * end;
    }

    private void AddBreathNoise(Note note, float release, Span<float> sound, Random random)
    {
        var filters = new FilterBank((note.Pitch * 2, 1.2f, 1), (5200, 0.6f, 0.35f));
        Span<float> noise = stackalloc float[Step];
        for (var start = 0; start < sound.Length; start += Step)
        {
            var t = (float)start / Recording.Rate;
            // A new breath or bow stroke begins with more noise.
            var attackNoise = note.SlideStartPitch > 0 ? 0 : 2.5f * MathF.Exp(-t / 0.03f) * Math.Min(t / 0.006f, 1);
            var volume = (GetVolume(note, t, release) + attackNoise) * BreathVolume * note.Force;
            var samples = sound[start..Math.Min(start + Step, sound.Length)];
            for (var i = 0; i < samples.Length; i++)
                noise[i] = random.NextSingle() * 2 - 1;
            filters.Apply(noise);
            for (var i = 0; i < samples.Length; i++)
                samples[i] += noise[i] * volume;
        }
    }

    /// <summary>Returns one period of a wave with up to 80 harmonics. All waves are equally loud.</summary>
    private float[] CreateWave(float pitch, float overtoneSlope)
    {
        var wave = new float[PointsPerWave + 1];
        var count = Math.Clamp((int)(15000 / pitch), 1, 80);
        var energy = 0f;
        for (var harmonic = 1; harmonic <= count; harmonic++)
        {
            var strength = MathF.Pow(harmonic, -overtoneSlope) * (harmonic % 2 == 0 ? EvenHarmonicStrength : 1) * GetResonance(pitch * harmonic);
            energy += strength * strength;
            var phase = harmonic * harmonic * 0.37f;
            for (var i = 0; i < PointsPerWave; i++)
                wave[i] += strength * MathF.Sin(MathF.Tau * (harmonic * i % PointsPerWave) / PointsPerWave + phase);
        }
        var scale = 0.35f / MathF.Sqrt(energy / 2);
        for (var i = 0; i < PointsPerWave; i++)
            wave[i] *= scale;
        wave[PointsPerWave] = wave[0];
        return wave;
    }

    private float GetResonance(float pitch)
    {
        if (Resonances.Length == 0)
            return 1;
        // Harmonics far from every resonance keep 15 % of their strength.
        var sum = 0.15f;
        foreach (var (middle, strength, width) in Resonances)
        {
            var distance = MathF.Log2(pitch / middle) / width;
            sum += strength * MathF.Exp(-distance * distance * 2);
        }
        return sum;
    }
}
