using Tovari.Engine;

namespace Tovari;

/// <summary>Render layers that code addresses.</summary>
public static class VKLayers
{
    public static int NGUI_LAYER => RenderLayers.IdOf("UI");

    public static int FX_LAYER => RenderLayers.IdOf("FX");
}

/// <summary>Sorting layers that code addresses.</summary>
public static partial class VKSortingLayers
{
    public static int UI_ELEMNT => SortingLayers.IdOf("UIElement");
}
