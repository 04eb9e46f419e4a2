namespace Tovari.Content;

/// <summary>A buffer for single notes before they are mixed. Music has thousands of notes, and new memory for each would be slow.</summary>
internal static class SampleBuffer
{
    [ThreadStatic]
    private static float[]? buffer;

    /// <summary>Returns a silent buffer, which is valid until the next call on the same thread.</summary>
    public static Span<float> GetSilent(int samples)
    {
        if (buffer == null || buffer.Length < samples)
            buffer = new float[samples];
        var sound = buffer.AsSpan(0, samples);
        sound.Clear();
        return sound;
    }
}
