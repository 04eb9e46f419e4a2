namespace Tovari;

public partial class TrapSpringMaster
{
    /// <summary>What one unit of the card takes of the spring's mana.</summary>
    public static int GetWeight(CardType card) => card.InitialMana / card.UnitTotalCount;
}
