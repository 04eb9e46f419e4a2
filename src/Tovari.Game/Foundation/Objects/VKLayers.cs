using Tovari.Engine;

namespace Tovari;

/// <summary>Render layers that code uses.</summary>
public static class VKLayers
{
    public const string FX = "FX";

    public static int NGUI_LAYER { get; } = RenderLayers.IdOf("UI");

    /// <summary>The layer that is drawn in front of windows and their lists.</summary>
    public static int FRONT_LAYER { get; } = RenderLayers.IdOf("Front");

    public static int FX_LAYER { get; } = RenderLayers.IdOf(FX);
}

/// <summary>The name of a sorting layer. Can be converted implicitly to the id of the layer.</summary>
public sealed class VKSortingLayerCache(string name)
{
    private int? id;

    public string String => name;

    public int Id => id ??= SortingLayers.IdOf(name);

    public static explicit operator VKSortingLayerCache(string name) => new(name);

    public static implicit operator int(VKSortingLayerCache layer) => layer.Id;
}
