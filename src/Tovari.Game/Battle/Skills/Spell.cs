namespace Tovari;

/// <summary>The player's stock of one spell.</summary>
public partial class Spell
{
    /// <summary>Casts the spell.</summary>
    public BattleSpell Use(Field targetField, VectorFixedPoint2 position) => throw new NotImplementedException();
}
