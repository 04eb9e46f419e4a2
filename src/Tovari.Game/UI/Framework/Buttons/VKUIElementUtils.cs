namespace Tovari;

public enum FlickDirection
{
    UP,
    DOWN,
    LEFT,
    RIGHT,
}

/// <summary>How far and how long a finger may go before it means something else. Distances are pixels of this screen.</summary>
public static class VKUIElementUtils
{
    public static readonly TimeSpan HOLD_TIME = TimeSpan.FromMilliseconds(375);

    /// <summary>Between the two clicks of a hand that clicks twice at once.</summary>
    public static readonly TimeSpan DOUBLE_CLICK_TIME = TimeSpan.FromMilliseconds(400);

    public static float MAX_HOLD_DISTANCE => UIUtils.GetScreenDistanceByCenti(0.25f);

    public static float FLICK_MAGNITUDE => UIUtils.GetScreenDistanceByCenti(1.5f);
}
