using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>
/// A drum, bell or other percussion instrument. Its sound consists of vibrations
/// (modes), each with its own pitch and duration, and of noise.
/// </summary>
internal sealed class Percussion : IInstrument
{
    private const float Volume = 0.6f;

    /// <summary>Volume of the second body, relative to the first, if <see cref="BeatDetuning"/> adds one.</summary>
    private const float SecondBodyVolume = 0.7f;

    public float DefaultPitch { get; init; } = 261.6f;

    /// <summary>The modes of vibration: pitch relative to that of the note, strength, and decay time in seconds.</summary>
    public required (float Pitch, float Strength, float Seconds)[] Modes { get; init; }

    /// <summary>How many semitones higher the pitch is at the stroke than afterwards; negative if it is lower.</summary>
    public float StrikePitchRise { get; init; }

    /// <summary>How fast the pitch settles after the stroke: a time constant in seconds.</summary>
    public float PitchSettleTime { get; init; } = 0.03f;

    /// <summary>Relative difference in pitch between two nearly equal bodies, which produces beats; 0 for a single body.</summary>
    public float BeatDetuning { get; init; }

    /// <summary>The noise of the stick: volume, centre frequency in Hz, and duration in seconds.</summary>
    public (float Strength, float Pitch, float Seconds) StickNoise { get; init; }

    /// <summary>A second noise, such as that of shells, rivets or snares: volume, centre frequency in Hz, and duration in seconds.</summary>
    public (float Strength, float Pitch, float Seconds) Rattle { get; init; }

    /// <summary>Higher modes reach full volume later: after this number of seconds times their relative pitch. High for large gongs.</summary>
    public float ModeAttackFactor { get; init; } = 0.0005f;

    public Span<float> Render(Note note, Random random)
    {
        var durationFactor = MathF.Pow(0.3f + 0.7f * note.Force, 0.5f);
        var strength = Modes.Sum(static mode => mode.Strength * mode.Strength) * (BeatDetuning > 0 ? 1 + SecondBodyVolume * SecondBodyVolume : 1)
            + 0.4f * (StickNoise.Strength * StickNoise.Strength + Rattle.Strength * Rattle.Strength);
        var scale = Volume / MathF.Sqrt(strength);
        var longest = Math.Max(Modes.Max(static mode => mode.Seconds), Math.Max(Rattle.Seconds, StickNoise.Seconds));
        var seconds = (note.ReleaseTime < 0 ? longest : Math.Min(note.Duration + note.ReleaseTime, longest)) + 0.01f;
        var sound = SampleBuffer.GetSilent((int)(seconds * Recording.Rate));
        foreach (var (relativePitch, share, duration) in Modes)
        {
            // Soft blows excite mainly the low modes.
            var modeStrength = scale * share * MathF.Pow(note.Force, 0.4f + 0.25f * relativePitch) * (0.9f + 0.2f * random.NextSingle());
            AddMode(sound, note.Pitch * relativePitch, modeStrength, duration * durationFactor, relativePitch);
            if (BeatDetuning > 0)
                AddMode(sound, note.Pitch * relativePitch * (1 + BeatDetuning), modeStrength * SecondBodyVolume, duration * durationFactor, relativePitch);
        }
        AddNoise(sound, StickNoise, scale * note.Force * note.Force, random);
        AddNoise(sound, Rattle, scale * note.Force, random);
        // Fades out at the end, to avoid a click.
        var fadeLength = Math.Clamp((int)(note.ReleaseTime * Recording.Rate), Recording.Rate / 100, sound.Length);
        for (var i = 1; i <= fadeLength; i++)
            sound[^i] *= (i - 1f) / fadeLength * (i - 1f) / fadeLength;
        return sound;
    }

    private void AddMode(Span<float> sound, float pitch, float strength, float duration, float relativePitch)
    {
        // Recordings can't contain frequencies above half their sample rate.
        if (pitch > Recording.Rate * 0.45f)
            return;
        var decay = MathF.Pow(0.001f, 1 / (duration * Recording.Rate));
        var end = Math.Min(sound.Length, (int)(duration * 1.1f * Recording.Rate));
        var attack = (relativePitch > 1 ? ModeAttackFactor * relativePitch : 0.0005f) * Recording.Rate;
        var pitchRise = StrikePitchRise == 0 ? 0 : MathF.Pow(2, StrikePitchRise / 12) - 1;
        var pitchDecay = MathF.Exp(-1 / (PitchSettleTime * Recording.Rate));
        var step = MathF.Tau * pitch / Recording.Rate;
        // The phase that the higher initial pitch adds in total. `remainingPart` is the share of it that is still to be added.
        var extraPhase = step * pitchRise / (1 - pitchDecay);
        var (remainingPart, volume) = (GetPowers(pitchDecay), GetPowers(decay) * strength);
        var (remainingPartFactor, volumeLater) = (MathF.Pow(pitchDecay, Vector256<float>.Count), MathF.Pow(decay, Vector256<float>.Count));
        var moments = Vector256.ConvertToSingle(Vector256<int>.Indices);
        var phase = 0.0;
        Span<float> samples = stackalloc float[Vector256<float>.Count];
        for (var i = 0; i < end; i += samples.Length)
        {
            var wave = Vector256.Sin(moments * step + Vector256.Create((float)phase) + (Vector256<float>.One - remainingPart) * extraPhase);
            (wave * volume * Vector256.Min((moments + Vector256.Create((float)i)) / attack, Vector256<float>.One)).CopyTo(samples);
            for (var j = 0; j < Math.Min(samples.Length, end - i); j++)
                sound[i + j] += samples[j];
            phase = (phase + step * samples.Length) % Math.Tau;
            (remainingPart, volume) = (remainingPart * remainingPartFactor, volume * volumeLater);
        }
    }

    /// <summary>Returns 1, the number, its square and so on.</summary>
    private static Vector256<float> GetPowers(float number)
        => Vector256.Create([.. Enumerable.Range(0, Vector256<float>.Count).Select(i => MathF.Pow(number, i))]);

    private static void AddNoise(Span<float> sound, (float Strength, float Pitch, float Seconds) noise, float force, Random random)
    {
        if (noise.Strength == 0)
            return;
        var filter = new Filter(noise.Pitch, 0.8f);
        var decay = MathF.Pow(0.001f, 1 / (noise.Seconds * Recording.Rate));
        var volume = noise.Strength * force;
        var end = Math.Min(sound.Length, (int)(noise.Seconds * Recording.Rate));
        for (var i = 0; i < end; i++)
        {
            sound[i] += filter.ApplyBandPass(random.NextSingle() * 2 - 1) * volume * Math.Min(i / 12f, 1);
            volume *= decay;
        }
    }
}
