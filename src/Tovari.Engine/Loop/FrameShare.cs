using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>
/// The part of a frame that work in pieces may take, so that the game goes on meanwhile. All such work shares it, and half of the frame is
/// left for its drawing.
/// </summary>
/// <param name="milliseconds">How long the frame may take.</param>
public sealed class FrameShare(long milliseconds)
{
    /// <summary>The rest of the work is for the next frame. Never in a world whose frames don't follow the clock.</summary>
    public bool IsSpent
        => World.Current.Clock is { IsSteady: false } clock && Stopwatch.GetElapsedTime(clock.FrameStart).TotalMilliseconds > milliseconds / 2;
}
