namespace Tovari;

/// <summary>Raises the quests' counts of stages and stars to what the player has reached.</summary>
[WireType]
public class UpdateSingleBattleResultCommand : PlayerCommand
{
    private static readonly QuestConditionType[] Counted =
    [
        QuestConditionType.SingleBattleClearCount, QuestConditionType.SingleBattleStarCount,
        QuestConditionType.SubSingleBattleClearCount, QuestConditionType.SubSingleBattleStarCount,
    ];

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        foreach (var type in Counted)
            player.QuestData.RaiseCount(type, QuestData.CountStages(player, type)!.Value);
    }
}
