namespace Tovari;

/// <summary>What stands on a field.</summary>
public static partial class NameUtils
{
    public static string GetDisplayName(VKBuildingType type) => type switch
    {
        VKBuildingType.HQ => "自陣",
        VKBuildingType.GoldMine => "商店",
        VKBuildingType.GoldStorage => "金庫",
        VKBuildingType.WheatField => "小麦畑",
        VKBuildingType.WheatStorage => Text("STOREHOUSE"),
        VKBuildingType.Farm => "葡萄畑",
        VKBuildingType.MilkTank => Text("MILK_TANK"),
        VKBuildingType.Castle => "城",
        VKBuildingType.Wall => "城壁",
        VKBuildingType.BuildersHut => "大工小屋",
        VKBuildingType.Barrack => "詰所",
        VKBuildingType.EvolutionLaboratory => Text("EVOLUTION_LAB"),
        VKBuildingType.MagicLaboratory => "魔法工房",
        VKBuildingType.ReinforcementCastle => Text("REINFORCEMENT_CASTLE"),
        VKBuildingType.Fountain => "噴水",
        VKBuildingType.ManaStorage => "マナの泉",
        VKBuildingType.Cannon => "弓兵矢倉",
        VKBuildingType.Mortar => "迫撃砲",
        VKBuildingType.TovariMortar => "投石機",
        VKBuildingType.AirDefenceTower => "魔法の塔",
        VKBuildingType.AirDefenceMissile => "対空ミサイル",
        VKBuildingType.TeslaTrap or VKBuildingType.TeslaTower => "モニュメント",
        VKBuildingType.FireArcherTower => "火攻め矢倉",
        VKBuildingType.Railgun => "レールガン",
        VKBuildingType.Ballista => "バリスタ",
        VKBuildingType.SpearLauncher => "槍投射機",
        VKBuildingType.TrapBomb => "火の罠",
        VKBuildingType.TrapSpring => "落とし穴",
        VKBuildingType.TrapBall => "岩石の罠",
        VKBuildingType.TrapAmbush => "伏兵",
        VKBuildingType.AirDefenseTrap => "フライングボム",
        VKBuildingType.ObstacleType => "障害物",
        VKBuildingType.Decoration => "銅像",
        _ => Unknown("VKBuildingType.GetDisplayName", type),
    };

    /// <summary>One letter for the building.</summary>
    public static string GetBeeline(VKBuildingType type) => type switch
    {
        VKBuildingType.Wall => "壁",
        VKBuildingType.TrapBomb => "罠",
        VKBuildingType.WheatField => "畑",
        VKBuildingType.WheatStorage => "貯",
        _ => GetDisplayName(type)[..1],
    };

    public static string GetElementDisplayName(MapElement element) => element switch
    {
        Decoration decoration => ToStringExt(decoration),
        Obstacle obstacle => ToStringExt(obstacle),
        _ => GetDisplayName(element.BuildingType),
    };

    public static string ToStringExt(BuildingState state) => state switch
    {
        BuildingState.UnderConstruction => "建設",
        BuildingState.Normal or BuildingState.Obstacle => "通常",
        BuildingState.Upgrading => Text("UPGRADE"),
        _ => Unknown("BuildingState.ToStringExt", state),
    };

    public static string ToStringExt(Obstacle obstacle) => ToStringExt(obstacle.ObstacleType);

    public static string ToStringExt(Decoration decoration) => ToStringExt(decoration.DecorationType);

    public static string ToStringExt(ObstacleType type) => type switch
    {
        ObstacleType.SmallTree => "岩",
        ObstacleType.MediumTree1 => "木石",
        ObstacleType.MediumTree2 => "樹",
        ObstacleType.LargeTree => "紅玉原石",
        _ => Unknown("ObstacleType.ToStringExt", type),
    };

    public static string ToStringExt(DecorationType type) => type switch
    {
        DecorationType.StatueTomrel => "トムレルの像",
        DecorationType.StatueTomrelBronze => "トムレル銅の像",
        DecorationType.StatueTomrelSilver => "トムレル銀の像",
        DecorationType.StatueTomrelGold => "トムレル金の像",
        DecorationType.StatueBrasko => "ブラスコの像",
        DecorationType.StatueBraskoBronze => "ブラスコ銅の像",
        DecorationType.StatueBraskoSilver => "ブラスコ銀の像",
        DecorationType.StatueBraskoGold => "ブラスコ金の像",
        DecorationType.StatueSelvine => "セルヴィンの像",
        DecorationType.StatueSelvineBronze => "セルヴィン銅の像",
        DecorationType.StatueSelvineSilver => "セルヴィン銀の像",
        DecorationType.StatueSelvineGold => "セルヴィン金の像",
        DecorationType.StatueKeldrin => "ケルドリンの像",
        DecorationType.StatueKeldrinBronze => "ケルドリンの銅の像",
        DecorationType.StatueKeldrinSilver => "ケルドリンの銀の像",
        DecorationType.StatueKeldrinGold => "ケルドリンの金の像",
        DecorationType.StatueMarvet => "マルヴェットの像",
        DecorationType.StatueMarvetBronze => "マルヴェットの銅の像",
        DecorationType.StatueMarvetSilver => "マルヴェットの銀の像",
        DecorationType.StatueMarvetGold => "マルヴェットの金の像",
        DecorationType.StatueTovari => "トヴァリの像",
        DecorationType.StatuePello => "ペロの像",
        DecorationType.StatuePelloBronze => "ペロの銅の像",
        DecorationType.StatuePelloSilver => "ペロの銀の像",
        DecorationType.StatuePelloGold => "ペロの金の像",
        DecorationType.StatueOdrin => "オドリンの像",
        DecorationType.StatueVastor => "ヴァストルの像",
        _ => Unknown("DecorationType.ToStringExt", type),
    };
}
