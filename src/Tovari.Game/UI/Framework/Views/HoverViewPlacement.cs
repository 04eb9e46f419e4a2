using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Arranges the views that float over the field, such as bubbles and gauges, so that they don't cover each other and aren't hidden by the resource
/// displays at the top. At close zoom, these views have a constant size on the screen. When the player zooms out, they shrink, but less than the
/// field.
/// </summary>
public sealed class HoverViewPlacement : Component
{
    /// <summary>About half the width and height of a bubble at scale 1, in world units.</summary>
    private const float Radius = 5.5f;

    /// <summary>Half the height of the camera's view, in world units. Up to this value, bubbles have a constant size on the screen.</summary>
    private const float ReferenceZoom = 49;

    /// <summary>Scale of the bubbles at the reference zoom.</summary>
    private const float ReferenceScale = 0.78f;

    private const int PushApartIterations = 4;

    /// <summary>
    /// Number of bubbles up to which they have their full size. If there are more, all shrink, so that they don't hide the buildings.
    /// </summary>
    private const float MaxFullSizeCount = 9;

    /// <summary>Upper limit for bubbles, just below the resource displays: 0 is the middle of the screen and 1 its upper edge.</summary>
    private const float MaxScreenHeight = 0.83f;

    /// <summary>Factor by which heights appear shortened on the screen, because the camera looks down at an angle.</summary>
    private const float ScreenDistancePerHeight = 0.7245f;

    /// <summary>Height added to bubbles above buildings, in world units, so that only their tips overlap the roofs.</summary>
    private const float AdditionalHeight = 1;

    /// <summary>
    /// The visible views, with their positions along the camera's right and up axes, and the offsets that keep them apart and below the resource
    /// displays.
    /// </summary>
    private readonly List<(GUIHoverView View, Vector2 Position, Vector2 Offset)> visibleViews = [];

    private static List<GUIHoverView> Views => World.Current.State<List<GUIHoverView>>();

    public static void Add(GUIHoverView view) => Views.Add(view);

    public static void Remove(GUIHoverView view) => Views.Remove(view);

    /// <summary>Returns the <see cref="GUIHoverView.Height"/> at which the tip of a bubble overlaps the top of a building's picture.</summary>
    public static float GetHeightAbove(Sprite picture) => (picture.Bounds.Center.Y + picture.Bounds.Extents.Y + Radius + AdditionalHeight) / ScreenDistancePerHeight;

    protected override void OnLateUpdate()
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera)
            return;
        // A scale that is proportional to the camera's size keeps the size on the screen constant. When the player zooms out beyond the reference
        // zoom, the scale grows more slowly, so that the bubbles don't hide the town.
        var zoom = camera.Size / ReferenceZoom;
        var scale = ReferenceScale * (zoom < 1 ? zoom : MathF.Pow(zoom, 0.3f));
        scale *= MathF.Pow(MathF.Min(1, MaxFullSizeCount / Views.Count), 0.4f);
        var (right, up) = (camera.Transform.Right, camera.Transform.Up);
        var middle = Vector3.Dot(camera.Transform.Position, up);
        CollectVisibleViews(right, up, scale, middle + camera.Size * MaxScreenHeight, middle + camera.Size);
        for (var round = 0; round < PushApartIterations; round++)
            PushApart(scale * Radius * 2);
        foreach (var (view, _, offset) in visibleViews)
        {
            var rootTransform = view.RootObject!.Transform;
            rootTransform.LocalScale = new Vector3(view.Size * scale);
            rootTransform.LocalPosition = view.Anchor + up * GetTipOffset(view, scale) + right * offset.X + up * offset.Y;
        }
        visibleViews.Clear();
    }

    /// <summary>
    /// Returns the vertical offset that keeps the tip of a bubble, or the upper edge of a view below its anchor, in place when the size changes.
    /// </summary>
    private static float GetTipOffset(GUIHoverView view, float scale) => view.IsBelowAnchor ? -Radius * scale : Radius * (scale - 1);

    /// <param name="top">Height above which the resource displays would hide a bubble.</param>
    /// <param name="edge">Upper edge of the screen. Views of objects above this edge aren't moved down.</param>
    private void CollectVisibleViews(Vector3 right, Vector3 up, float scale, float top, float edge)
    {
        var maxHeight = top - Radius * scale;
        var views = Views;
        for (var i = views.Count - 1; i >= 0; i--)
        {
            if (views[i] is not { Target: { } target, RootObject: { } root } view || !root.Exists() || !target.Exists())
                views.RemoveAt(i);
            else if (root.ActiveInHierarchy)
            {
                var position = target.Position + view.Anchor;
                var height = Vector3.Dot(position, up) + GetTipOffset(view, scale);
                // A bubble below its building would point at the empty ground. Buttons below a new building must stay within reach.
                var canMoveDown = Vector3.Dot(target.Position, up) < (view.IsBelowAnchor ? edge : maxHeight);
                var offset = canMoveDown ? MathF.Min(0, maxHeight - height) : 0;
                visibleViews.Add((view, new Vector2(Vector3.Dot(position, right), height), new Vector2(0, offset)));
            }
        }
    }

    /// <summary>Moves overlapping bubbles apart, each by half the overlap, along the axis on which they overlap less.</summary>
    private void PushApart(float size)
    {
        for (var i = 0; i < visibleViews.Count; i++)
        {
            for (var j = i + 1; j < visibleViews.Count; j++)
            {
                var (a, b) = (visibleViews[i], visibleViews[j]);
                var offset = b.Position + b.Offset - a.Position - a.Offset;
                var overlap = new Vector2(size) - Vector2.Abs(offset);
                if (overlap.X <= 0 || overlap.Y <= 0)
                    continue;
                var push = overlap.X < overlap.Y
                    ? new Vector2(offset.X < 0 ? -overlap.X : overlap.X, 0) / 2
                    : new Vector2(0, offset.Y < 0 ? -overlap.Y : overlap.Y) / 2;
                (visibleViews[i], visibleViews[j]) = (a with { Offset = a.Offset - push }, b with { Offset = b.Offset + push });
            }
        }
    }
}
