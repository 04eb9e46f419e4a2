using Tovari.Engine;

namespace Tovari;

/// <summary>Counts the steps by which gauges advance: one per 1/60 s of scaled time, but at least one per frame.</summary>
public static class FixedRateSteps
{
    /// <summary>Number of steps in this frame, rounded. It is at least 1, because a gauge that pauses in some frames looks jerky.</summary>
    public static int CountInFrame => Math.Max(1, (int)MathF.Round(Time.Delta * 60));
}
