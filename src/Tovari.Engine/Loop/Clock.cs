using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Time of one world, moved on by its frames.</summary>
public sealed class Clock
{
    /// <summary>A longer frame counts as this long in scaled and in seen time, so a stall is never made up in one go.</summary>
    private const float LongestFrame = 0.1f;

    /// <summary>After so long without a sign of life the machine slept, and the world is told.</summary>
    internal static readonly TimeSpan Suspension = TimeSpan.FromSeconds(5);

    private double unspent;
    private float scale = 1;
    private int targetFrameRate = 60;

    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// <summary>This frame's share of <see cref="SeenNow"/>: for what the player shall see move at any time scale.</summary>
    public float SeenDelta { get; private set; }

    public double Now { get; private set; }
    public double RealNow { get; private set; }

    /// <summary>Real time, in which a stall counts as one long frame: the player has seen nothing new meanwhile.</summary>
    public double SeenNow { get; private set; }

    public int FrameCount { get; private set; }

    /// <summary>When this frame began, as <see cref="Stopwatch"/> counts.</summary>
    internal long FrameStart { get; private set; }

    /// <summary>
    /// When the last frame ended, by the system's clock in UTC; before the first one when the world was made. Where the machine slept in
    /// the middle of a frame, when that began.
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

    /// <summary>What a frame does depends on the frames before it alone, not on how fast the machine is.</summary>
    public bool IsSteady { get; set; }

    /// <summary>Whether half the frames will do once nobody has touched anything for a while.</summary>
    public bool MayRest { get; set; }

    /// <summary>This frame's length for something that may ignore the time scale; a stall is never made up for either way.</summary>
    internal float DeltaFor(bool ignoresScale) => ignoresScale ? SeenDelta : Delta;

    internal void Advance(float seconds)
    {
        UnscaledDelta = seconds;
        SeenDelta = Math.Min(seconds, LongestFrame);
        Delta = SeenDelta * scale;
        RealNow += seconds;
        SeenNow += SeenDelta;
        Now += Delta;
        unspent += Delta;
        FrameCount++;
        FrameStart = Stopwatch.GetTimestamp();
    }

    internal void EndFrame(DateTime began)
    {
        var now = DateTime.UtcNow;
        // The first frame loads much.
        LastFrameEnd = FrameCount > 1 && now - began >= Suspension ? began : now;
    }

    /// <summary>Whether another fixed step is due; a rounding error must not cost a step.</summary>
    internal bool TakeFixedStep()
    {
        if (unspent < Time.FixedDelta - 1e-6)
            return false;
        unspent -= Time.FixedDelta;
        return true;
    }
}
