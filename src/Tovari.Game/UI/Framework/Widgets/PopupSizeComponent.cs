using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Makes a popup as large as its contents need: once they are there, it closes wide gaps between them, and the frame follows.
/// </summary>
public class PopupSizeComponent : Component
{
    private const float WidestGap = 30;
    private const float Edge = 42;
    private const float EdgeBelowTitle = 64;
    private const float EdgeBeside = 56;

    /// <summary>The ribbon of the title needs so much.</summary>
    private const float LeastWidth = 560;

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
        Frame.Width = Math.Clamp(2 * (GetReach(Contents) + EdgeBeside), Math.Min(LeastWidth, Frame.Width), Frame.Width);
    }

    /// <summary>From the middle to the outermost thing that can be seen. Room that a text leaves free doesn't count.</summary>
    private float GetReach(SceneObject it)
    {
        Area? area = it.GetComponent<Panel>() is { Clips: true } panel ? panel : it.GetComponent<Widget>();
        var reach = area == null ? 0 : GetReach(area);
        return area is Panel
            ? reach
            : it.Transform.Children.Where(static c => c.SceneObject.ActiveSelf).Aggregate(reach, (most, child) => Math.Max(most, GetReach(child.SceneObject)));
    }

    private float GetReach(Area area)
    {
        var corners = new Vector3[4];
        area.GetWorldCorners(corners);
        var ends = Array.ConvertAll(corners, corner => Vector3.Transform(corner, Frame!.Transform.WorldToLocal).X);
        var (left, right) = (ends.Min(), ends.Max());
        if (area is not Label label)
            return Math.Max(-left, right);
        var (free, part) = (right - left - label.NaturalSize.X, (label.Alignment ?? label.Pivot).ToFraction().X);
        return Math.Max(-left - free * part, right - free * (1 - part));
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
