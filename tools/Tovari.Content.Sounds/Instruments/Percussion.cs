using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>
/// A struck body of skin, wood or bronze. It vibrates in several modes at once,
/// each with its own pitch and duration. The noise of the stick comes first.
/// </summary>
internal sealed class Percussion : IInstrument
{
    private const float Volume = 0.6f;

    /// <summary>Volume of the second of two bodies, relative to the first.</summary>
    private const float Second = 0.7f;

    public float OwnPitch { get; init; } = 261.6f;

    /// <summary>The modes of vibration: pitch relative to the first mode, strength, and seconds until silence.</summary>
    public required (float Pitch, float Strength, float Seconds)[] Swings { get; init; }

    /// <summary>How much higher the pitch of a loose skin is when it is struck, in semitones.</summary>
    public float Give { get; init; }

    /// <summary>Seconds until the skin returns to its pitch.</summary>
    public float GiveTime { get; init; } = 0.03f;

    /// <summary>Relative difference in pitch between two nearly equal bodies, which produces beats; 0 for a single body.</summary>
    public float Beat { get; init; }

    /// <summary>The noise of the stick: volume, centre frequency in Hz, and duration in seconds.</summary>
    public (float Strength, float Pitch, float Seconds) Stick { get; init; }

    /// <summary>The noise of shells, rivets or snares.</summary>
    public (float Strength, float Pitch, float Seconds) Rattle { get; init; }

    /// <summary>Seconds until a higher mode reaches its full volume, divided by its relative pitch. Large gongs have a high value.</summary>
    public float Bloom { get; init; } = 0.0005f;

    public Span<float> Play(Note note, Random chance)
    {
        var size = MathF.Pow(0.3f + 0.7f * note.Force, 0.5f);
        var strength = Swings.Sum(static swing => swing.Strength * swing.Strength) * (Beat > 0 ? 1 + Second * Second : 1)
            + 0.4f * (Stick.Strength * Stick.Strength + Rattle.Strength * Rattle.Strength);
        var scale = Volume / MathF.Sqrt(strength);
        var longest = Math.Max(Swings.Max(static swing => swing.Seconds), Math.Max(Rattle.Seconds, Stick.Seconds));
        var seconds = (note.Ring < 0 ? longest : Math.Min(note.Held + note.Ring, longest)) + 0.01f;
        var sound = SampleBuffer.Take((int)(seconds * Recording.Rate));
        foreach (var (times, share, patience) in Swings)
        {
            // Soft blows excite mainly the low modes.
            var woken = scale * share * MathF.Pow(note.Force, 0.4f + 0.25f * times) * (0.9f + 0.2f * chance.NextSingle());
            Swing(sound, note.Pitch * times, woken, patience * size, times);
            if (Beat > 0)
                Swing(sound, note.Pitch * times * (1 + Beat), woken * Second, patience * size, times);
        }
        Scratch(sound, Stick, scale * note.Force * note.Force, chance);
        Scratch(sound, Rattle, scale * note.Force, chance);
        // Fades out at the end, to avoid a click.
        var hand = Math.Clamp((int)(note.Ring * Recording.Rate), Recording.Rate / 100, sound.Length);
        for (var i = 1; i <= hand; i++)
            sound[^i] *= (i - 1f) / hand * (i - 1f) / hand;
        return sound;
    }

    private void Swing(Span<float> sound, float pitch, float strength, float patience, float times)
    {
        if (pitch > Recording.Rate * 0.45f)
            return;
        var kept = MathF.Pow(0.001f, 1 / (patience * Recording.Rate));
        var until = Math.Min(sound.Length, (int)(patience * 1.1f * Recording.Rate));
        var swell = (times > 1 ? Bloom * times : 0.0005f) * Recording.Rate;
        var give = Give == 0 ? 0 : MathF.Pow(2, Give / 12) - 1;
        var settle = MathF.Exp(-1 / (GiveTime * Recording.Rate));
        var step = MathF.Tau * pitch / Recording.Rate;
        // The phase that the higher initial pitch adds in total, and the fraction of it that is still to come.
        var ahead = step * give / (1 - settle);
        var (left, volume) = (Rise(settle), Rise(kept) * strength);
        var (leftLater, volumeLater) = (MathF.Pow(settle, Vector256<float>.Count), MathF.Pow(kept, Vector256<float>.Count));
        var moments = Vector256.ConvertToSingle(Vector256<int>.Indices);
        var phase = 0.0;
        Span<float> samples = stackalloc float[Vector256<float>.Count];
        for (var i = 0; i < until; i += samples.Length)
        {
            var wave = Vector256.Sin(moments * step + Vector256.Create((float)phase) + (Vector256<float>.One - left) * ahead);
            (wave * volume * Vector256.Min((moments + Vector256.Create((float)i)) / swell, Vector256<float>.One)).CopyTo(samples);
            for (var j = 0; j < Math.Min(samples.Length, until - i); j++)
                sound[i + j] += samples[j];
            phase = (phase + step * samples.Length) % Math.Tau;
            (left, volume) = (left * leftLater, volume * volumeLater);
        }
    }

    /// <summary>Returns 1, the number, its square and so on.</summary>
    private static Vector256<float> Rise(float number)
        => Vector256.Create([.. Enumerable.Range(0, Vector256<float>.Count).Select(i => MathF.Pow(number, i))]);

    private static void Scratch(Span<float> sound, (float Strength, float Pitch, float Seconds) noise, float force, Random chance)
    {
        if (noise.Strength == 0)
            return;
        var filter = new Filter(noise.Pitch, 0.8f);
        var kept = MathF.Pow(0.001f, 1 / (noise.Seconds * Recording.Rate));
        var volume = noise.Strength * force;
        var until = Math.Min(sound.Length, (int)(noise.Seconds * Recording.Rate));
        for (var i = 0; i < until; i++)
        {
            sound[i] += filter.Band(chance.NextSingle() * 2 - 1) * volume * Math.Min(i / 12f, 1);
            volume *= kept;
        }
    }
}
