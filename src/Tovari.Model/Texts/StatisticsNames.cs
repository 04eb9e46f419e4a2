/*
 * Takes the statistics name from the kind of a building or resource and falls back to the enum
 * identifier, without logging a warning.
 */
namespace Tovari;

/// <summary>Returns the names of buildings, obstacles and resources in the usage statistics.</summary>
public static class StatisticsNames
{
    public static string GetAppsFlyerName(VKBuildingType type) => BuildingKind.Find(type)?.StatisticsName ?? type.ToString();

    /// <summary>
    /// Obstacles are tested first, so they are named by obstacle type, not building type.
    /// </summary>
    public static string GetAppsFlyerName(MapElement mapElement)
        => mapElement is Obstacle obstacle ? ToAppsFlyerExt(obstacle) : GetAppsFlyerName(mapElement.BuildingType);

    public static string GetAppsFlyerName(ResourceType type) => ResourceKind.Find(type)?.StatisticsName ?? type.ToString();

    /// <summary>
    /// The names don't follow the identifiers: MediumTree2 becomes "LargeObstacle".
    /// </summary>
    public static string ToAppsFlyerExt(Obstacle obs) => obs.ObstacleType switch
    {
        ObstacleType.SmallTree => "SmallObstacle",
        ObstacleType.MediumTree1 => "MediumObstacle",
        ObstacleType.MediumTree2 => "LargeObstacle",
        ObstacleType.LargeTree => "GemsObstacle",
        _ => obs.ObstacleType.ToString(),
    };
}
