using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A group of widgets that stands as one in the order of drawing: by sorting layer, sorting order, then depth. Of equal
/// panels the later created one is in front. Widgets and panels that come below it belong to it by themselves; a
/// disabled panel shows none of its widgets.
/// </summary>
public sealed partial class Panel : Area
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
}
