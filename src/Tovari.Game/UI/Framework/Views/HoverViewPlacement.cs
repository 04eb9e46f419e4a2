using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Keeps the bubbles and buttons over the field about as large on the screen at every zoom, has those step aside that would cover
/// each other, and keeps them out from under the purses.
/// </summary>
public sealed class HoverViewPlacement : Component
{
    /// <summary>Half the width and height of a bubble as its template has it, in units of the world.</summary>
    private const float Radius = 5.5f;

    private const float UsualZoom = 49;
    private const float UsualScale = 0.78f;

    private const int Rounds = 4;

    /// <summary>So many have their full size; more of them shrink, or they would hide the roofs.</summary>
    private const float Crowd = 9;

    /// <summary>From the middle of the screen to the lower edge of the purses, as a part of the way to its upper edge.</summary>
    private const float FreeHeight = 0.83f;

    /// <summary>On the picture, a unit of height rises so far.</summary>
    private const float Rise = 0.7245f;

    /// <summary>From a building's place up to the middle of its ground, less what a bubble covers of the roof.</summary>
    private const float Lowest = 1;

    private readonly List<(GUIHoverView View, Vector2 Place, Vector2 Moved)> shown = [];

    private static List<GUIHoverView> Views => World.Current.State<List<GUIHoverView>>();

    public static void Add(GUIHoverView view) => Views.Add(view);

    public static void Remove(GUIHoverView view) => Views.Remove(view);

    /// <summary>Where the tip of a bubble touches the top of a building's picture.</summary>
    public static float GetHeightOver(Sprite picture) => (picture.Bounds.Center.Y + picture.Bounds.Extents.Y + Radius + Lowest) / Rise;

    protected override void OnLateUpdate()
    {
        if (GameEnvironment.GetFieldCamera() is not { } camera)
            return;
        // From afar they shrink, or they would hide the town.
        var zoom = camera.Size / UsualZoom;
        var scale = UsualScale * (zoom < 1 ? zoom : MathF.Pow(zoom, 0.3f));
        scale *= MathF.Pow(MathF.Min(1, Crowd / Views.Count), 0.4f);
        var (right, up) = (camera.Transform.Right, camera.Transform.Up);
        var middle = Vector3.Dot(camera.Transform.Position, up);
        Collect(right, up, scale, middle + camera.Size * FreeHeight, middle + camera.Size);
        for (var round = 0; round < Rounds; round++)
            PushApart(scale * Radius * 2);
        foreach (var (view, _, moved) in shown)
        {
            var place = view.RootObject!.Transform;
            place.LocalScale = new Vector3(view.Size * scale);
            place.LocalPosition = view.Anchor + up * GetLift(view, scale) + right * moved.X + up * moved.Y;
        }
        shown.Clear();
    }

    /// <summary>The tip of a bubble stays where it points to.</summary>
    private static float GetLift(GUIHoverView view, float scale) => view.HangsBelow ? -Radius * scale : Radius * (scale - 1);

    /// <param name="top">What is higher lies under the purses.</param>
    /// <param name="edge">Whatever stands above leaves the screen, and takes its bubble along.</param>
    private void Collect(Vector3 right, Vector3 up, float scale, float top, float edge)
    {
        var highest = top - Radius * scale;
        var views = Views;
        for (var i = views.Count - 1; i >= 0; i--)
        {
            if (views[i] is not { Target: { } target, RootObject: { } root } view || !root.Exists() || !target.Exists())
                views.RemoveAt(i);
            else if (root.ActiveInHierarchy)
            {
                var place = target.Position + view.Anchor;
                var height = Vector3.Dot(place, up) + GetLift(view, scale);
                var isHidden = height > highest && Vector3.Dot(target.Position, up) < edge;
                shown.Add((view, new Vector2(Vector3.Dot(place, right), height), new Vector2(0, isHidden ? highest - height : 0)));
            }
        }
    }

    /// <summary>Two that overlap both give way by half, on the shorter way.</summary>
    private void PushApart(float size)
    {
        for (var i = 0; i < shown.Count; i++)
        {
            for (var j = i + 1; j < shown.Count; j++)
            {
                var (a, b) = (shown[i], shown[j]);
                var way = b.Place + b.Moved - a.Place - a.Moved;
                var overlap = new Vector2(size) - Vector2.Abs(way);
                if (overlap.X <= 0 || overlap.Y <= 0)
                    continue;
                var push = overlap.X < overlap.Y
                    ? new Vector2(way.X < 0 ? -overlap.X : overlap.X, 0) / 2
                    : new Vector2(0, way.Y < 0 ? -overlap.Y : overlap.Y) / 2;
                (shown[i], shown[j]) = (a with { Moved = a.Moved - push }, b with { Moved = b.Moved + push });
            }
        }
    }
}
