namespace Tovari.Content;

/// <summary>
/// A silk string over a wooden body. The vibration from the pluck runs back
/// and forth, and loses its high frequencies first (Karplus–Strong synthesis).
/// </summary>
internal sealed class PluckedString : IInstrument
{
    /// <summary>How much higher the pitch is at first, because the string is pulled, in semitones.</summary>
    private const float Pull = 0.12f;

    /// <summary>The part of the ringing that is audible next to other notes.</summary>
    private const float Heard = 0.75f;

    /// <summary>Number of samples for which the resonance of the body is computed at once.</summary>
    private const int Step = 128;

    /// <summary>Seconds that a string with the pitch of middle C sounds.</summary>
    public float Ring { get; init; } = 3.5f;

    /// <summary>Damping of high frequencies, from 0 for a bright string to 0.5.</summary>
    public float Softness { get; init; } = 0.35f;

    /// <summary>Where the string is plucked, as a fraction of its length.</summary>
    public float Finger { get; init; } = 0.13f;

    /// <summary>The highest frequency that a strong pluck excites, in Hz. A fingertip is softer than a plectrum.</summary>
    public float Edge { get; init; } = 6000;

    /// <summary>Volume of the noise of the finger or plectrum.</summary>
    public float Click { get; init; } = 0.25f;

    /// <summary>Resonances of the wood, in Hz.</summary>
    public float[] Body { get; init; } = [190, 420, 830];

    public Span<float> Play(Note note, Random chance)
    {
        var ring = Ring * MathF.Pow(261.6f / note.Pitch, 0.6f);
        var seconds = note.Ring < 0 ? ring * Heard : Math.Min(note.Held + note.Ring, ring * Heard);
        var sound = SampleBuffer.Take((int)(seconds * Recording.Rate));
        // Each note has two strings with slightly different pitches.
        Swing(sound, note, ring, 1, chance);
        Swing(sound, note with { Pitch = note.Pitch * 1.0011f }, ring * 0.8f, 0.5f, chance);
        var wood = new FilterBank(Array.ConvertAll(Body, static pitch => (pitch, 3f, 0.7f)));
        var (click, volume) = (new Filter(2600, 0.9f), Click);
        // Fades out at the end: a note that is cut off while it still sounds would end with a click.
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
        // The low-pass filter delays the string by `softness` samples. An all-pass filter adds the last fraction of a sample, for the exact pitch.
        var length = (int)(round - softness - 0.3f);
        var part = round - softness - length;
        var even = (1 - part) / (1 + part);
        // At first the string is read slightly faster, because a pulled string has a higher pitch.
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

    /// <summary>Returns the string at the moment of the release: noise that is brighter the harder it is plucked.</summary>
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
