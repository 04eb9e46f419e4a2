using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A menu window. If its template has an object named "Grid", the menu entries in this object slide in from the right when the window opens, and out
/// to the left when it closes.
/// </summary>
public class GUIGridMenuView : GUIStackableView
{
    private const float SlideDistance = 240;
    private const float OpenSeconds = 0.35f;
    private const float CloseSeconds = 0.2f;

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        if (!RootObject.Exists() || RootObject.FindInChildren("Grid") is not { } grid)
        {
            base.PerformWindowUIEffect(isPlayFoward, finishAction);
            return;
        }
        if (isPlayFoward)
        {
            Slide(0, SlideDistance, 0, Ease.Linear);
            Slide(OpenSeconds, 0, 1, Ease.CubicOut);
            grid.GetOrAddComponent<StationaryColliders>();
        }
        else
        {
            if (Window.Exists() && Window.BackUIButton is { } back && back.Exists())
                back.IsEnabled = false;
            // Otherwise the player could still click an entry while the menu closes.
            ClearAllEvents();
            Slide(CloseSeconds, -SlideDistance, 0, Ease.CubicIn);
        }

        void Slide(float seconds, float x, float alpha, Ease ease)
        {
            var move = TweenPosition.Begin(grid, seconds, grid.Transform.LocalPosition.SetX(x));
            var fade = TweenAlpha.Begin(grid, seconds, alpha);
            (move.Ease, move.IgnoreTimeScale, fade.Ease, fade.IgnoreTimeScale) = (ease, true, ease, true);
            move.ClearFinishedHandlers();
            move.Finished += finishAction.Call;
        }
    }

    /// <summary>
    /// Keeps the colliders of the entries at their final positions while the entries slide in. Otherwise, a quick click would miss an entry or hit
    /// the one next to it.
    /// </summary>
    private sealed class StationaryColliders : Component
    {
        protected override void OnLateUpdate()
        {
            foreach (var collider in SceneObject.GetComponentsInChildren<BoxCollider>())
                collider.Center = collider.Center with { X = -Transform.LocalPosition.X };
        }
    }
}
