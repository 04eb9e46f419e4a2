using System.Numerics;

namespace Tovari;

/// <summary>Restricts taps to a rectangle. The tutorial uses this, so that the player can only tap the object that it points at.</summary>
public sealed partial class TouchSystem
{
    /// <summary>Whether the limit is removed when a touch ends inside the rectangle.</summary>
    public static bool DisableTouchLimit { get => Own.DisableTouchLimit; set => Own.DisableTouchLimit = value; }

    /// <summary>Restricts taps to a rectangle around a position. Does nothing if there is a limit already.</summary>
    /// <param name="pos">Centre of the rectangle, as a world position.</param>
    /// <param name="initialExtent">Half the width and height in pixels.</param>
    public static void LimitTouchTo(Vector3 pos, bool enableSwipe, Vector3 initialExtent, Action? onDone)
    {
        var own = Own;
        if (own.Limit != null)
            return;
        own.Limit = new TouchLimit(GameEnvironment.GetMainCamera()!.WorldToScreen(pos), initialExtent, onDone);
        if (!enableSwipe)
            Lock(own);
    }

    /// <summary>Moves the rectangle. Both parameters are in pixels.</summary>
    public static void UpdateLimitTouch(Vector3 pos, Vector3 extent)
    {
        if (Own.Limit is { } limit)
            Own.Limit = limit with { Center = pos, Extent = extent };
    }

    public static void EndLimitTouch()
    {
        var own = Own;
        own.Limit?.OnDone?.Invoke();
        own.Limit = null;
        Unlock(own);
    }

    private sealed record TouchLimit(Vector3 Center, Vector3 Extent, Action? OnDone)
    {
        public bool Contains(Vector2 pixel) => MathF.Abs(pixel.X - Center.X) <= Extent.X && MathF.Abs(pixel.Y - Center.Y) <= Extent.Y;
    }
}
