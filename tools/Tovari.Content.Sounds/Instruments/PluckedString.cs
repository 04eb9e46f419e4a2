namespace Tovari.Content;

/// <summary>
/// A silk string over a wooden body. What the finger leaves on it runs to and fro; each round takes the high pitches first,
/// until it rests.
/// </summary>
internal sealed class PluckedString : IInstrument
{
    /// <summary>Half tones that a string is too high at first, because it is pulled.</summary>
    private const float Pull = 0.12f;

    /// <summary>The part of its ringing that can be heard beside others.</summary>
    private const float Heard = 0.75f;

    /// <summary>Samples that the wood answers at a time.</summary>
    private const int Step = 128;

    /// <summary>Seconds that the string of the middle C sounds.</summary>
    public float Ring { get; init; } = 3.5f;

    /// <summary>0 is a bright string, up to 0.5.</summary>
    public float Softness { get; init; } = 0.35f;

    /// <summary>Where the string is plucked: that part of it from its end.</summary>
    public float Finger { get; init; } = 0.13f;

    /// <summary>The highest pitches that a strong pluck wakes: a fingertip is softer than a plectrum.</summary>
    public float Edge { get; init; } = 6000;

    /// <summary>How much of the finger or the plectrum is heard.</summary>
    public float Click { get; init; } = 0.25f;

    /// <summary>Pitches at which the wood sounds along.</summary>
    public float[] Body { get; init; } = [190, 420, 830];

    public Span<float> Play(Note note, Random chance)
    {
        var ring = Ring * MathF.Pow(261.6f / note.Pitch, 0.6f);
        var seconds = note.Ring < 0 ? ring * Heard : Math.Min(note.Held + note.Ring, ring * Heard);
        var sound = Tape.Take((int)(seconds * Recording.Rate));
        // Each note has two strings that don't quite agree.
        Swing(sound, note, ring, 1, chance);
        Swing(sound, note with { Pitch = note.Pitch * 1.0011f }, ring * 0.8f, 0.5f, chance);
        var wood = new Bands(Array.ConvertAll(Body, static pitch => (pitch, 3f, 0.7f)));
        var (click, volume) = (new Filter(2600, 0.9f), Click);
        // A string that is let go before it rests is stopped by the hand, and mustn't crack.
        var hand = Math.Min((int)(0.06f * Recording.Rate), sound.Length / 2);
        Span<float> resound = stackalloc float[Step];
        for (var i = 0; i < sound.Length; i++)
        {
            if (i % Step == 0)
            {
                var samples = sound[i..Math.Min(i + Step, sound.Length)];
                samples.CopyTo(resound);
                wood.Pass(resound[..samples.Length]);
            }
            sound[i] = (sound[i] + resound[i % Step]) * note.Force;
            if (volume > 0.001f)
                sound[i] += click.Band(chance.NextSingle() * 2 - 1) * (volume *= 0.991f) * note.Force;
            if (i > sound.Length - hand)
                sound[i] *= (sound.Length - i) / (float)hand;
        }
        return sound;
    }

    private void Swing(Span<float> sound, Note note, float ring, float volume, Random chance)
    {
        var round = Recording.Rate / note.Pitch;
        var softness = Math.Clamp(Softness + (1 - note.Force) * 0.15f, 0, 0.5f);
        var wire = Pluck((int)round + 3, (int)(round * Finger), note.Force, chance);
        var kept = MathF.Pow(0.001f, 1 / (note.Pitch * ring));
        // Settling takes as much of a sample as it mixes of the one before. The rest makes the round exact.
        var length = (int)(round - softness - 0.3f);
        var part = round - softness - length;
        var even = (1 - part) / (1 + part);
        // The string is read where its pull has brought it: a little ahead at first.
        var (pull, settle) = (MathF.Pow(2, Pull * note.Force / 12) - 1, MathF.Exp(-1 / (0.05f * Recording.Rate)));
        var (at, last, evenIn, evenOut, before, position) = (0, 0f, 0f, 0f, 0f, 0f);
        for (var i = 0; i < sound.Length; i++)
        {
            position += pull *= settle;
            var steps = position < 1 ? 1 : 2;
            for (position -= steps - 1; steps > 0; steps--)
            {
                var settled = ((1 - softness) * wire[at] + softness * last) * kept;
                last = wire[at];
                before = evenOut;
                evenOut = MathF.FusedMultiplyAdd(-even, evenOut, MathF.FusedMultiplyAdd(even, settled, evenIn));
                evenIn = settled;
                wire[at] = evenOut;
                if (++at == length)
                    at = 0;
            }
            sound[i] += (before + (evenOut - before) * position) * volume;
        }
    }

    /// <summary>A finger pulls the string aside and lets go; the harder, the rougher.</summary>
    private float[] Pluck(int points, int finger, float force, Random chance)
    {
        var noise = new float[points];
        var soft = new Filter(Edge * (0.2f + 0.8f * force * force));
        for (var i = 0; i < points; i++)
            noise[i] = soft.Low(chance.NextSingle() * 2 - 1);
        var wire = new float[points];
        for (var i = 0; i < points; i++)
            wire[i] = noise[i] - noise[(i + points - finger) % points];
        var rest = wire.Average();
        var size = MathF.Sqrt(wire.Sum(point => (point - rest) * (point - rest)) / points);
        return Array.ConvertAll(wire, point => (point - rest) / size * 0.5f);
    }
}
