namespace Tovari;

/// <summary>All sorting layers.</summary>
public static class VKSortingLayers
{
    /// <summary>For the ground of the field and the land around it.</summary>
    public static VKSortingLayerCache FIELD { get; } = new("Field");

    public static VKSortingLayerCache FLOOR { get; } = new("Floor");

    /// <summary>For buildings that overlap no object behind them, except buildings with the same texture.</summary>
    public static VKSortingLayerCache EARLY_BUILDINGS { get; } = new("EarlyBuildings");

    /// <summary>For objects sorted by distance: walking units, and buildings that overlap objects both behind and in front of them.</summary>
    public static VKSortingLayerCache DEFAULT { get; } = new("Default");

    /// <summary>For buildings that overlap objects behind them, but none in front of them, except buildings with the same texture.</summary>
    public static VKSortingLayerCache LATE_BUILDINGS { get; } = new("LateBuildings");

    public static VKSortingLayerCache RUBBLE { get; } = new("Rubble");

    public static VKSortingLayerCache BEHIND_EFFECT { get; } = new("BehindEffect");

    /// <summary>For flying units, and for the placeholders that show where units will be deployed.</summary>
    public static VKSortingLayerCache FLIGHT_UNIT { get; } = new("FlightUnit");

    /// <summary>For the building that the player is moving, and for marks such as the arrows around it.</summary>
    public static VKSortingLayerCache RIVER_EFFECT { get; } = new("RiverEffect");

    public static VKSortingLayerCache EFFECT { get; } = new("Effect");

    public static VKSortingLayerCache UI_ELEMNT { get; } = new("UIElement");

    /// <summary>For tower barrels that are drawn above objects in front of the tower.</summary>
    public static VKSortingLayerCache GROUND_UNIT { get; } = new("GroundUnit");
}
