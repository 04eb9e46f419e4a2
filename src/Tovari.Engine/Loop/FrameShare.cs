using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>The part of a frame that work in pieces may take, so that the game goes on meanwhile.</summary>
public sealed class FrameShare(long milliseconds)
{
    private long start = Stopwatch.GetTimestamp();

    /// <summary>The rest of the work is for the next frame. Never in a world whose frames don't follow the clock.</summary>
    public bool IsSpent
        => !World.Current.Clock.IsSteady && Stopwatch.GetElapsedTime(start).TotalMilliseconds > milliseconds;

    /// <summary>To be called in that frame.</summary>
    public void Renew() => start = Stopwatch.GetTimestamp();
}
