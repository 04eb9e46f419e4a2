namespace Tovari.Content;

/// <summary>Lowers the volume shortly before the loudest moments and raises it slowly afterwards.</summary>
internal static class Limiter
{
    private const int Before = Recording.Rate / 250;

    private const float BackUp = 0.12f;

    /// <param name="loudest">The highest amplitude in the result.</param>
    public static void Hold(Recording recording, float loudest)
    {
        if (recording.Loudest <= loudest)
            return;
        var volume = new float[recording.Frames];
        Array.Fill(volume, 1);
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
            {
                if (MathF.Abs(samples[i]) > loudest)
                    volume[i] = Math.Min(volume[i], loudest / MathF.Abs(samples[i]));
            }
        }
        // Loops need a second pass, because the volume at the end affects the start. The second pass stops as soon as nothing changes.
        var rounds = recording.GoesRound ? 2 : 1;
        var now = 1f;
        for (var round = 0; round < rounds; round++)
        {
            for (var i = 0; i < volume.Length; i++)
            {
                now = Math.Min(volume[i], now + (1 - now) * (1 / (BackUp * Recording.Rate)));
                if (round > 0 && now == volume[i])
                    break;
                volume[i] = now;
            }
        }
        now = 1;
        for (var round = 0; round < rounds; round++)
        {
            for (var i = volume.Length - 1; i >= 0; i--)
            {
                now = Math.Min(volume[i], now + 1f / Before);
                if (round > 0 && now == volume[i])
                    break;
                volume[i] = now;
            }
        }
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
                samples[i] *= volume[i];
        }
    }
}
