using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>The time of one world in several forms. Each frame advances it.</summary>
public sealed class Clock
{
    /// <summary>
    /// Longer frames count as this many seconds, except in <see cref="RealNow"/> and <see cref="RealDelta"/>, so that the game doesn't jump ahead
    /// after a stall.
    /// </summary>
    private const float MaxFrameLength = 0.1f;

    /// <summary>
    /// If a frame or the gap after it takes at least this long, <see cref="GameWindow"/> assumes that the machine slept, and notifies the components.
    /// Only the first frame may take longer.
    /// </summary>
    internal static readonly TimeSpan SuspensionThreshold = TimeSpan.FromSeconds(5);

    /// <summary>Scaled time for which no fixed step has run yet, in seconds.</summary>
    private double pendingFixedTime;

    private float scale = 1;
    private int targetFrameRate = 60;

    /// <summary>Length of this frame in seconds, 0.1 at most, multiplied by <see cref="Scale"/>.</summary>
    public float Delta { get; private set; }

    /// <summary>Length of this frame in real time, in seconds.</summary>
    public float RealDelta { get; private set; }

    /// <summary>Length of this frame in real time, but 0.1 s at most. For movements that ignore the time scale.</summary>
    public float ClampedRealDelta { get; private set; }

    /// <summary>The sum of <see cref="Delta"/> over all frames, in seconds.</summary>
    public double Now { get; private set; }

    /// <summary>The sum of <see cref="RealDelta"/> over all frames, in seconds.</summary>
    public double RealNow { get; private set; }

    /// <summary>Real time, but a frame counts 0.1 s at most, because the player sees nothing new during a stall.</summary>
    public double ClampedRealNow { get; private set; }

    public int FrameCount { get; private set; }

    /// <summary>When this frame began, as a timestamp of <see cref="Stopwatch"/>.</summary>
    internal long FrameStartTimestamp { get; private set; }

    /// <summary>
    /// The time when the last frame ended, in UTC, or when it began if the machine slept during that frame. Before the first frame, the time when the
    /// world was created.
    /// </summary>
    public DateTime LastFrameEnd { get; internal set; } = DateTime.UtcNow;

    public float Scale
    {
        get => scale;
        set => scale = Math.Clamp(value, 0, 100);
    }

    public int TargetFrameRate
    {
        get => targetFrameRate;
        set => targetFrameRate = Math.Clamp(value, 10, 240);
    }

    /// <summary>
    /// Whether frames ignore the speed of the machine, so that each run has the same result. A <see cref="FrameBudget"/> is then never spent.
    /// </summary>
    public bool IsDeterministic { get; set; }

    /// <summary>Whether the frame rate may drop after some seconds without input.</summary>
    public bool AllowsLowFrameRate { get; set; }

    internal float GetDelta(bool ignoresScale) => ignoresScale ? ClampedRealDelta : Delta;

    internal void Advance(float seconds)
    {
        RealDelta = seconds;
        ClampedRealDelta = Math.Min(seconds, MaxFrameLength);
        Delta = ClampedRealDelta * scale;
        RealNow += seconds;
        ClampedRealNow += ClampedRealDelta;
        Now += Delta;
        pendingFixedTime += Delta;
        FrameCount++;
        FrameStartTimestamp = Stopwatch.GetTimestamp();
    }

    internal void EndFrame(DateTime began)
    {
        var now = DateTime.UtcNow;
        // A frame this long means that the machine slept, except for the first one, which takes long because it loads a lot.
        LastFrameEnd = FrameCount > 1 && now - began >= SuspensionThreshold ? began : now;
    }

    /// <summary>
    /// Returns whether another fixed step is due, and subtracts it from the pending time. The tolerance keeps rounding errors from delaying a step.
    /// </summary>
    internal bool TryTakeFixedStep()
    {
        if (pendingFixedTime < Time.FixedDelta - 1e-6)
            return false;
        pendingFixedTime -= Time.FixedDelta;
        return true;
    }
}
