using System.Runtime.Intrinsics;

namespace Tovari.Content;

/// <summary>
/// Skin, wood or bronze that is struck. It swings in several ways at once, each with its own pitch and patience; the stick is heard
/// before them.
/// </summary>
internal sealed class StruckBody : IInstrument
{
    private const float Volume = 0.6f;

    /// <summary>How loud the second of two bodies is beside the first.</summary>
    private const float Second = 0.7f;

    public float OwnPitch { get; init; } = 261.6f;

    /// <summary>Its ways to swing: times the pitch of the first, strength, and seconds until it is silent.</summary>
    public required (float Pitch, float Strength, float Seconds)[] Swings { get; init; }

    /// <summary>How many half tones a loose skin is higher at the moment of the blow.</summary>
    public float Give { get; init; }

    /// <summary>Seconds until the skin has found its pitch.</summary>
    public float GiveTime { get; init; } = 0.03f;

    /// <summary>Two bodies that are cast alike and yet beat against each other: that part of the pitch between them.</summary>
    public float Beat { get; init; }

    /// <summary>How loud the stick is, the middle of its pitches, and seconds until it has bounced off.</summary>
    public (float Strength, float Pitch, float Seconds) Stick { get; init; }

    /// <summary>What rattles along: shells, rivets, snares.</summary>
    public (float Strength, float Pitch, float Seconds) Rattle { get; init; }

    /// <summary>Seconds until the high pitches have awoken, as those of a large gong do.</summary>
    public float Bloom { get; init; } = 0.0005f;

    public Span<float> Play(Note note, Random chance)
    {
        var size = MathF.Pow(0.3f + 0.7f * note.Force, 0.5f);
        var strength = Swings.Sum(static swing => swing.Strength * swing.Strength) * (Beat > 0 ? 1 + Second * Second : 1)
            + 0.4f * (Stick.Strength * Stick.Strength + Rattle.Strength * Rattle.Strength);
        var scale = Volume / MathF.Sqrt(strength);
        var longest = Math.Max(Swings.Max(static swing => swing.Seconds), Math.Max(Rattle.Seconds, Stick.Seconds));
        var seconds = (note.Ring < 0 ? longest : Math.Min(note.Held + note.Ring, longest)) + 0.01f;
        var sound = Tape.Take((int)(seconds * Recording.Rate));
        foreach (var (times, share, patience) in Swings)
        {
            // A soft blow wakes the low ones only.
            var woken = scale * share * MathF.Pow(note.Force, 0.4f + 0.25f * times) * (0.9f + 0.2f * chance.NextSingle());
            Swing(sound, note.Pitch * times, woken, patience * size, times);
            if (Beat > 0)
                Swing(sound, note.Pitch * times * (1 + Beat), woken * Second, patience * size, times);
        }
        Scratch(sound, Stick, scale * note.Force * note.Force, chance);
        Scratch(sound, Rattle, scale * note.Force, chance);
        // A hand lies down on it, or at least nothing cracks at the end.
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
        // How far the loose skin is ahead in the end, and how much of that is still to come.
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

    /// <summary>1, the number, its square and so on.</summary>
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
