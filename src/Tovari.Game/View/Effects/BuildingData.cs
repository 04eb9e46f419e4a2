/*
 * Maps a building type to two functions of the level, one for the material of its crash and one
 * for that of a hit, so that the look can change with upgrades. Get finds the entry of a type, and
 * the entry's two methods pass the level of a map element to these functions. The constructor is
 * private, so entries come only from the static table, and they don't change afterwards.
 */
namespace Tovari;

/// <summary>What a building is made of, for dust, splinters and their sound.</summary>
public enum BuildingMaterialType
{
    /// <summary>
    /// No entry of the table gives this value; the crash effect answers it with the template that
    /// has no material suffix.
    /// </summary>
    NORMAL,

    /// <summary>Nothing is seen or heard.</summary>
    NONE,
    /// <summary>
    /// The names STONE and WOOD are appended to the path of the damage effect, so renaming either
    /// one changes which template is loaded.
    /// </summary>
    STONE,
    WOOD,
    STONE_AND_WOOD,
}

/// <summary>The materials of a kind of building when it falls and when it is hit. They change with its level.</summary>
public class BuildingData
{
    private const BuildingMaterialType NONE = BuildingMaterialType.NONE;
    private const BuildingMaterialType STONE = BuildingMaterialType.STONE;
    private const BuildingMaterialType WOOD = BuildingMaterialType.WOOD;
    private const BuildingMaterialType BOTH = BuildingMaterialType.STONE_AND_WOOD;

    /// <summary>
    /// The first function is for the crash, the second for a hit. Conditions are tested from left
    /// to right, so the lowest bound must come first: a WheatField is WOOD at level 0, BOTH from 1
    /// to 7 and STONE from 8. Traps that show nothing still have an entry with NONE, while a type
    /// without an entry makes Get return null.
    /// </summary>
    private static readonly Dictionary<VKBuildingType, BuildingData> dictionary = new()
    {
        [VKBuildingType.HQ] = new(_ => WOOD, _ => WOOD),
        [VKBuildingType.GoldStorage] = new(level => level < 7 ? BOTH : STONE, _ => NONE),
        [VKBuildingType.WheatStorage] = new(level => level < 7 ? BOTH : STONE, _ => NONE),
        [VKBuildingType.MilkTank] = new(level => level < 3 ? BOTH : STONE, _ => NONE),
        [VKBuildingType.GoldMine] = new(_ => BOTH, _ => NONE),
        [VKBuildingType.WheatField] = new(level => level < 1 ? WOOD : level < 8 ? BOTH : STONE, _ => NONE),
        [VKBuildingType.Farm] = new(level => level < 1 ? WOOD : BOTH, _ => NONE),
        [VKBuildingType.Wall] = new(level => level < 1 ? WOOD : STONE, _ => NONE),
        [VKBuildingType.Mortar] = new(_ => STONE, _ => NONE),
        [VKBuildingType.TovariMortar] = new(level => level < 7 ? BOTH : STONE, level => level < 5 ? WOOD : STONE),
        [VKBuildingType.AirDefenceTower] = new(_ => BOTH, _ => NONE),
        [VKBuildingType.Cannon] = new(level => level < 2 ? WOOD : level < 7 ? BOTH : STONE, level => level < 4 ? WOOD : STONE),
        [VKBuildingType.Barrack] = new(_ => STONE, _ => STONE),
        [VKBuildingType.Castle] = new(_ => STONE, _ => STONE),
        [VKBuildingType.BuildersHut] = new(_ => BOTH, _ => STONE),
        [VKBuildingType.AirDefenceMissile] = new(_ => BOTH, level => level < 4 ? WOOD : STONE),
        [VKBuildingType.EvolutionLaboratory] = new(_ => BOTH, _ => STONE),
        [VKBuildingType.TrapBomb] = new(_ => NONE, _ => NONE),
        [VKBuildingType.TrapSpring] = new(_ => NONE, _ => NONE),
        [VKBuildingType.TeslaTrap] = new(_ => NONE, _ => NONE),
        [VKBuildingType.TeslaTower] = new(_ => STONE, _ => NONE),
        [VKBuildingType.AirDefenseTrap] = new(_ => NONE, _ => NONE),
        [VKBuildingType.TrapBall] = new(_ => NONE, _ => NONE),
        [VKBuildingType.MagicLaboratory] = new(_ => BOTH, _ => NONE),
        [VKBuildingType.FireArcherTower] = new(level => level < 7 ? BOTH : STONE, _ => STONE),
        [VKBuildingType.ReinforcementCastle] = new(level => level < 4 ? BOTH : STONE, _ => STONE),
        [VKBuildingType.Fountain] = new(_ => STONE, _ => STONE),
        [VKBuildingType.Railgun] = new(_ => STONE, _ => NONE),
        [VKBuildingType.ManaStorage] = new(_ => BOTH, _ => NONE),
        [VKBuildingType.Ballista] = new(_ => BOTH, _ => STONE),
        [VKBuildingType.SpearLauncher] = new(_ => BOTH, _ => STONE),
    };

    private readonly Func<int, BuildingMaterialType> crash;
    /// <summary>
    /// The table gives only WOOD, STONE or NONE here. The damage effect is registered for WOOD and
    /// STONE alone, so BOTH would show nothing on a hit.
    /// </summary>
    private readonly Func<int, BuildingMaterialType> damage;

    private BuildingData(Func<int, BuildingMaterialType> crash, Func<int, BuildingMaterialType> damage) =>
        (this.crash, this.damage) = (crash, damage);

    /// <summary>Null for what is no building.</summary>
    public static BuildingData? Get(VKBuildingType type) => dictionary.GetValueOrDefault(type);

    /// <summary>
    /// The level is read on each call, so an upgrade counts from the next call on.
    /// </summary>
    public BuildingMaterialType GetCrashMaterialType(MapElement element) => crash(element.Level);

    public BuildingMaterialType GetDamageMaterialType(MapElement element) => damage(element.Level);
}
