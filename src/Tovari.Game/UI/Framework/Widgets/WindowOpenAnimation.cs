using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the opening animation of a window, in which its parts appear one after another.</summary>
public class WindowOpenAnimation : Component
{
    public const float Seconds = 0.25f;

    /// <summary>Duration of the animation of each part.</summary>
    private const float PartSeconds = 0.14f;

    private const float MinScale = 0.5f;

    /// <summary>Maximum width of animated parts. Wider ones only fade in.</summary>
    private const float MaxPartWidth = 500;

    private readonly List<(Transform Transform, Vector3 Scale)> parts = [];
    private Panel? panel;
    private int frame;
    private float time;

    /// <param name="contents">Parent object of all parts.</param>
    public static void Play(SceneObject contents) => contents.GetOrAddComponent<WindowOpenAnimation>().Begin();

    protected override void OnUpdate()
    {
        // In the first frame, the contents are invisible and have their full size, so that all parts can be arranged.
        if (frame++ == 0)
            return;
        if (frame == 2)
            AddParts(Transform);
        time += Time.ClampedRealDelta;
        panel!.Alpha = Math.Clamp(time / PartSeconds, 0, 1);
        for (var i = 0; i < parts.Count; i++)
        {
            var (transform, scale) = parts[i];
            if (!transform.Exists())
                continue;
            var progress = Math.Clamp((time - (Seconds - PartSeconds) * i / parts.Count) / PartSeconds, 0, 1);
            transform.LocalScale = progress == 0 ? Vector3.Zero : scale * (MinScale + (1 - MinScale) * Ease.BackOut.Apply(progress));
        }
        if (time >= Seconds)
            Enabled = false;
    }

    protected override void OnDisable() => Finish();

    private void Begin()
    {
        Finish();
        panel ??= SceneObject.GetOrAddComponent<Panel>();
        (frame, time, panel.Alpha, Enabled) = (0, 0, 0, true);
    }

    private void Finish()
    {
        foreach (var (transform, scale) in parts.Where(static p => p.Transform.Exists()))
            transform.LocalScale = scale;
        parts.Clear();
        panel?.Alpha = 1;
    }

    /// <summary>
    /// Adds the parts that will be animated. Layouts and objects without a widget are only containers, so their children are added instead.
    /// </summary>
    private void AddParts(Transform parent)
    {
        foreach (var child in parent.Children.Where(static c => c.SceneObject.ActiveSelf))
        {
            if (child.SceneObject.GetComponent<Widget>() is not { } widget || child.SceneObject.GetComponent<Layout>() != null)
                AddParts(child);
            else if (widget.Width <= MaxPartWidth && child.LocalScale != Vector3.Zero && !ContainsList(child.SceneObject))
                parts.Add((child, child.LocalScale));
        }
    }

    /// <summary>
    /// Returns whether the object contains a list with its own camera. Such objects must not be scaled, because the list measures its visible area
    /// while the window opens.
    /// </summary>
    private static bool ContainsList(SceneObject sceneObject) => sceneObject.GetComponentInChildren<CameraScrollParentComponent>() != null;
}
