namespace Tovari;

/// <summary>The names under which statistics count things.</summary>
public static class StatisticsNames
{
    public static string GetAppsFlyerName(VKBuildingType type) => type switch
    {
        VKBuildingType.GoldMine => "GoldFactory",
        VKBuildingType.Farm => "Vineyard",
        VKBuildingType.TovariMortar => "Catapult",
        VKBuildingType.Cannon => "ArcherTower",
        VKBuildingType.TrapBomb => "FireTrap",
        VKBuildingType.TrapSpring => "HoleTrap",
        VKBuildingType.TrapBall => "StoneTrap",
        VKBuildingType.TrapAmbush => "AmbushTrap",
        VKBuildingType.MilkTank => "VineStorage",
        VKBuildingType.EvolutionLaboratory => "TraningField",
        VKBuildingType.ReinforcementCastle => "ReinforcementBarrack",
        _ => type.ToString(),
    };

    public static string GetAppsFlyerName(MapElement mapElement)
        => mapElement is Obstacle obstacle ? ToAppsFlyerExt(obstacle) : GetAppsFlyerName(mapElement.BuildingType);

    public static string GetAppsFlyerName(ResourceType type) => type == ResourceType.Milk ? "Vine" : type.ToString();

    public static string ToAppsFlyerExt(Obstacle obs) => obs.ObstacleType switch
    {
        ObstacleType.SmallTree => "SmallObstacle",
        ObstacleType.MediumTree1 => "MediumObstacle",
        ObstacleType.MediumTree2 => "LargeObstacle",
        ObstacleType.LargeTree => "GemsObstacle",
        _ => obs.ObstacleType.ToString(),
    };
}
