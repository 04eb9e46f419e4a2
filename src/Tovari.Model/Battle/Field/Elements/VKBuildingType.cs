namespace Tovari;

/// <summary>The kinds of building: variant × 65536 + <see cref="MapType"/> × 256, which is the master id of level 0.</summary>
public enum VKBuildingType
{
    Wall = 256,
    Mortar = 512,
    TrapBall = 768,
    AirDefenceTower = 1024,
    TrapBomb = 1280,
    Cannon = 1536,
    TrapSpring = 1792,
    Barrack = 2048,
    AirDefenseTrap = 2304,
    Castle = 2816,
    HQ = 3328,
    BuildersHut = 3584,
    AirDefenceMissile = 3840,
    EvolutionLaboratory = 4096,
    ObstacleType = 4352,
    Decoration = 4608,
    MagicLaboratory = 4864,
    ReinforcementCastle = 5120,
    Fountain = 5376,
    Railgun = 5632,
    ManaStorage = 5888,
    TeslaTrap = 6144,
    TeslaTower = 6400,
    TovariMortar = 6656,
    Ballista = 6912,
    FireArcherTower = 7168,
    TrapAmbush = 7424,
    SpearLauncher = 7680,
    GoldMine = 68096,
    GoldStorage = 68608,
    WheatField = 133632,
    WheatStorage = 134144,
    Farm = 657920,
    MilkTank = 658432,
}

public class VKBuildingTypeComparer : IEqualityComparer<VKBuildingType>
{
    public static readonly VKBuildingTypeComparer Instance = new();

    public bool Equals(VKBuildingType x, VKBuildingType y) => x == y;

    public int GetHashCode(VKBuildingType type) => (int)type;
}
