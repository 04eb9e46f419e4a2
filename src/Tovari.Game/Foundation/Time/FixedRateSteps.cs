using Tovari.Engine;

namespace Tovari;

/// <summary>Counts the steps of gauges that advance about 60 times per second or, at higher frame rates, once per frame.</summary>
public static class FixedRateSteps
{
    /// <summary>Number of steps in this frame. It is at least 1, because a gauge that pauses in some frames looks jerky.</summary>
    public static int CountInFrame => Math.Max(1, (int)MathF.Round(Time.Delta * 60));
}
