/*
 * Counts how many casts of one SpellType the player has left and tells listeners of changes.
 * AddNum and SubtractNum both go through SetNum, the one place that writes Num, so the event can't
 * be forgotten.
 */
namespace Tovari;

/// <summary>The player's stock of one spell.</summary>
public partial class Spell(SpellType type) : IBattleElement
{
    public event Action<Spell>? OnChangedNumObserver;

    public SpellType Type => type;

    public SpellLogicType SpellLogicType => type.SpellLogicType;

    public int Num { get; private set; }

    public bool IsEnabledBattle => Num > 0;

    public void AddNum() => SetNum(Num + 1);

    public void SubtractNum() => SetNum(Num - 1);

    /// <summary>Casts the spell.</summary>
    public BattleSpell Use(Field targetField, VectorFixedPoint2 position) => throw new NotImplementedException();

    private void SetNum(int num)
    {
        // Stored before the event, so a listener that reads Num or IsEnabledBattle from the spell
        // gets the new value.
        Num = num;
        OnChangedNumObserver?.Invoke(this);
    }
}
