/*
 * Gives each kind of element a number built from MapType by shifts, and a comparer for using these
 * numbers as keys in hash collections. The level byte is 0 throughout, so a value can be matched
 * against a base id, as Field does to count builders' huts. Inserting or reordering members of
 * MapType changes the numbers here.
 */
namespace Tovari;

/// <summary>
/// Kinds of map elements. The values have the format of master ids: the variant, the <see cref="MapType"/> and the level, one byte each.
/// </summary>
public enum VKBuildingType
{
    /// <summary>
    /// MapType.Wall is 1, so this is 1 &lt;&lt; 8 = 256, with variant 0.
    /// </summary>
    Wall = (int)MapType.Wall << 8,
    Mortar = (int)MapType.Mortar << 8,
    TrapBall = (int)MapType.TrapBall << 8,
    AirDefenceTower = (int)MapType.AirDefenceTower << 8,
    TrapBomb = (int)MapType.TrapBomb << 8,
    Cannon = (int)MapType.Cannon << 8,
    TrapSpring = (int)MapType.TrapSpring << 8,
    Barrack = (int)MapType.Barrack << 8,
    AirDefenseTrap = (int)MapType.AirDefenseTrap << 8,
    Castle = (int)MapType.Castle << 8,
    HQ = (int)MapType.HQ << 8,
    BuildersHut = (int)MapType.BuildersHut << 8,
    AirDefenceMissile = (int)MapType.AirDefenceMissile << 8,
    EvolutionLaboratory = (int)MapType.EvolutionLaboratory << 8,
    ObstacleType = (int)MapType.Obstacle << 8,
    Decoration = (int)MapType.Decoration << 8,
    MagicLaboratory = (int)MapType.MagicLaboratory << 8,
    ReinforcementCastle = (int)MapType.ReinforcementCastle << 8,
    Fountain = (int)MapType.Fountain << 8,
    Railgun = (int)MapType.Railgun << 8,
    ManaStorage = (int)MapType.ManaStorage << 8,
    TeslaTrap = (int)MapType.TeslaTrap << 8,
    TeslaTower = (int)MapType.TeslaTower << 8,
    TovariMortar = (int)MapType.TovariMortar << 8,
    Ballista = (int)MapType.Ballista << 8,
    FireArcherTower = (int)MapType.FireArcherTower << 8,
    TrapAmbush = (int)MapType.TrapAmbush << 8,
    SpearLauncher = (int)MapType.SpearLauncher << 8,
    /// <summary>
    /// The resource fills the variant byte, which alone separates the three producers: they share
    /// 10 &lt;&lt; 8 = 2560. The parts occupy different bytes, so the sum carries nothing over.
    /// </summary>
    GoldMine = ((int)ResourceType.Gold << 16) + ((int)MapType.ResourceProduction << 8),
    GoldStorage = ((int)ResourceType.Gold << 16) + ((int)MapType.ResourceStorage << 8),
    WheatField = ((int)ResourceType.Wheat << 16) + ((int)MapType.ResourceProduction << 8),
    WheatStorage = ((int)ResourceType.Wheat << 16) + ((int)MapType.ResourceStorage << 8),
    Farm = ((int)ResourceType.Milk << 16) + ((int)MapType.ResourceProduction << 8),
    MilkTank = ((int)ResourceType.Milk << 16) + ((int)MapType.ResourceStorage << 8),
}

public class VKBuildingTypeComparer : IEqualityComparer<VKBuildingType>
{
    /// <summary>
    /// Can be shared by all collections, because the comparer holds no state.
    /// </summary>
    public static readonly VKBuildingTypeComparer Instance = new();

    public bool Equals(VKBuildingType x, VKBuildingType y) => x == y;

    /// <summary>
    /// Distinct kinds get distinct hash codes, and equal ones the same, as Equals requires.
    /// </summary>
    public int GetHashCode(VKBuildingType type) => (int)type;
}
