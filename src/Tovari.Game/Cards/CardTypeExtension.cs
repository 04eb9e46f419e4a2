namespace Tovari;

/// <summary>What follows from a card's master record alone.</summary>
public static partial class CardTypeExtension
{
    private const int LARGEST_RANGE = 31;

    /// <summary>The range from which units of the card attack, in cells.</summary>
    public static int ActualMaxRange(CardType type) => Math.Min(type.MaxRange != 0 ? type.MaxRange : type.TargetRange - 1, LARGEST_RANGE);

    public static CardElement GetPathFinderCardElement(CardType type) => type.Role == CardRole.ElementChanger ? type.Element : CardElement.None;

    /// <summary>The mana for one unit, rounded up.</summary>
    public static int GetUnitCost(CardType type) => (type.InitialMana + type.UnitTotalCount - 1) / type.UnitTotalCount;
}
