using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Adjusts a popup to the size of its contents: closes wide gaps between them and resizes the frame.</summary>
public class PopupSizeComponent : Component
{
    private const float WidestGap = 30;
    private const float Edge = 42;
    private const float EdgeBelowTitle = 64;
    private const float EdgeBeside = 56;

    /// <summary>Minimum width of the frame. The ribbon of the title needs this space.</summary>
    private const float LeastWidth = 560;

    public Widget? Frame { get; set; }

    public SceneObject? Title { get; set; }

    public SceneObject? Contents { get; set; }

    /// <summary>
    /// All parts that have been visible so far, with their positions in the template. Hidden parts keep their space, so that buttons don't move.
    /// </summary>
    private readonly List<Part> parts = [];

    private readonly HashSet<Transform> seen = [];
    private float widest;
    private float width;
    private float shift;

    protected override void OnStart()
    {
        widest = Frame!.Width;
        OnUpdate();
    }

    /// <summary>Also arranges parts that appear later, such as a button after the player has taken a prize.</summary>
    protected override void OnUpdate() => Arrange(AddNewParts(Contents!.Transform));

    /// <summary>Arranges the parts again, because a list may have received its rows in this frame.</summary>
    protected override void OnLateUpdate() => Arrange(hasNew: false);

    private void Arrange(bool hasNew)
    {
        foreach (var part in parts)
            hasNew |= part.Grow();
        if (!hasNew)
            return;
        parts.Sort(static (a, b) => b.Top.CompareTo(a.Top));
        var (lift, end) = (0f, parts[0].Bottom);
        foreach (var part in parts)
        {
            lift += Math.Max(end - part.Top - WidestGap, 0);
            part.Lift(lift);
            end = Math.Min(end, part.Bottom);
        }
        var above = Title!.ActiveSelf ? EdgeBelowTitle : Edge;
        var height = parts[0].Top - (end + lift) + above + Edge;
        var wanted = height / 2 - above - parts[0].Top;
        Contents!.Transform.LocalPosition += new Vector3(0, wanted - shift, 0);
        shift = wanted;
        Frame!.Height = height;
        width = Math.Max(width, Math.Clamp(2 * (GetReach(Contents) + EdgeBeside), Math.Min(LeastWidth, widest), widest));
        Frame.Width = width;
    }

    /// <summary>Returns the distance from the middle to the outermost visible part. Unused space inside a label doesn't count.</summary>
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

    /// <summary>
    /// Adds objects that have become visible. If an object is only a container, its children are added separately, unless a layout arranges them.
    /// </summary>
    private bool AddNewParts(Transform at)
    {
        var hasNew = false;
        foreach (var child in at.Children)
        {
            if (!child.SceneObject.ActiveSelf || seen.Contains(child))
                continue;
            if (!child.SceneObject.Components.Any(static c => c is Widget or Layout or Panel { Clips: true }))
                hasNew |= AddNewParts(child);
            else if (Engine.Contents.Measure(child.SceneObject, Frame!.Transform) is var (min, max))
            {
                seen.Add(child);
                parts.Add(new Part(child, max.Y - shift, min.Y - shift));
                parts[^1].Grow();
                hasNew = true;
            }
        }
        return hasNew;
    }

    private class Part(Transform it, float top, float bottom)
    {
        private readonly Area? list = FindList(it);
        private float lifted;
        private float rows;

        public float Top => top;
        public float Bottom => rows > 0 ? top - rows : bottom;

        /// <summary>Updates the height of a list to its rows. Returns whether the height has changed.</summary>
        public bool Grow()
        {
            var now = list.Exists() ? list.Max.Y - list.Min.Y : 0;
            if (now == rows)
                return false;
            rows = now;
            return true;
        }

        private static Area? FindList(Transform it)
            => it.SceneObject.GetComponent<ListLengthComponent>() != null ? it.SceneObject.GetComponent<Panel>()
                : it.SceneObject.GetComponentInChildren<CameraScrollParentComponent>() != null ? it.SceneObject.GetComponent<Widget>() : null;

        public void Lift(float height)
        {
            if (it.SceneObject.Exists())
                it.LocalPosition += new Vector3(0, height - lifted, 0);
            lifted = height;
        }
    }
}
