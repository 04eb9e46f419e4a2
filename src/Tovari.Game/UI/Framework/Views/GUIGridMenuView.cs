using Tovari.Engine;

namespace Tovari;

/// <summary>A menu window whose entries, on the object "Grid", slide in from the right and out to the left.</summary>
public class GUIGridMenuView : GUIStackableView
{
    private const float Way = 240;

    private SceneObject? menuGrid;

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        if (!menuGrid.Exists())
            menuGrid = RootObject.Exists() ? RootObject.FindInChildren("Grid") : null;
        if (!menuGrid.Exists())
        {
            LogService.LogWarning("アニメーションさせるGridが見つからなかった: " + Name);
            OnFinishedAnimation(isPlayFoward);
            finishAction.Call();
            return;
        }
        if (!isPlayFoward && Window.Exists() && Window.BackUIButton is { } back && back.Exists())
            back.IsEnabled = false;

        var place = menuGrid.Transform;
        place.LocalPosition = place.LocalPosition.SetX(isPlayFoward ? Way : 0);
        if (menuGrid.GetComponent<Area>() is { } area)
            area.Alpha = isPlayFoward ? 0 : 1;
        var (seconds, ease) = isPlayFoward ? (0.35f, Ease.CubicOut) : (0.2f, Ease.CubicIn);
        var move = TweenPosition.Begin(menuGrid, seconds, place.LocalPosition.SetX(isPlayFoward ? 0 : -Way));
        var fade = TweenAlpha.Begin(menuGrid, seconds, isPlayFoward ? 1 : 0);
        (move.Ease, move.IgnoreTimeScale, fade.Ease, fade.IgnoreTimeScale) = (ease, true, ease, true);
        move.ClearFinished();
        move.Finished += () =>
        {
            OnFinishedAnimation(isPlayFoward);
            finishAction.Call();
        };
    }
}
