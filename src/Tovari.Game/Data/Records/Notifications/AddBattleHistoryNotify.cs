namespace Tovari;

/// <summary>A battle was added to one of the player's histories.</summary>
[WireType]
public class AddBattleHistoryNotify
{
    public BattleHistoryType Type { get; set; }

    public BattleHistorySummary? Summary { get; set; }
}
