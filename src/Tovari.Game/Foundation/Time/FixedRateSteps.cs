using Tovari.Engine;

namespace Tovari;

/// <summary>Counts steps for gauges that advance 60 times per second, whatever the frame rate.</summary>
public static class FixedRateSteps
{
    /// <summary>Number of steps in this frame. At least one, because a gauge that pauses at times looks jerky.</summary>
    public static int InFrame => Math.Max(1, (int)MathF.Round(Time.Delta * 60));
}
