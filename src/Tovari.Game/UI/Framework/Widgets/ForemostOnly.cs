using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Hides its widget and everything below it in the object tree, such as the title and close button of a window, while a popup is in front of the
/// window. This shows the player which of the two is active.
/// </summary>
public class ForemostOnly : Component
{
    private const float FadeSeconds = 0.15f;

    protected override void OnUpdate()
    {
        // A closing window doesn't change. If several windows close together, their titles would otherwise reappear for a moment.
        if (SceneObject.GetComponentInParent<VKUIWindowComponent>()?.View is not GUIWindowedView { IsDestroying: false } window)
            return;
        var widget = SceneObject.GetComponent<Widget>()!;
        var (targetAlpha, step) = (window.IsCovered ? 0 : 1, Time.ClampedRealDelta / FadeSeconds);
        widget.Alpha += Math.Clamp(targetAlpha - widget.Alpha, -step, step);
    }
}
