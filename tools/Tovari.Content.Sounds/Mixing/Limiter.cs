namespace Tovari.Content;

/// <summary>A hand on the slide that knows what comes: it turns the loudest moments down before they are there, and back up gently.</summary>
internal static class Limiter
{
    private const int Before = Recording.Rate / 250;

    private const float BackUp = 0.12f;

    /// <param name="loudest">No sample is beyond it afterwards.</param>
    public static void Hold(Recording recording, float loudest)
    {
        var volume = new float[recording.Frames];
        Array.Fill(volume, 1);
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
                volume[i] = Math.Min(volume[i], loudest / Math.Max(MathF.Abs(samples[i]), 1e-9f));
        }
        // Twice round: what happens at the end counts for the start.
        var length = recording.GoesRound ? volume.Length * 2 : volume.Length;
        var now = 1f;
        for (var i = 0; i < length; i++)
            volume[i % volume.Length] = now = Math.Min(volume[i % volume.Length], now + (1 - now) / (BackUp * Recording.Rate));
        now = 1;
        for (var i = length - 1; i >= 0; i--)
            volume[i % volume.Length] = now = Math.Min(volume[i % volume.Length], now + 1f / Before);
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
                samples[i] *= volume[i];
        }
    }
}
