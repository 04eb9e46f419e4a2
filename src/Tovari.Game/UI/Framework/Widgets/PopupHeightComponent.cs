using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Makes a popup as high as its contents need: once they are there, it closes wide gaps between them, and the frame follows.
/// </summary>
public class PopupHeightComponent : Component
{
    private const float WidestGap = 30;
    private const float Edge = 42;
    private const float EdgeBelowTitle = 64;

    public Widget? Frame { get; set; }

    public SceneObject? Title { get; set; }

    public SceneObject? Contents { get; set; }

    protected override void OnStart()
    {
        var parts = new List<(Transform It, float Top, float Bottom)>();
        AddParts(Contents!.Transform, parts);
        if (parts.Count == 0)
            return;
        parts.Sort(static (a, b) => b.Top.CompareTo(a.Top));
        var (lift, end) = (0f, parts[0].Bottom);
        foreach (var (it, top, bottom) in parts)
        {
            lift += Math.Max(end - top - WidestGap, 0);
            it.LocalPosition += new Vector3(0, lift, 0);
            end = Math.Min(end, bottom);
        }
        var above = Title!.ActiveSelf ? EdgeBelowTitle : Edge;
        var height = parts[0].Top - (end + lift) + above + Edge;
        Contents.Transform.LocalPosition += new Vector3(0, height / 2 - above - parts[0].Top, 0);
        Frame!.Height = height;
    }

    /// <summary>Objects without looks only hold others together; each of those counts for itself, unless a layout places it.</summary>
    private void AddParts(Transform at, List<(Transform It, float Top, float Bottom)> parts)
    {
        foreach (var child in at.Children.Where(static c => c.SceneObject.ActiveSelf))
        {
            if (!child.SceneObject.Components.Any(static c => c is Widget or Layout or Panel { Clips: true }))
                AddParts(child, parts);
            else if (Engine.Contents.Measure(child.SceneObject, Frame!.Transform) is var (min, max))
                parts.Add((child, max.Y, min.Y));
        }
    }
}
