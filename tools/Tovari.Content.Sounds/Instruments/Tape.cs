namespace Tovari.Content;

/// <summary>Where notes sound before they are mixed. Music has thousands: with memory of their own they would take longer to clear than to play.</summary>
internal static class Tape
{
    [ThreadStatic]
    private static float[]? tape;

    /// <summary>Silence to play into, until this thread asks for the next one.</summary>
    public static Span<float> Take(int samples)
    {
        if (tape == null || tape.Length < samples)
            tape = new float[samples];
        var sound = tape.AsSpan(0, samples);
        sound.Clear();
        return sound;
    }
}
