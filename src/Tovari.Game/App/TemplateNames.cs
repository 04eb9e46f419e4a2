using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Registers the classes, render layers and sorting layers that templates refer to by name. <see cref="Register"/> must be called before templates or
/// layers are used.
/// </summary>
public static class TemplateNames
{
    private static readonly string[] RenderLayerNames = ["Default", "UI", "FX", "Loading", "Ground", "Front"];

    public static void Register()
    {
        TemplateTypes.Register(typeof(TemplateNames).Assembly);
        for (var i = 0; i < RenderLayerNames.Length; i++)
            RenderLayers.Define(i, RenderLayerNames[i]);
        // The layers are in their drawing order, from the ground up. The ids don't depend on this order.
        SortingLayers.Define(
            ("Field", 1), ("Floor", 2), ("Rubble", 13), ("BehindEffect", 3), ("EarlyBuildings", 4), ("Default", 0),
            ("LateBuildings", 6), ("GroundUnit", 7), ("RiverEffect", 8), ("FlightUnit", 5), ("Effect", 9), ("UIElement", 10));
    }
}
