namespace Tovari.Content;

/// <summary>A note for an instrument.</summary>
/// <param name="Pitch">In Hz.</param>
/// <param name="Duration">Seconds until the note is released.</param>
/// <param name="Force">How hard the instrument is played: 1 is loud, less is softer.</param>
internal readonly record struct Note(float Pitch, float Duration, float Force = 1)
{
    /// <summary>The pitch that a bowed, blown or sung note slides from, in Hz; 0 if it starts with a new breath or bow stroke.</summary>
    public float SlideStartPitch { get; init; }

    /// <summary>Whether the next note follows without a pause.</summary>
    public bool IsTiedToNext { get; init; }

    /// <summary>The pitch at the release, in Hz; 0 for a constant pitch. Plucked strings and percussion ignore it.</summary>
    public float EndPitch { get; init; }

    /// <summary>
    /// The longest time that the note sounds after the release, in seconds; negative for the natural duration of the instrument. Voices and plain
    /// waveforms ignore it.
    /// </summary>
    public float ReleaseTime { get; init; } = -1;

    /// <summary>The letters that a voice speaks.</summary>
    public string Letters { get; init; } = "a";

    /// <summary>Returns the factor for the pitch at a time after the start of the note.</summary>
    public float GetPitchFactor(float seconds) => EndPitch > 0 ? MathF.Pow(EndPitch / Pitch, Math.Clamp(seconds / Duration, 0, 1)) : 1;
}
