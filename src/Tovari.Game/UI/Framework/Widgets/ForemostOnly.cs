using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Fades what lies below its widget, such as a window's title and close button, while a popup lies before that window: so the player sees at
/// a glance which one is meant.
/// </summary>
public class ForemostOnly : Component
{
    private const float Seconds = 0.15f;

    protected override void OnUpdate()
    {
        // Where several close at once, nothing comes back for a blink.
        if (SceneObject.GetComponentInParent<VKUIWindowComponent>()?.View is not GUIWindowedView { IsDestroying: false } window)
            return;
        var signs = SceneObject.GetComponent<Widget>()!;
        var (goal, step) = (window.IsCovered ? 0 : 1, Time.SeenDelta / Seconds);
        signs.Alpha += Math.Clamp(goal - signs.Alpha, -step, step);
    }
}
