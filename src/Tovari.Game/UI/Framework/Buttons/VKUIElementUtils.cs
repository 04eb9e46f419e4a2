namespace Tovari;

public enum FlickDirection
{
    UP,
    DOWN,
    LEFT,
    RIGHT,
}

/// <summary>Limits that distinguish clicks, double clicks, holds and flicks. Distances are in pixels of the current screen.</summary>
public static class VKUIElementUtils
{
    public static readonly TimeSpan HOLD_TIME = TimeSpan.FromMilliseconds(375);

    /// <summary>Maximum time between the two clicks of a double click.</summary>
    public static readonly TimeSpan DOUBLE_CLICK_TIME = TimeSpan.FromMilliseconds(400);

    /// <summary>Minimum distance of a flick, unless <see cref="VKUIElementComponentNGUI.SetFlickMagnitudeByCenti"/> has set another one.</summary>
    public static float FLICK_MAGNITUDE => UIUtils.GetScreenDistanceByCenti(1.5f);
}
