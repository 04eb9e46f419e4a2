namespace Tovari;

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
