using Tovari.Engine;

namespace Tovari;

/// <summary>Render layers that code addresses.</summary>
public static class VKLayers
{
    public const string FX = "FX";

    public static int NGUI_LAYER { get; } = RenderLayers.IdOf("UI");

    public static int FX_LAYER { get; } = RenderLayers.IdOf(FX);
}

/// <summary>Sorting layers that code addresses.</summary>
public static class VKSortingLayers
{
    /// <summary>The ground.</summary>
    public static int FIELD { get; } = SortingLayers.IdOf("Field");

    public static int FLOOR { get; } = SortingLayers.IdOf("Floor");

    /// <summary>Buildings with nothing in their way behind them.</summary>
    public static int EARLY_BUILDINGS { get; } = SortingLayers.IdOf("EarlyBuildings");

    /// <summary>What is drawn by its distance: people, and the buildings that they walk around.</summary>
    public static int DEFAULT { get; } = SortingLayers.IdOf("Default");

    /// <summary>Buildings that only have something behind them.</summary>
    public static int LATE_BUILDINGS { get; } = SortingLayers.IdOf("LateBuildings");

    public static int RUBBLE { get; } = SortingLayers.IdOf("Rubble");

    public static int BEHIND_EFFECT { get; } = SortingLayers.IdOf("BehindEffect");

    public static int FLIGHT_UNIT { get; } = SortingLayers.IdOf("FlightUnit");

    /// <summary>Also what the player holds.</summary>
    public static int RIVER_EFFECT { get; } = SortingLayers.IdOf("RiverEffect");

    public static int EFFECT { get; } = SortingLayers.IdOf("Effect");

    public static int UI_ELEMNT { get; } = SortingLayers.IdOf("UIElement");

    /// <summary>Barrels on their towers.</summary>
    public static int GROUND_UNIT { get; } = SortingLayers.IdOf("GroundUnit");
}
