namespace Tovari.Content;

/// <summary>What a player is told.</summary>
/// <param name="Pitch">Waves a second.</param>
/// <param name="Held">Seconds until the player lets go.</param>
/// <param name="Force">1 is as loud as it is bright; less is softer and darker.</param>
internal readonly record struct Note(float Pitch, float Held, float Force = 1)
{
    /// <summary>The pitch that it slides from; 0 for a new breath or stroke.</summary>
    public float From { get; init; }

    /// <summary>The next one follows in the same breath or stroke.</summary>
    public bool GoesOn { get; init; }

    /// <summary>The pitch that it has reached when it is let go; 0 keeps it.</summary>
    public float To { get; init; }

    /// <summary>Seconds that it rings on once it is let go; below 0 as long as the instrument does.</summary>
    public float Ring { get; init; } = -1;

    /// <summary>What is sung.</summary>
    public string Says { get; init; } = "a";

    /// <summary>The way from the first pitch to the last, after so many seconds.</summary>
    public float Glide(float seconds) => To > 0 ? MathF.Pow(To / Pitch, Math.Clamp(seconds / Held, 0, 1)) : 1;
}
