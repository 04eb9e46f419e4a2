namespace Tovari.Content;

/// <summary>A note for an instrument.</summary>
/// <param name="Pitch">In Hz.</param>
/// <param name="Duration">Seconds until the note is released.</param>
/// <param name="Force">1 is loud and bright; less is softer and darker.</param>
internal readonly record struct Note(float Pitch, float Duration, float Force = 1)
{
    /// <summary>The pitch that the note slides from, in Hz; 0 if the note starts with a new breath or bow stroke.</summary>
    public float SlideStartPitch { get; init; }

    /// <summary>Whether the next note follows without a pause.</summary>
    public bool IsTiedToNext { get; init; }

    /// <summary>The pitch at the release, in Hz; 0 for a constant pitch.</summary>
    public float EndPitch { get; init; }

    /// <summary>Seconds that the note sounds after the release; negative for the natural duration of the instrument.</summary>
    public float ReleaseTime { get; init; } = -1;

    /// <summary>The letters that a voice speaks.</summary>
    public string Letters { get; init; } = "a";

    /// <summary>Returns the factor for the pitch at a time after the start of the note.</summary>
    public float GetPitchFactor(float seconds) => EndPitch > 0 ? MathF.Pow(EndPitch / Pitch, Math.Clamp(seconds / Duration, 0, 1)) : 1;
}
