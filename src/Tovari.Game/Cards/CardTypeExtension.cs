namespace Tovari;

/// <summary>What follows from a card's master record alone.</summary>
public static partial class CardTypeExtension
{
    private const int LARGEST_RANGE = 31;

    /// <summary>The range from which units of the card attack, in cells.</summary>
    public static int ActualMaxRange(this CardType type) => Math.Min(type.MaxRange != 0 ? type.MaxRange : type.TargetRange - 1, LARGEST_RANGE);

    public static CardElement GetPathFinderCardElement(this CardType type) => type.Role == CardRole.ElementChanger ? type.Element : CardElement.None;

    /// <summary>The mana for one unit, rounded up.</summary>
    public static int GetUnitCost(this CardType type) => (type.InitialMana + type.UnitTotalCount - 1) / type.UnitTotalCount;

    public static bool CanDealDamage(this CardType type) => RoleData.Get(type.Role).CanDealDamage;

    public static bool IsBuffTarget(this CardType type) => RoleData.Get(type.Role).IsBuffTarget;

    public static bool IsTargetable(this CardType type, bool isTargetFlying) =>
        (type.Target & (isTargetFlying ? CardTarget.Air : CardTarget.Surface)) != 0;

    /// <summary>The first stage of the card's line.</summary>
    public static int FirstCardTypeId(this CardType type) => type.Id - type.Id % 100 + 1;

    /// <summary>Everything on wheels or hooves fears fire.</summary>
    public static bool CheckWeakType(this CardType type, WeakType? weak) =>
        weak == WeakType.Fire && type.Branch is CardBranch.Ram or CardBranch.Cavalry or CardBranch.ArcheryCavalry or CardBranch.Catapult
            or CardBranch.WarElephant or CardBranch.HeavyCavalry;
}
