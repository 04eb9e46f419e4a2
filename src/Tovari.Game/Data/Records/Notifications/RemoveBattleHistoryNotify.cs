namespace Tovari;

/// <summary>A battle left one of the player's histories.</summary>
[WireType]
public class RemoveBattleHistoryNotify
{
    public BattleHistoryType Type { get; set; }

    public long HistoryId { get; set; }
}
