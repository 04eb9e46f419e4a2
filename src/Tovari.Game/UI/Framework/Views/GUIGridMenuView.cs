using Tovari.Engine;

namespace Tovari;

/// <summary>A menu window whose entries, on the object "Grid", slide out to the left when the player goes back.</summary>
public class GUIGridMenuView : GUIStackableView
{
    private const float Way = 240;
    private const float Seconds = 0.2f;

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        if (isPlayFoward || !RootObject.Exists() || RootObject.FindInChildren("Grid") is not { } grid)
        {
            base.PerformWindowUIEffect(isPlayFoward, finishAction);
            return;
        }
        if (Window.Exists() && Window.BackUIButton is { } back && back.Exists())
            back.IsEnabled = false;
        // Otherwise an entry could still open something while its menu closes.
        ClearAllEvents();
        var move = TweenPosition.Begin(grid, Seconds, grid.Transform.LocalPosition.SetX(-Way));
        var fade = TweenAlpha.Begin(grid, Seconds, 0);
        (move.Ease, move.IgnoreTimeScale, fade.Ease, fade.IgnoreTimeScale) = (Ease.CubicIn, true, Ease.CubicIn, true);
        move.ClearFinished();
        move.Finished += finishAction.Call;
    }
}
