namespace Tovari.Engine;

/// <summary>Whole pages that the wheel turns.</summary>
public abstract partial class Scrollable
{
    /// <summary>In notches of a wheel. Fingers that only rest on a touchpad move by less.</summary>
    private const float LeastSwipe = 0.5f;

    /// <summary>Seconds without any movement that end a swipe: more than the longest frame counts as.</summary>
    private const double SwipePause = 0.12;

    private float swiped;
    private int turnedTo;
    private double swipedAt;
    private bool isWheel;

    /// <summary>
    /// What the wheel does in the place of scrolling, also where the mouse is between two pages: 1 leads to the next one, −1 to the one before.
    /// </summary>
    public Action<int>? TurnPage { get; set; }

    private void TurnPages(float notches)
    {
        for (var left = CountTurns(notches); left > 0; left--)
            TurnPage?.Invoke(-MathF.Sign(notches));
    }

    /// <summary>
    /// How many pages further is meant: one for each notch of a wheel, but only one for a swipe on a touchpad, which comes in many small parts
    /// and may run on after the fingers have gone. A swipe back is another one.
    /// </summary>
    private int CountTurns(float notches)
    {
        if (Time.SeenNow - swipedAt > SwipePause)
            (swiped, turnedTo, isWheel) = (0, 0, true);
        isWheel &= notches % 1 == 0;
        (swiped, swipedAt) = (Math.Clamp(swiped + notches, -LeastSwipe, LeastSwipe), Time.SeenNow);
        // Only who has come all the way back turns again: every hand trembles.
        var isTurn = MathF.Abs(swiped) == LeastSwipe && MathF.Sign(swiped) != turnedTo;
        if (isTurn)
            turnedTo = MathF.Sign(swiped);
        if (isWheel)
            return (int)MathF.Abs(notches);
        return isTurn ? 1 : 0;
    }
}
