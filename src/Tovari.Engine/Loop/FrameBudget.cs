using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Spreads long work over several frames. The work may use the first half of each frame; the rest is left for drawing.</summary>
/// <param name="milliseconds">How long the whole frame may take.</param>
public sealed class FrameBudget(long milliseconds)
{
    /// <summary>Whether the rest of the work must wait for the next frame. Always false if <see cref="Clock.IsDeterministic"/> is set.</summary>
    public bool IsSpent
        => World.Current.Clock is { IsDeterministic: false } clock && Stopwatch.GetElapsedTime(clock.FrameStartTimestamp).TotalMilliseconds > milliseconds / 2;
}
