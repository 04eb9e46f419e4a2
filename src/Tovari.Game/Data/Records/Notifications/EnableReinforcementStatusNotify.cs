namespace Tovari;

/// <summary>All that the reinforcement castle holds at a time.</summary>
[WireType]
public class EnableReinforcementStatusNotify
{
    public EnableReinforcementStatusNotify(List<Pair<Card, int>>? cards, DateTime time)
    {
        Cards = cards?.Select(c => c.t1).ToArray();
        UnitCounts = cards?.Select(c => c.t2).ToArray();
        Time = time;
    }

    public Card[]? Cards { get; private set; }

    /// <summary>One for each of the cards.</summary>
    public int[]? UnitCounts { get; private set; }

    public DateTime Time { get; private set; }
}
