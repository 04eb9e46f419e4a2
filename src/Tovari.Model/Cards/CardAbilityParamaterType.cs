namespace Tovari;

/// <summary>The value that a card ability raises.</summary>
public enum CardAbilityLogicType : byte
{
    UnitAbilityUp,
    UnitMoveSpeedUp,
    UnitHpUp,
    UnitSubAbilityUp,
    UnitSkillLevelUp,
    /// <summary>The damage to targets of the <see cref="CardAbilityParamaterType.EnemyCategory"/>.</summary>
    UnitWeakDamageUp,
}

/// <summary>An ability that players can unlock for a card. The abilities of a card are arranged on sheets.</summary>
[WireType]
public class CardAbilityParamaterType
{
    public int Id { get; set; }

    /// <summary>The sheet that shows the ability, counted from 1.</summary>
    public int SheetNum { get; set; }

    public string Name { get; set; } = "";

    public CardAbilityLogicType LogicType { get; set; }

    public AbilityEnemyCategory EnemyCategory { get; set; }

    /// <summary>
    /// The increase, in percent. For <see cref="CardAbilityLogicType.UnitSkillLevelUp"/> in levels, for
    /// <see cref="CardAbilityLogicType.UnitMoveSpeedUp"/> in 1/256 cell per frame.
    /// </summary>
    public int Value { get; set; }

    /// <summary>Symbol of the cards that have the ability.</summary>
    public int CardSymbolId { get; set; }

    /// <summary>Number of materials that unlocking costs, by id of the material.</summary>
    public Dictionary<int, int> UnlockMaterials { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    public string Description { get; set; } = "";

    /// <summary>The cell of the sheet, counted from 0 in the upper left corner.</summary>
    public int SheetPosIndex { get; set; }

    public string IconDescription { get; set; } = "";

    public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;

    public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());

    public override string ToString() =>
        $"CardAbilityType Id:{Id}, LogicType:{LogicType} Description:{Description} CardSymbolId:{CardSymbolId} Value: {Value} "
        + $"ReleaseDateTime{ReleaseDateTime}";
}
