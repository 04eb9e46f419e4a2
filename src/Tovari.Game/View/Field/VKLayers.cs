using Tovari.Engine;

namespace Tovari;

/// <summary>Render layers that code addresses.</summary>
public static class VKLayers
{
    public const string FX = "FX";

    public static int NGUI_LAYER { get; } = RenderLayers.IdOf("UI");

    /// <summary>What lies in front of windows and their lists.</summary>
    public static int FRONT_LAYER { get; } = RenderLayers.IdOf("Front");

    public static int FX_LAYER { get; } = RenderLayers.IdOf(FX);
}

/// <summary>A sorting layer by its name; renderers take it as its id.</summary>
public sealed class VKSortingLayerCache(string name)
{
    private int? id;

    public string String => name;

    public int Id => id ??= SortingLayers.IdOf(name);

    public static explicit operator VKSortingLayerCache(string name) => new(name);

    public static implicit operator int(VKSortingLayerCache layer) => layer.Id;
}

/// <summary>Sorting layers that code addresses.</summary>
public static class VKSortingLayers
{
    /// <summary>The ground.</summary>
    public static VKSortingLayerCache FIELD { get; } = new("Field");

    public static VKSortingLayerCache FLOOR { get; } = new("Floor");

    /// <summary>Buildings with nothing in their way behind them.</summary>
    public static VKSortingLayerCache EARLY_BUILDINGS { get; } = new("EarlyBuildings");

    /// <summary>What is drawn by its distance: people, and the buildings that they walk around.</summary>
    public static VKSortingLayerCache DEFAULT { get; } = new("Default");

    /// <summary>Buildings that only have something behind them.</summary>
    public static VKSortingLayerCache LATE_BUILDINGS { get; } = new("LateBuildings");

    public static VKSortingLayerCache RUBBLE { get; } = new("Rubble");

    public static VKSortingLayerCache BEHIND_EFFECT { get; } = new("BehindEffect");

    public static VKSortingLayerCache FLIGHT_UNIT { get; } = new("FlightUnit");

    /// <summary>Also what the player holds.</summary>
    public static VKSortingLayerCache RIVER_EFFECT { get; } = new("RiverEffect");

    public static VKSortingLayerCache EFFECT { get; } = new("Effect");

    public static VKSortingLayerCache UI_ELEMNT { get; } = new("UIElement");

    /// <summary>Barrels on their towers.</summary>
    public static VKSortingLayerCache GROUND_UNIT { get; } = new("GroundUnit");
}
