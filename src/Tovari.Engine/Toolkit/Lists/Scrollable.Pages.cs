namespace Tovari.Engine;

/// <summary>Turns whole pages with the wheel.</summary>
public abstract partial class Scrollable
{
    /// <summary>Smallest swipe that turns a page, in notches of a wheel. Fingers that only rest on a touchpad cause smaller movements.</summary>
    private const float MinSwipeNotches = 0.5f;

    /// <summary>
    /// Seconds without movement after which a swipe is over. More than <see cref="Time.ClampedRealNow"/> can advance in one frame, so that a slow
    /// frame doesn't end a swipe.
    /// </summary>
    private const double SwipePauseSeconds = 0.12;

    /// <summary>
    /// Movement of the current swipe in notches, limited to ±<see cref="MinSwipeNotches"/>. So even a long swipe can be reversed by a short one.
    /// </summary>
    private float swipedNotches;

    /// <summary>Sign of the notches by which the current swipe last turned a page; 0 if it hasn't turned any yet.</summary>
    private int turnDirection;

    private double lastSwipeTime;

    /// <summary>Whether all movements since the last pause were whole notches, as those of a mouse wheel are.</summary>
    private bool isMouseWheel;

    /// <summary>Called instead of scrolling when the wheel is turned: with 1 for the next page and −1 for the previous one.</summary>
    public Action<int>? TurnPage { get; set; }

    private void TurnPages(float notches)
    {
        for (var remainingTurns = CountPageTurns(notches); remainingTurns > 0; remainingTurns--)
            TurnPage?.Invoke(-MathF.Sign(notches));
    }

    /// <summary>
    /// Returns the number of pages to turn: one per notch of a wheel, but only one per swipe on a touchpad. A swipe sends many small
    /// movements, some even after the fingers were lifted. A swipe back counts as another one.
    /// </summary>
    private int CountPageTurns(float notches)
    {
        if (Time.ClampedRealNow - lastSwipeTime > SwipePauseSeconds)
            (swipedNotches, turnDirection, isMouseWheel) = (0, 0, true);
        isMouseWheel &= notches % 1 == 0;
        (swipedNotches, lastSwipeTime) = (Math.Clamp(swipedNotches + notches, -MinSwipeNotches, MinSwipeNotches), Time.ClampedRealNow);
        // To turn back, the sum must move from one limit to the other, so that trembling fingers don't turn pages.
        var isTurn = MathF.Abs(swipedNotches) == MinSwipeNotches && MathF.Sign(swipedNotches) != turnDirection;
        if (isTurn)
            turnDirection = MathF.Sign(swipedNotches);
        if (isMouseWheel)
            return (int)MathF.Abs(notches);
        return isTurn ? 1 : 0;
    }
}
