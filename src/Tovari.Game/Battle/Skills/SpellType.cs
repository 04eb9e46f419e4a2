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

/// <summary>One stage of a spell. The ids of its stages follow each other in a block of a hundred.</summary>
[WireType]
public partial class SpellType(SpellLogicType type)
{
    private SpellLogicType type = type;

    public int Id { get; set; }

    public int Level { get; set; }

    /// <summary>The level of the laboratory, from 0, that can make it.</summary>
    public int CreatableLaboratoryLevel { get; set; }

    /// <summary>In wheat.</summary>
    public int CreateCost { get; set; }

    public TimeSpan CreateTime { get; set; }

    public SpellLogicType SpellLogicType => type;

    public bool IsFirstEvolution => !Master<SpellType>.Exists(Id - 1);

    public int EvolutionLevel => Id % 100;
}
