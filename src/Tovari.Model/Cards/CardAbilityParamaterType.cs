namespace Tovari;

/// <summary>What a card ability raises.</summary>
public enum CardAbilityLogicType : byte
{
    UnitAbilityUp,
    UnitMoveSpeedUp,
    UnitHpUp,
    UnitSubAbilityUp,
    UnitSkillLevelUp,
    UnitWeakDamageUp,
}

/// <summary>One row of the sheets on which a card's abilities are unlocked.</summary>
[WireType]
public class CardAbilityParamaterType
{
    public int Id { get; set; }

    /// <summary>From 1.</summary>
    public int SheetNum { get; set; }

    public string Name { get; set; } = "";

    public CardAbilityLogicType LogicType { get; set; }

    public AbilityEnemyCategory EnemyCategory { get; set; }

    public int Value { get; set; }

    /// <summary>The symbol of the cards that have the row.</summary>
    public int CardSymbolId { get; set; }

    /// <summary>How many of which card ability material are needed.</summary>
    public Dictionary<int, int> UnlockMaterials { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    public string Description { get; set; } = "";

    public int SheetPosIndex { get; set; }

    public string IconDescription { get; set; } = "";

    public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;

    public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());

    public override string ToString() =>
        $"CardAbilityType Id:{Id}, LogicType:{LogicType} Description:{Description} CardSymbolId:{CardSymbolId} Value: {Value} "
        + $"ReleaseDateTime{ReleaseDateTime}";
}
