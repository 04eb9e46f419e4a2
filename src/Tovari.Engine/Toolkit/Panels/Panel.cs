using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A group of widgets that are drawn together. Each widget belongs to the nearest panel on or above its object. Panels are ordered by sorting layer,
/// sorting order, depth and creation. A disabled panel hides its widgets.
/// </summary>
public sealed class Panel : Area
{
    /// <summary>With <see cref="NearestInFront"/>, the position is converted to an integer depth with this number of steps per unit.</summary>
    private const float DepthStepsPerUnit = 100;

    private int orderVersion;

    /// <summary>Of the panels with the same layer and sorting order, those with a greater depth are in front.</summary>
    public int Depth { get; set => SetAndReorder(ref field, value); }

    /// <summary>The order within the layer, as a signed 16-bit number.</summary>
    public int SortingOrder { get; set => SetAndReorder(ref field, (short)value); }

    /// <summary>The id of the layer, see <see cref="SortingLayers"/>.</summary>
    public int SortingLayer { get; set => SetAndReorder(ref field, value); }

    [SortingLayer]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(SortingLayer);
        set => SortingLayer = SortingLayers.IdOf(value);
    }

    /// <summary>
    /// Whether to sort the widgets of several panels together, by their own depths. Applies to panels with the same layer, order and depth. Of these,
    /// the panels without this setting are drawn in front.
    /// </summary>
    public bool MixesDepths { get; set => SetAndReorder(ref field, value); }

    /// <summary>Whether the position along the panel's z axis replaces <see cref="Depth"/>, so that the nearest panel is in front.</summary>
    public bool NearestInFront { get; set => SetAndReorder(ref field, value); }

    public override float Alpha { get; set; } = 1;

    private protected override int Rank => 1;

    /// <summary>
    /// Widgets cache their position in the drawing order until this version changes. Versions of the transform are made negative, so that they differ
    /// from order versions.
    /// </summary>
    internal int OrderVersion => NearestInFront ? ~Transform.Version : orderVersion;

    private int DepthAmongPanels
        => NearestInFront ? (int)(Vector3.Dot(Transform.Position, Transform.Forward) * -DepthStepsPerUnit) : Depth;

    /// <summary>
    /// Returns the position in the drawing order of a widget with this depth. Also used for <see cref="Renderer.KeyInPanel"/> and touches.
    /// </summary>
    public DrawKey GetKey(int widgetDepth)
        => DrawKey.Create(SortingLayer, SortingOrder, DepthAmongPanels, MixesDepths ? 0 : InstanceId, widgetDepth);

    private void SetAndReorder<T>(ref T field, T value)
    {
        field = value;
        orderVersion++;
    }

    // The visible part of the panel.

    private readonly Clip clip = new();
    private int clipVersion;

    // The versions of the transform and of the outer clip for which the clip was last calculated. -1 forces a new calculation.
    private int clipTransformVersion = -1;
    private int outerClipVersion;

    /// <summary>Whether all widgets in the panel are clipped to its rectangle, in addition to the clips of the panels around it.</summary>
    public bool Clips { get; set => SetAndReclip(ref field, value); }

    /// <summary>Size of the clip rectangle. The object is in its middle while <see cref="ClipOffset"/> is 0.</summary>
    public Vector2 ClipSize { get; set => SetAndReclip(ref field, value); } = new(200, 200);

    /// <summary>
    /// The middle of the clip rectangle, relative to the object. A list moves its panel in one direction and this offset in the other.
    /// </summary>
    public Vector2 ClipOffset { get; set => SetAndReclip(ref field, value); }

    /// <summary>Without clipping a panel is as large as the screen.</summary>
    public override Vector2 Min => Clips ? ClipOffset - ClipSize / 2 : GetRootCorner(0);

    public override Vector2 Max => Clips ? ClipOffset + ClipSize / 2 : GetRootCorner(2);

    /// <summary>The area to which the panel's widgets are clipped; null if they aren't.</summary>
    public Clip? Clip
    {
        get
        {
            var outerPanel = ParentArea?.Panel;
            var outer = outerPanel?.Clip;
            if (!Clips)
            {
                // Copies the version, so that inner panels notice when an outer clip has changed.
                clipVersion = outerPanel?.clipVersion ?? 0;
                return outer;
            }
            var outerVersion = outer == null ? 0 : outerPanel!.clipVersion;
            if (clipTransformVersion == Transform.Version && outerClipVersion == outerVersion)
                return clip;
            (clipTransformVersion, outerClipVersion) = (Transform.Version, outerVersion);
            clipVersion++;
            clip.Set(Transform.LocalToWorld, Min, Max, outer);
            return clip;
        }
    }

    /// <summary>Returns whether widgets are visible at a point of the panel's plane. Clipped parts receive no touches.</summary>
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

    /// <summary>Returns a corner of the UI's root in the panel's coordinates: 0 for the bottom left, 2 for the top right.</summary>
    private Vector2 GetRootCorner(int corner)
    {
        if (ParentArea?.Root is not { } root)
            return Vector2.Zero;
        Span<Vector3> corners = stackalloc Vector3[4];
        root.GetWorldCorners(corners);
        var point = Transform.WorldToLocalPoint(corners[corner]);
        return new Vector2(point.X, point.Y);
    }

    private void SetAndReclip<T>(ref T field, T value)
    {
        field = value;
        clipTransformVersion = -1;
    }
}
