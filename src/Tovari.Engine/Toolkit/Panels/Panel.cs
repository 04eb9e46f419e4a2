using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A group of widgets that stands as one in the order of drawing: by sorting layer, sorting order, then depth. Of equal
/// panels the later created one is in front. Widgets and panels that come below it belong to it by themselves; a
/// disabled panel shows none of its widgets.
/// </summary>
public sealed class Panel : Area
{
    private const float StepsPerUnit = 100;

    private int orderVersion;

    public int Depth { get; set => Reorder(ref field, value); }

    /// <summary>The order within the layer: 16 bits with sign.</summary>
    public int SortingOrder { get; set => Reorder(ref field, (short)value); }

    /// <summary>The id of the layer, see <see cref="SortingLayers"/>.</summary>
    public int SortingLayer { get; set => Reorder(ref field, value); }

    [SortingLayer]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(SortingLayer);
        set => SortingLayer = SortingLayers.IdOf(value);
    }

    /// <summary>
    /// Panels of one place that all have this set mix: each widget takes its place by its own depth, not by its panel.
    /// They lie behind panels of the same place without it.
    /// </summary>
    public bool MixesDepths { get; set => Reorder(ref field, value); }

    /// <summary>
    /// For panels that hang over things of the world: in place of the depth, the way along the panel's own z axis decides
    /// among them, so that the nearer one is in front.
    /// </summary>
    public bool NearestInFront { get; set => Reorder(ref field, value); }

    public override float Alpha { get; set; } = 1;

    private protected override int Rank => 1;

    /// <summary>Changes when <see cref="KeyOf"/> gives other places.</summary>
    internal int OrderVersion => NearestInFront ? ~Transform.Version : orderVersion;

    private int PlaceAmongPanels
        => NearestInFront ? (int)(Vector3.Dot(Transform.Position, Transform.Forward) * -StepsPerUnit) : Depth;

    /// <summary>
    /// The place of something with that depth among the panel's widgets, for <see cref="Renderer.KeyInPanel"/> and for
    /// touches.
    /// </summary>
    public DrawKey KeyOf(int widgetDepth)
        => DrawKey.Of(SortingLayer, SortingOrder, PlaceAmongPanels, MixesDepths ? 0 : InstanceId, widgetDepth);

    private void Reorder<T>(ref T field, T value)
    {
        field = value;
        orderVersion++;
    }

    // The part of the panel that can be seen.

    private readonly Clip clip = new();
    private int clipVersion;
    private int clipPlace = -1;
    private int clipOuterVersion;

    /// <summary>Cuts all widgets below at the panel's rectangle, which lies in the clips of the panels above.</summary>
    public bool Clips { get; set => Reclip(ref field, value); }

    /// <summary>Of the rectangle, which has the object in its middle while <see cref="ClipOffset"/> is 0.</summary>
    public Vector2 ClipSize { get; set => Reclip(ref field, value); } = new(200, 200);

    /// <summary>Moves the rectangle; a list moves its panel one way and this the other.</summary>
    public Vector2 ClipOffset { get; set => Reclip(ref field, value); }

    /// <summary>Without clipping a panel is as large as the screen.</summary>
    public override Vector2 Min => Clips ? ClipOffset - ClipSize / 2 : FromRoot(0);

    public override Vector2 Max => Clips ? ClipOffset + ClipSize / 2 : FromRoot(2);

    /// <summary>What cuts the widgets of this panel; null when nothing does.</summary>
    public Clip? Clip
    {
        get
        {
            var outerPanel = Above?.Panel;
            var outer = outerPanel?.Clip;
            if (!Clips)
            {
                // Whoever lies in this panel must learn of changes above it.
                clipVersion = outerPanel?.clipVersion ?? 0;
                return outer;
            }
            var outerVersion = outer == null ? 0 : outerPanel!.clipVersion;
            if (clipPlace == Transform.Version && clipOuterVersion == outerVersion)
                return clip;
            (clipPlace, clipOuterVersion) = (Transform.Version, outerVersion);
            clipVersion++;
            clip.Set(Transform.LocalToWorld, Min, Max, outer);
            return clip;
        }
    }

    /// <summary>Whether a point of the panel's plane lies where its widgets are seen; what isn't seen takes no touch.</summary>
    public bool Shows(Vector3 world) => Clip?.Contains(world) ?? true;

    /// <summary>Without clipping a panel has no size of its own and stays as it is.</summary>
    public override void FitInto(Vector2 min, Vector2 max)
    {
        if (!Clips)
            return;
        var scale = new Vector2(Transform.LocalScale.X, Transform.LocalScale.Y);
        ClipSize = (max - min) / scale;
        Transform.LocalPosition = new Vector3((min + max) / 2 - ClipOffset * scale, Transform.LocalPosition.Z);
    }

    private Vector2 FromRoot(int corner)
    {
        if (Above?.Root is not { } root)
            return Vector2.Zero;
        Span<Vector3> corners = stackalloc Vector3[4];
        root.GetWorldCorners(corners);
        var point = Transform.InverseTransformPoint(corners[corner]);
        return new Vector2(point.X, point.Y);
    }

    private void Reclip<T>(ref T field, T value)
    {
        field = value;
        clipPlace = -1;
    }
}
