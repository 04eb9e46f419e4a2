namespace Tovari;

/// <summary>A kind of map element, with its name and class. Strength, prices and levels are in the master records, pictures in the view.</summary>
/// <param name="Name">Name that players see, or its text key.</param>
/// <param name="Create">Creates an element that has no master record and no position yet.</param>
public sealed record BuildingKind(VKBuildingType Type, string Name, Func<MapElement> Create)
{
    public static readonly IReadOnlyList<BuildingKind> All =
    [
        new(VKBuildingType.HQ, "自陣", static () => new HQ()),
        new(VKBuildingType.Castle, "城", static () => new Castle()),
        new(VKBuildingType.Wall, "城壁", static () => new Wall()) { Letter = "壁" },

        new(VKBuildingType.GoldMine, "商店", static () => new ResourceProduceBuilding()) { StatisticsName = "GoldFactory" },
        new(VKBuildingType.WheatField, "小麦畑", static () => new ResourceProduceBuilding()) { Letter = "畑" },
        new(VKBuildingType.Farm, "葡萄畑", static () => new ResourceProduceBuilding()) { StatisticsName = "Vineyard" },
        new(VKBuildingType.GoldStorage, "金庫", static () => new ResourceStoreBuilding()),
        new(VKBuildingType.WheatStorage, "STOREHOUSE", static () => new ResourceStoreBuilding()) { Letter = "貯" },
        new(VKBuildingType.MilkTank, "MILK_TANK", static () => new ResourceStoreBuilding()) { StatisticsName = "VineStorage" },
        new(VKBuildingType.ManaStorage, "マナの泉", static () => new ManaStorage()),

        new(VKBuildingType.BuildersHut, "大工小屋", static () => new BuilderHut()),
        new(VKBuildingType.Barrack, "詰所", static () => new Barrack()),
        new(VKBuildingType.EvolutionLaboratory, "EVOLUTION_LAB", static () => new EvolutionLaboratory()) { StatisticsName = "TraningField" },
        new(VKBuildingType.MagicLaboratory, "魔法工房", static () => new MagicLaboratory()),
        new(VKBuildingType.ReinforcementCastle, "REINFORCEMENT_CASTLE", static () => new ReinforcementCastle()) { StatisticsName = "ReinforcementBarrack" },

        new(VKBuildingType.Cannon, "弓兵矢倉", static () => new Cannon()) { StatisticsName = "ArcherTower" },
        new(VKBuildingType.FireArcherTower, "火攻め矢倉", static () => new FireArcherTower()),
        new(VKBuildingType.Ballista, "バリスタ", static () => new Ballista()),
        new(VKBuildingType.SpearLauncher, "槍投射機", static () => new SpearLauncher()),
        new(VKBuildingType.TovariMortar, "投石機", static () => new TovariMortar()) { StatisticsName = "Catapult" },
        new(VKBuildingType.Mortar, "迫撃砲", static () => new Mortar()),
        new(VKBuildingType.Railgun, "レールガン", static () => new Railgun()),
        new(VKBuildingType.Fountain, "噴水", static () => new Fountain()),
        new(VKBuildingType.AirDefenceTower, "魔法の塔", static () => new AirDefenceTower()),
        new(VKBuildingType.AirDefenceMissile, "対空ミサイル", static () => new AirDefenceMissile()),
        new(VKBuildingType.TeslaTower, "モニュメント", static () => new TeslaTower()),

        new(VKBuildingType.TeslaTrap, "モニュメント", static () => new TeslaTrap()),
        new(VKBuildingType.TrapBomb, "火の罠", static () => new TrapBomb()) { Letter = "罠", StatisticsName = "FireTrap" },
        new(VKBuildingType.TrapSpring, "落とし穴", static () => new TrapSpring()) { StatisticsName = "HoleTrap" },
        new(VKBuildingType.TrapBall, "岩石の罠", static () => new TrapBall()) { StatisticsName = "StoneTrap" },
        new(VKBuildingType.TrapAmbush, "伏兵", static () => new TrapAmbush()) { StatisticsName = "AmbushTrap" },
        new(VKBuildingType.AirDefenseTrap, "フライングボム", static () => new AirDefenseTrap()),

        new(VKBuildingType.ObstacleType, "障害物", static () => new Obstacle()),
        new(VKBuildingType.Decoration, "銅像", static () => new Decoration()),
    ];

    private static readonly Dictionary<VKBuildingType, BuildingKind> ByType = All.ToDictionary(static kind => kind.Type);

    /// <summary>The first kind of each map type. Others of the same type have the same class.</summary>
    private static readonly Dictionary<MapType, BuildingKind> ByMapType
        = All.DistinctBy(static kind => MapElementExtensions.ToMapType(kind.Type)).ToDictionary(static kind => MapElementExtensions.ToMapType(kind.Type));

    /// <summary>Abbreviation with one letter; null to use the first letter of the name.</summary>
    public string? Letter { get; init; }

    /// <summary>Name in the statistics. By default, the name of the type.</summary>
    public string StatisticsName { get; init; } = Type.ToString();

    public static BuildingKind? Find(VKBuildingType type) => ByType.GetValueOrDefault(type);

    public static BuildingKind? Find(MapType type) => ByMapType.GetValueOrDefault(type);
}
