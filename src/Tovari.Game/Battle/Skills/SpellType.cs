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

    public SpellLogicType SpellLogicType => type;

    public int EvolutionLevel => Id % 100;

    /// <summary>Some spells need a building below the finger.</summary>
    public bool CanExecuteByPosition(Field field, VectorFixedPoint2 position) => throw new NotImplementedException();
}
