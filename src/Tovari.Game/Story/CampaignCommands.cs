namespace Tovari;

/// <summary>Raises the quests' counts of stages and stars to what the player has reached.</summary>
[WireType]
public class UpdateSingleBattleResultCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        UpdateQuestData(player, SinglePlayerData.Instance, QuestConditionType.SingleBattleClearCount, QuestConditionType.SingleBattleStarCount);
        UpdateQuestData(player, SideStoryData.Instance, QuestConditionType.SubSingleBattleClearCount, QuestConditionType.SubSingleBattleStarCount);
    }

    private static void UpdateQuestData(Player player, MainStoryData story, QuestConditionType clearType, QuestConditionType starType)
    {
        player.QuestData.RaiseCount(clearType, story.CachedStages.Keys.Count(player.StageResults.IsStageCleared));
        player.QuestData.RaiseCount(starType, player.StageResults.GetTotalStars(story));
    }
}
