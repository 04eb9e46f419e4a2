namespace Tovari;

public partial class TrapBallMaster
{
    /// <summary>Heavy troops stand their ground and take a quarter.</summary>
    public static int GetDamageAgainst(CardBranch branch, int damage) =>
        branch is CardBranch.Ram or CardBranch.Catapult or CardBranch.HeavySoldier or CardBranch.WarElephant ? damage >> 2 : damage;
}
