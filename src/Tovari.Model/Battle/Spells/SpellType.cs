namespace Tovari;

public enum SpellLogicType : byte
{
    Heal,
    Rage,
    Flare,
    AttackReinforcementCastle,
    Freeze,
    Jump,
}

/// <summary>One stage of a spell. Each spell has a block of 100 ids, in which the ids of its stages are consecutive.</summary>
[WireType]
public class SpellType(SpellLogicType type)
{
    public const int MAX_EVOLUTION_LEVEL = 4;

    private const int IDS_PER_SPELL = 100;

    private SpellLogicType type = type;

    public int Id { get; set; }

    public int Level { get; set; }

    /// <summary>Radius of the area, in cells.</summary>
    public int Area { get; set; }

    /// <summary>Minimum level of a laboratory that can make the spell.</summary>
    public int CreatableLaboratoryLevel { get; set; }

    /// <summary>Interval at which the spell takes effect, in frames.</summary>
    public int ProcessTimeSpan { get; set; }

    /// <summary>Number of times that the spell takes effect.</summary>
    public int ProcessCount { get; set; }

    /// <summary>For Heal, the hit points that each update restores. For Rage, the increase of the attack in percent.</summary>
    public int Value { get; set; }

    /// <summary>For Rage, the increase of the speed in percent.</summary>
    public int SubValue { get; set; }

    /// <summary>Price of making the spell, in wheat.</summary>
    public int CreateCost { get; set; }

    public TimeSpan CreateTime { get; set; }

    public TimeSpan EvolutionTime { get; set; }

    /// <summary>Whether the spell is cast on a building.</summary>
    public bool IsMapElementSpell { get; set; }

    /// <summary>Price of the next stage, in wine (Milk).</summary>
    public int EvolutionResourceValue { get; set; }

    /// <summary>Cards that the next stage costs: their number by card type id.</summary>
    public Dictionary<int, int> EvolutionMaterials { get; set; } = [];

    public string Flavor { get; set; } = "";

    public SpellLogicType SpellLogicType => type;

    public ResourceType CreateResourceType => ResourceType.Wheat;

    public int EvolutionLevel => Id % IDS_PER_SPELL;

    public int FirstEvolutionTypeId => Id - EvolutionLevel + 1;

    public SpellType? NextEvolutionType => Find(Id + 1);

    public SpellType? PrevEvolutionType => Find(Id - 1);

    public bool IsFirstEvolution => PrevEvolutionType == null;

    public bool IsFinalEvolution => NextEvolutionType == null;

    public SpellType FirstEvolutionType => IsFirstEvolution ? this : Master<SpellType>.Get(FirstEvolutionTypeId)!;

    public SpellType FinalEvolutionType => Evolutions[^1];

    public List<SpellType> Evolutions
    {
        get
        {
            var stages = new List<SpellType>();
            for (var stage = FirstEvolutionType; stage != null; stage = stage.NextEvolutionType)
                stages.Add(stage);
            return stages;
        }
    }

    /// <summary>Value that screens show. For a flare, this is its duration in seconds.</summary>
    public int DisplayParam => type == SpellLogicType.Flare ? ProcessTimeSpan * ProcessCount / Scheduler.FIXED_FPS : Value;

    public string DisplayParamUnits => type switch
    {
        SpellLogicType.Heal => "(毎秒)",
        SpellLogicType.Rage => " %",
        SpellLogicType.Flare or SpellLogicType.Freeze or SpellLogicType.Jump => "秒",
        _ => "",
    };

    public bool HasSubParam => type == SpellLogicType.Rage;

    public int DisplaySubParam => SubValue;

    public string DisplaySubParamUnits => "";

    public Pair<ResourceType, int> GetEvolutionResource() => new(ResourceType.Milk, EvolutionResourceValue);

    public SpellType GetByEvolutionLevel(int level) => Master<SpellType>.Get(Id - EvolutionLevel + level)!;

    /// <summary>
    /// Returns whether the spell can be cast at a position. Spells for buildings need a building there that isn't the headquarters.
    /// </summary>
    public bool CanExecuteByPosition(Field field, VectorFixedPoint2 position) =>
        !IsMapElementSpell || field.GetMapElement<MapElement>(position) is { MapType: not (MapType.HQ or MapType.Obstacle) };

    public SpellLogic CreateSpellLogic(BattleSpell battleSpell) => type switch
    {
        SpellLogicType.Heal => new HealSpellLogic(battleSpell),
        SpellLogicType.Rage => new RageSpellLogic(battleSpell),
        SpellLogicType.Flare => new FlareSpellLogic(battleSpell),
        SpellLogicType.Freeze => new FreezeSpellLogic(battleSpell),
        SpellLogicType.Jump => new JumpSpellLogic(battleSpell),
        _ => throw new InvalidOperationException("Unknown spell: " + type),
    };

    private static SpellType? Find(int id) => Master<SpellType>.Exists(id) ? Master<SpellType>.Get(id) : null;
}

public class SpellLogicTypeComparer : IEqualityComparer<SpellLogicType>
{
    public static readonly SpellLogicTypeComparer Instance = new();

    public bool Equals(SpellLogicType x, SpellLogicType y) => x == y;

    public int GetHashCode(SpellLogicType type) => (int)type;
}
