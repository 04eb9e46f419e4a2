namespace Tovari.Content;

/// <summary>
/// Silk strings over a wooden body. The vibration from the pluck runs back
/// and forth, and loses its high frequencies first (Karplus–Strong synthesis).
/// </summary>
internal sealed class PluckedString : IInstrument
{
    /// <summary>How many semitones higher the pitch is right after a strong pluck, because it stretches the string.</summary>
    private const float InitialPitchRise = 0.12f;

    /// <summary>The part of the decay time in which a string is audible next to other notes.</summary>
    private const float AudibleShare = 0.75f;

    /// <summary>Number of samples for which the resonance of the body is computed at once.</summary>
    private const int Step = 128;

    /// <summary>Seconds in which a string with the pitch of middle C fades to a thousandth of its volume.</summary>
    public float DecayTime { get; init; } = 3.5f;

    /// <summary>Damping of high frequencies, from 0 for a bright string to 0.5 for a dull one.</summary>
    public float Damping { get; init; } = 0.35f;

    /// <summary>Where the string is plucked, as a fraction of its length.</summary>
    public float PluckPosition { get; init; } = 0.13f;

    /// <summary>Roughly the highest frequency that a strong pluck excites, in Hz. It is lower for a fingertip than for a plectrum.</summary>
    public float MaxFrequency { get; init; } = 6000;

    /// <summary>Volume of the noise of the finger or plectrum.</summary>
    public float PluckNoise { get; init; } = 0.25f;

    /// <summary>Resonances of the wood, in Hz.</summary>
    public float[] Resonances { get; init; } = [190, 420, 830];

    public Span<float> Render(Note note, Random random)
    {
        var decayTime = DecayTime * MathF.Pow(261.6f / note.Pitch, 0.6f);
        var seconds = note.ReleaseTime < 0 ? decayTime * AudibleShare : Math.Min(note.Duration + note.ReleaseTime, decayTime * AudibleShare);
        var sound = SampleBuffer.GetSilent((int)(seconds * Recording.Rate));
        // Each note has two strings with slightly different pitches.
        AddString(sound, note, decayTime, 1, random);
        AddString(sound, note with { Pitch = note.Pitch * 1.0011f }, decayTime * 0.8f, 0.5f, random);
        var wood = new FilterBank(Array.ConvertAll(Resonances, static pitch => (pitch, 3f, 0.7f)));
        var (click, volume) = (new Filter(2600, 0.9f), PluckNoise);
        // Fades out at the end: a note that is cut off while it still sounds would end with a click.
        var fadeLength = Math.Min((int)(0.06f * Recording.Rate), sound.Length / 2);
        Span<float> resonance = stackalloc float[Step];
        for (var i = 0; i < sound.Length; i++)
        {
            if (i % Step == 0)
            {
                var samples = sound[i..Math.Min(i + Step, sound.Length)];
                samples.CopyTo(resonance);
                wood.Apply(resonance[..samples.Length]);
            }
            sound[i] = (sound[i] + resonance[i % Step]) * note.Force;
            if (volume > 0.001f)
                sound[i] += click.ApplyBandPass(random.NextSingle() * 2 - 1) * (volume *= 0.991f) * note.Force;
            if (i > sound.Length - fadeLength)
                sound[i] *= (sound.Length - i) / (float)fadeLength;
        }
        return sound;
    }

    private void AddString(Span<float> sound, Note note, float decayTime, float volume, Random random)
    {
        var period = Recording.Rate / note.Pitch;
        var softness = Math.Clamp(Damping + (1 - note.Force) * 0.15f, 0, 0.5f);
        var samples = CreateInitialState((int)period + 3, (int)(period * PluckPosition), note.Force, random);
        var decay = MathF.Pow(0.001f, 1 / (note.Pitch * decayTime));
        // The low-pass filter delays the string by `softness` samples. An all-pass filter adds the rest of the delay, for the exact pitch.
        var length = (int)(period - softness - 0.3f);
        var allPassDelay = period - softness - length;
        var allPassFactor = (1 - allPassDelay) / (1 + allPassDelay);
        // At first the string is read slightly faster, because a stretched string has a higher pitch.
        var (pitchRise, pitchDecay) = (MathF.Pow(2, InitialPitchRise * note.Force / 12) - 1, MathF.Exp(-1 / (0.05f * Recording.Rate)));
        var (at, last, allPassInput, allPassOutput, previousOutput, position) = (0, 0f, 0f, 0f, 0f, 0f);
        for (var i = 0; i < sound.Length; i++)
        {
            position += pitchRise *= pitchDecay;
            var steps = position < 1 ? 1 : 2;
            for (position -= steps - 1; steps > 0; steps--)
            {
                var damped = ((1 - softness) * samples[at] + softness * last) * decay;
                last = samples[at];
                previousOutput = allPassOutput;
                allPassOutput = MathF.FusedMultiplyAdd(-allPassFactor, allPassOutput, MathF.FusedMultiplyAdd(allPassFactor, damped, allPassInput));
                allPassInput = damped;
                samples[at] = allPassOutput;
                if (++at == length)
                    at = 0;
            }
            sound[i] += (previousOutput + (allPassOutput - previousOutput) * position) * volume;
        }
    }

    /// <summary>Returns the shape of the string when the finger or plectrum lets go of it: noise, which is brighter after a harder pluck.</summary>
    private float[] CreateInitialState(int points, int pluckPoint, float force, Random random)
    {
        var noise = new float[points];
        var soft = new Filter(MaxFrequency * (0.2f + 0.8f * force * force));
        for (var i = 0; i < points; i++)
            noise[i] = soft.ApplyLowPass(random.NextSingle() * 2 - 1);
        var samples = new float[points];
        // A pluck doesn't excite the overtones that have a node at its position. Subtracting the shifted noise removes them.
        for (var i = 0; i < points; i++)
            samples[i] = noise[i] - noise[(i + points - pluckPoint) % points];
        var average = samples.Average();
        var size = MathF.Sqrt(samples.Sum(point => (point - average) * (point - average)) / points);
        return Array.ConvertAll(samples, point => (point - average) / size * 0.5f);
    }
}
