namespace Tovari.Engine;

/// <summary>The clock of the current world.</summary>
public static class Time
{
    /// <summary>Length of one fixed step in scaled time, in seconds.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>Length of this frame in seconds, 0.1 at most, multiplied by <see cref="Scale"/>.</summary>
    public static float Delta => World.Current.Clock.Delta;

    /// <inheritdoc cref="Clock.RealDelta"/>
    public static float RealDelta => World.Current.Clock.RealDelta;

    /// <inheritdoc cref="Clock.ClampedRealDelta"/>
    public static float ClampedRealDelta => World.Current.Clock.ClampedRealDelta;

    /// <summary>The sum of <see cref="Delta"/> over all frames, in seconds.</summary>
    public static float Now => (float)World.Current.Clock.Now;

    /// <summary>The sum of <see cref="RealDelta"/> over all frames, in seconds. Doesn't depend on <see cref="Scale"/>.</summary>
    public static double RealNow => World.Current.Clock.RealNow;

    /// <inheritdoc cref="Clock.ClampedRealNow"/>
    public static double ClampedRealNow => World.Current.Clock.ClampedRealNow;

    /// <summary>Speed of scaled time. 0 stops everything that runs in scaled time, such as fixed steps and <see cref="WaitSeconds"/>.</summary>
    public static float Scale
    {
        get => World.Current.Clock.Scale;
        set => World.Current.Clock.Scale = value;
    }

    /// <summary>The number of this frame, counted from 1.</summary>
    public static int FrameCount => World.Current.Clock.FrameCount;

    /// <summary>See <see cref="Clock.LastFrameEnd"/>.</summary>
    public static DateTime LastFrameEnd => World.Current.Clock.LastFrameEnd;

    /// <summary>Maximum number of frames per second.</summary>
    public static int TargetFrameRate
    {
        get => World.Current.Clock.TargetFrameRate;
        set => World.Current.Clock.TargetFrameRate = value;
    }

    /// <inheritdoc cref="Clock.AllowsLowFrameRate"/>
    public static bool AllowsLowFrameRate { set => World.Current.Clock.AllowsLowFrameRate = value; }
}
