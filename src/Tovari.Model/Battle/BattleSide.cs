/*
 * Names the two sides of a battle, gives the opponent of each, and supplies a comparer for
 * collections keyed by side.
 */
namespace Tovari;

public enum BattleSide : byte
{
    Attacker,
    Defence,
}

public static class BattleSideExtension
{
    /// <summary>
    /// Throws for a value outside the enum, such as (BattleSide)2.
    /// </summary>
    public static BattleSide OtherSide(this BattleSide side) => side switch
    {
        BattleSide.Attacker => BattleSide.Defence,
        BattleSide.Defence => BattleSide.Attacker,
        _ => throw new ArgumentOutOfRangeException(nameof(side), "this:" + side),
    };
}

public class BattleSideComparer : IEqualityComparer<BattleSide>
{
    public static readonly BattleSideComparer Instance = new();

    public bool Equals(BattleSide x, BattleSide y) => x == y;

    public int GetHashCode(BattleSide side) => (int)side;
}
