using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Adjusts a popup to the size of its contents: narrows wide gaps between them and resizes the frame.</summary>
public class PopupSizeComponent : Component
{
    // Maximum gap between two parts, and the margins between the contents and the edges of the frame.
    private const float MaxGap = 30;
    private const float Margin = 42;
    private const float TopMarginWithTitle = 64;
    private const float SideMargin = 56;

    /// <summary>Minimum width of the frame. The ribbon of the title needs this space.</summary>
    private const float MinWidth = 560;

    public Widget? Frame { get; set; }

    public SceneObject? Title { get; set; }

    public SceneObject? Contents { get; set; }

    /// <summary>
    /// All parts that have been visible so far, with their positions in the template. Hidden parts keep their space, so that buttons don't move.
    /// </summary>
    private readonly List<Part> parts = [];

    private readonly HashSet<Transform> addedObjects = [];
    private float maxWidth;
    private float width;

    /// <summary>Distance by which the contents have been moved up from their position in the template.</summary>
    private float contentOffset;

    protected override void OnStart()
    {
        maxWidth = Frame!.Width;
        OnUpdate();
    }

    /// <summary>Also arranges parts that appear later, such as a button after the player has taken a prize.</summary>
    protected override void OnUpdate() => Arrange(AddNewParts(Contents!.Transform));

    /// <summary>Arranges the parts again, because a list may have received its rows in this frame.</summary>
    protected override void OnLateUpdate() => Arrange(hasChanged: false);

    /// <summary>
    /// Narrows the gaps between the parts and resizes the frame, but only if there are new parts (<paramref name="hasChanged"/>) or a list has a new
    /// height.
    /// </summary>
    private void Arrange(bool hasChanged)
    {
        foreach (var part in parts)
            hasChanged |= part.UpdateListHeight();
        if (!hasChanged)
            return;
        parts.Sort(static (a, b) => b.Top.CompareTo(a.Top));
        var (totalOffset, lowestBottom) = (0f, parts[0].Bottom);
        foreach (var part in parts)
        {
            totalOffset += Math.Max(lowestBottom - part.Top - MaxGap, 0);
            part.MoveUp(totalOffset);
            lowestBottom = Math.Min(lowestBottom, part.Bottom);
        }
        var topMargin = Title!.ActiveSelf ? TopMarginWithTitle : Margin;
        var height = parts[0].Top - (lowestBottom + totalOffset) + topMargin + Margin;
        var newOffset = height / 2 - topMargin - parts[0].Top;
        Contents!.Transform.LocalPosition += new Vector3(0, newOffset - contentOffset, 0);
        contentOffset = newOffset;
        Frame!.Height = height;
        width = Math.Max(width, Math.Clamp(2 * (GetHalfWidth(Contents) + SideMargin), Math.Min(MinWidth, maxWidth), maxWidth));
        Frame.Width = width;
    }

    /// <summary>Returns the distance from the frame's middle to the farthest side of the object. Unused space inside a label doesn't count.</summary>
    private float GetHalfWidth(SceneObject sceneObject)
    {
        Area? area = sceneObject.GetComponent<Panel>() is { Clips: true } panel ? panel : sceneObject.GetComponent<Widget>();
        var halfWidth = area == null ? 0 : GetHalfWidth(area);
        return area is Panel
            ? halfWidth
            : sceneObject.Transform.Children.Where(static c => c.SceneObject.ActiveSelf).Aggregate(halfWidth, (most, child) => Math.Max(most, GetHalfWidth(child.SceneObject)));
    }

    private float GetHalfWidth(Area area)
    {
        var corners = new Vector3[4];
        area.GetWorldCorners(corners);
        var ends = Array.ConvertAll(corners, corner => Vector3.Transform(corner, Frame!.Transform.WorldToLocal).X);
        var (left, right) = (ends.Min(), ends.Max());
        if (area is not Label label)
            return Math.Max(-left, right);
        var (emptyWidth, fraction) = (right - left - label.NaturalSize.X, (label.Alignment ?? label.Pivot).ToFraction().X);
        return Math.Max(-left - emptyWidth * fraction, right - emptyWidth * (1 - fraction));
    }

    /// <summary>
    /// Adds objects that have become visible. If an object has no widget, layout or clipped panel, adds its children instead. Returns whether there
    /// were any new objects.
    /// </summary>
    private bool AddNewParts(Transform parent)
    {
        var hasNew = false;
        foreach (var child in parent.Children)
        {
            if (!child.SceneObject.ActiveSelf || addedObjects.Contains(child))
                continue;
            if (!child.SceneObject.Components.Any(static c => c is Widget or Layout or Panel { Clips: true }))
                hasNew |= AddNewParts(child);
            else if (Engine.Contents.Measure(child.SceneObject, Frame!.Transform) is var (min, max))
            {
                addedObjects.Add(child);
                parts.Add(new Part(child, max.Y - contentOffset, min.Y - contentOffset));
                parts[^1].UpdateListHeight();
                hasNew = true;
            }
        }
        return hasNew;
    }

    private class Part(Transform transform, float top, float bottom)
    {
        private readonly Area? list = FindList(transform);
        private float currentOffset;
        private float listHeight;

        public float Top => top;

        /// <summary>The lower edge. Changes only with the height of the part's list.</summary>
        public float Bottom => listHeight > 0 ? top - listHeight : bottom;

        /// <summary>Measures the list in this part, if there is one. Returns whether its height has changed.</summary>
        public bool UpdateListHeight()
        {
            var newHeight = list.Exists() ? list.Max.Y - list.Min.Y : 0;
            if (newHeight == listHeight)
                return false;
            listHeight = newHeight;
            return true;
        }

        /// <summary>Returns the part's own area if its height depends on the rows of a list; otherwise null.</summary>
        private static Area? FindList(Transform transform)
            => transform.SceneObject.GetComponent<ListLengthComponent>() != null ? transform.SceneObject.GetComponent<Panel>()
                : transform.SceneObject.GetComponentInChildren<CameraScrollParentComponent>() != null ? transform.SceneObject.GetComponent<Widget>() : null;

        public void MoveUp(float height)
        {
            if (transform.SceneObject.Exists())
                transform.LocalPosition += new Vector3(0, height - currentOffset, 0);
            currentOffset = height;
        }
    }
}
