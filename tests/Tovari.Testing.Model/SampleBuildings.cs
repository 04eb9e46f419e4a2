/*
 * Fills the static master tables with generated building rows, so that a test can have a base
 * without the game's data files. CreatePlayer first calls Load, which clears the tables and adds
 * the rows, and then creates a field and initializes it for the new player. Add serializes each
 * row into its own FlatBuffer through SampleTable.Create, and CreateSpecialization writes the part
 * that depends on the kind of building. The row's id carries the level in its lowest byte, and for
 * resources and obstacles the type from bit 16 on. Since the tables are static, a call of Load
 * changes them for all tests in the process.
 */
using Google.FlatBuffers;

namespace Tovari;

/// <summary>
/// Sample masters for buildings. The buildings of a new player's base have two levels. Only for tests of the collections "Masters" and
/// "Shared state".
/// </summary>
public static class SampleBuildings
{
    public const int PRICE = 100;
    public static readonly TimeSpan BuildTime = TimeSpan.FromMinutes(10);

    /// <summary>
    /// Load adds two levels of each of these types, and the castle's master lists the same types
    /// with their counts. A type added here therefore appears in both places.
    /// </summary>
    private static readonly VKBuildingType[] baseBuildingTypes =
    [
        VKBuildingType.Wall, VKBuildingType.Cannon, VKBuildingType.Mortar, VKBuildingType.BuildersHut, VKBuildingType.EvolutionLaboratory,
        VKBuildingType.HQ, VKBuildingType.Barrack, VKBuildingType.TrapBall, VKBuildingType.TeslaTrap, VKBuildingType.TeslaTower,
        VKBuildingType.GoldMine, VKBuildingType.WheatField, VKBuildingType.GoldStorage, VKBuildingType.WheatStorage, VKBuildingType.MilkTank,
        VKBuildingType.ReinforcementCastle,
    ];

    /// <summary>Weapons and traps. The weapons have 50 damage, an attack interval of 20 frames and a range of 14 cells in their masters.</summary>
    private static readonly VKBuildingType[] weaponTypes =
    [
        VKBuildingType.Ballista, VKBuildingType.FireArcherTower, VKBuildingType.TovariMortar, VKBuildingType.AirDefenceMissile,
        VKBuildingType.AirDefenceTower, VKBuildingType.Railgun, VKBuildingType.SpearLauncher, VKBuildingType.Fountain, VKBuildingType.TrapBomb,
        VKBuildingType.TrapSpring, VKBuildingType.AirDefenseTrap, VKBuildingType.TrapAmbush,
    ];

    public static void Load()
    {
        // Clearing first makes Load repeatable, and removes rows that an earlier test has added.
        // The campaign chapters stay empty.
        Master<MapElementMaster>.ForceClearAll();
        Master<CampaignChapter>.ForceClearAll();
        foreach (var type in baseBuildingTypes)
        {
            Add((int)type, type);
            // The enum value is the id of level 0, and adding 1 changes only the level in the
            // lowest byte. Weapons and traps below get level 0 alone.
            Add((int)type + 1, type);
        }
        foreach (var type in weaponTypes)
            Add((int)type, type);
        for (var level = 0; level < 2; level++)
            Add((int)VKBuildingType.Castle + level, VKBuildingType.Castle);
        // The first obstacle type is skipped, and the next four get a row each. The shift is done
        // before the bitwise or: a type with the value 2 adds 0x20000 to the id, and id >> 16 in
        // CreateSpecialization gives the 2 back.
        foreach (var type in Enum.GetValues<ObstacleType>().Skip(1).Take(4))
            Add((int)VKBuildingType.ObstacleType | (int)type << 16, VKBuildingType.ObstacleType);
    }

    /// <summary>Loads the sample masters, and creates a new player with an initialized base.</summary>
    public static Player CreatePlayer()
    {
        // The masters must be in place before the field is created and initialized from them.
        Load();
        var player = new Player { Id = 7, Field = Field.CreateInitialField(7), Resources = new UserResources(7) };
        player.Field.InitializeCommonContext(player, false, MapElementMasterType.Normal);
        return player;
    }

    private static void Add(int id, VKBuildingType type)
    {
        Master<MapElementMaster>.Add(id, SampleTable.Create(builder =>
        {
            // This must be finished before the master itself is begun, because a FlatBufferBuilder
            // can't write one table while it is writing another.
            var (kind, specialization) = CreateSpecialization(builder, id, type);
            return MapElementMaster.CreateMapElementMaster(
                builder, id: id, level: id & 0xFF, buildingType: (int)type, price: PRICE, buildDurationSpan: BuildTime.Ticks,
                specializationType: kind, specialization: specialization);
        }));
    }

    /// <summary>Creates the data that only this kind of building has, and returns its type and its offset in the buffer.</summary>
    /// <param name="id">The level is in the lowest 8 bits. The type of resource or obstacle begins at bit 16.</param>
    private static (MapElementSpecialization, int) CreateSpecialization(FlatBufferBuilder builder, int id, VKBuildingType type)
    {
        // Only the cases for resource production and storage use this value. For the other kinds,
        // the upper bits don't name a resource.
        var resource = (ResourceType)(id >> 16);
        switch (MapElementExtensions.ToMapType(type))
        {
            case MapType.Castle:
                // The vectors must be written before the castle's table. Ids and counts belong
                // together by index, so both are made from the same list in the same order.
                var ids = CastleMaster.CreateBuildingStatusIdsVector(builder, [.. baseBuildingTypes.Select(kind => (int)kind)]);
                // A castle allows 50 walls. Of each other type it allows one building at level 0
                // and two at level 1.
                var counts = CastleMaster.CreateBuildingStatusCountsVector(
                    builder, [.. baseBuildingTypes.Select(kind => kind == VKBuildingType.Wall ? 50 : 1 + (id & 0xFF))]);
                return (MapElementSpecialization.CastleMaster,
                    CastleMaster.CreateCastleMaster(builder, buildingStatusIds: ids, buildingStatusCounts: counts).Value);
            case MapType.Obstacle:
                return (MapElementSpecialization.ObstacleMaster,
                    ObstacleMaster.CreateObstacleMaster(builder, obstacleType: (ObstacleType)(id >> 16), minReward: 1, maxReward: 3).Value);
            case MapType.ResourceProduction:
                return (MapElementSpecialization.ResourceProduceBuildingMaster,
                    ResourceProduceBuildingMaster.CreateResourceProduceBuildingMaster(builder, resourceType: resource).Value);
            case MapType.ResourceStorage:
                return (MapElementSpecialization.ResourceStoreBuildingMaster,
                    ResourceStoreBuildingMaster.CreateResourceStoreBuildingMaster(builder, resourceType: resource, maxCapacity: 5000).Value);
            case MapType.ReinforcementCastle:
                return (MapElementSpecialization.ReinforcementCastleMaster,
                    ReinforcementCastleMaster.CreateReinforcementCastleMaster(builder, unitCapacity: 100, squadNumber: 5, damage: 10).Value);
            // These buildings keep the default values of the table, so unlike the weapons in the
            // next case they get no damage or fire time here.
            case MapType.Cannon or MapType.Mortar or MapType.TeslaTower:
                return (MapElementSpecialization.DefenceBuildingMaster, DefenceBuildingMaster.CreateDefenceBuildingMaster(builder).Value);
            case MapType.FireArcherTower or MapType.TovariMortar or MapType.AirDefenceMissile or MapType.AirDefenceTower or MapType.Railgun:
                return (MapElementSpecialization.DefenceBuildingMaster, CreateWeaponMaster(builder).Value);
            case MapType.Ballista:
                // The argument is evaluated first, so the inner weapon table is complete before
                // the ballista's table begins. The cases below nest their tables in the same way.
                return (MapElementSpecialization.BallistaMaster, BallistaMaster.CreateBallistaMaster(builder, CreateWeaponMaster(builder), 10).Value);
            case MapType.SpearLauncher:
                return (MapElementSpecialization.SpearLauncherMaster,
                    SpearLauncherMaster.CreateSpearLauncherMaster(builder, CreateWeaponMaster(builder), damageRange: 1, poisonDamage: 5).Value);
            case MapType.Fountain:
                return (MapElementSpecialization.FountainMaster,
                    FountainMaster.CreateFountainMaster(builder, CreateWeaponMaster(builder), attackDuration: 8).Value);
            case MapType.TrapBomb or MapType.AirDefenseTrap:
                return (MapElementSpecialization.DamagingRangeTrapMaster,
                    DamagingRangeTrapMaster.CreateDamagingRangeTrapMaster(builder, RangeTrapMaster.CreateRangeTrapMaster(builder)).Value);
            case MapType.TrapAmbush:
                return (MapElementSpecialization.TrapAmbushMaster,
                    TrapAmbushMaster.CreateTrapAmbushMaster(builder, RangeTrapMaster.CreateRangeTrapMaster(builder), unitCapacity: 30).Value);
            case MapType.TrapSpring:
                return (MapElementSpecialization.TrapSpringMaster,
                    TrapSpringMaster.CreateTrapSpringMaster(builder, RangeTrapMaster.CreateRangeTrapMaster(builder)).Value);
            case MapType.Barrack:
                return (MapElementSpecialization.ArmyBuildingMaster, ArmyBuildingMaster.CreateArmyBuildingMaster(builder, unitCapacity: 30).Value);
            case MapType.TeslaTrap:
                return (MapElementSpecialization.RangeTrapMaster, RangeTrapMaster.CreateRangeTrapMaster(builder).Value);
            case MapType.TrapBall:
                return (MapElementSpecialization.TrapBallMaster, TrapBallMaster.CreateTrapBallMaster(builder).Value);
            // Kinds without data of their own. FlatBuffers doesn't write an offset of 0, so the
            // master has no specialization table.
            default:
                return (MapElementSpecialization.NONE, 0);
        }
    }

    /// <summary>
    /// Writes a new table at each call, because an offset is only valid in the builder that
    /// returned it.
    /// </summary>
    private static Offset<DefenceBuildingMaster> CreateWeaponMaster(FlatBufferBuilder builder) =>
        DefenceBuildingMaster.CreateDefenceBuildingMaster(builder, attackDamage: 50, fireTime: 20, attackFrame: 5);
}
