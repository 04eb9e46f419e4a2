using System.Numerics;

namespace Tovari;

/// <summary>Restricts taps to a rectangle, for example around an object that the tutorial points at.</summary>
public sealed partial class TouchSystem
{
    /// <summary>Whether a tap on the field inside the rectangle removes the limit.</summary>
    public static bool DisableTouchLimit { get => CurrentState.DisableTouchLimit; set => CurrentState.DisableTouchLimit = value; }

    /// <summary>Restricts taps to a rectangle around a position. Does nothing if there is a limit already.</summary>
    /// <param name="pos">Centre of the rectangle, as a world position.</param>
    /// <param name="enableSwipe">Whether the player can move the camera before the limit is removed.</param>
    /// <param name="initialExtent">Half the width and height in pixels.</param>
    public static void LimitTouchTo(Vector3 pos, bool enableSwipe, Vector3 initialExtent, Action? onDone)
    {
        var state = CurrentState;
        if (state.Limit != null)
            return;
        state.Limit = new TouchLimit(GameEnvironment.GetMainCamera()!.WorldToScreen(pos), initialExtent, onDone);
        if (!enableSwipe)
            Lock(state);
    }

    /// <summary>Moves and resizes the rectangle. The parameters are its centre and half its width and height, in pixels.</summary>
    public static void UpdateLimitTouch(Vector3 pos, Vector3 extent)
    {
        if (CurrentState.Limit is { } limit)
            CurrentState.Limit = limit with { Center = pos, Extent = extent };
    }

    public static void EndLimitTouch()
    {
        var state = CurrentState;
        state.Limit?.OnDone?.Invoke();
        state.Limit = null;
        Unlock(state);
    }

    private sealed record TouchLimit(Vector3 Center, Vector3 Extent, Action? OnDone)
    {
        public bool Contains(Vector2 pixel) => MathF.Abs(pixel.X - Center.X) <= Extent.X && MathF.Abs(pixel.Y - Center.Y) <= Extent.Y;
    }
}
