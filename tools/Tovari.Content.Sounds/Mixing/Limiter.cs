namespace Tovari.Content;

/// <summary>Lowers the volume shortly before the loudest moments and raises it slowly afterwards.</summary>
internal static class Limiter
{
    /// <summary>The longest fade before a loud moment: 4 milliseconds, in audio frames.</summary>
    private const int LookAheadFrames = Recording.Rate / 250;

    /// <summary>How fast the volume recovers after a loud moment: a time constant in seconds.</summary>
    private const float RecoveryTime = 0.12f;

    /// <param name="maxAmplitude">The highest allowed amplitude.</param>
    public static void Limit(Recording recording, float maxAmplitude)
    {
        if (recording.Peak <= maxAmplitude)
            return;
        var volume = new float[recording.FrameCount];
        Array.Fill(volume, 1);
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
            {
                if (MathF.Abs(samples[i]) > maxAmplitude)
                    volume[i] = Math.Min(volume[i], maxAmplitude / MathF.Abs(samples[i]));
            }
        }
        // Loops need a second pass, because the volumes at start and end affect each other. The second pass stops as soon as nothing changes.
        var passes = recording.IsLoop ? 2 : 1;
        var gain = 1f;
        // Forwards: raises the volume slowly after each loud moment.
        for (var pass = 0; pass < passes; pass++)
        {
            for (var i = 0; i < volume.Length; i++)
            {
                gain = Math.Min(volume[i], gain + (1 - gain) * (1 / (RecoveryTime * Recording.Rate)));
                if (pass > 0 && gain == volume[i])
                    break;
                volume[i] = gain;
            }
        }
        // Backwards: lowers the volume shortly before each loud moment.
        gain = 1;
        for (var pass = 0; pass < passes; pass++)
        {
            for (var i = volume.Length - 1; i >= 0; i--)
            {
                gain = Math.Min(volume[i], gain + 1f / LookAheadFrames);
                if (pass > 0 && gain == volume[i])
                    break;
                volume[i] = gain;
            }
        }
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < volume.Length; i++)
                samples[i] *= volume[i];
        }
    }
}
