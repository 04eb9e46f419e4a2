namespace Tovari;

/// <summary>The stages that players can choose from, and how a battle on one goes on record.</summary>
public partial class CampaignData
{
    public enum StageCategory : byte
    {
        SingleStage,
        SideStory,
        Tutorial,
        League,
        LimitedStory,
        ScoreEvent,
        RaidBossEvent,
    }

    /// <param name="areaId">The chapter that holds it.</param>
    /// <param name="subId">Its place there, from 0.</param>
    public readonly record struct Stage(int id, int areaId, int subId, string name, StageCategory stageCategory);

    /// <param name="stars">0 for a stage that isn't cleared.</param>
    /// <param name="clearTime">The best one, in frames of battle; none while no time counts.</param>
    public readonly record struct StageResults(int stars, int? clearTime)
    {
        public bool IsCleard => stars > 0;
    }

    /// <summary>What a stage battle is started with.</summary>
    /// <param name="gotCardIdList">The card types that the player has had; they open side stories.</param>
    /// <param name="selectedCard">The card whose story it is.</param>
    /// <param name="stageResults">As they were before the battle.</param>
    public class PlaySingleStageInfo(Stage stage, List<int>? gotCardIdList, Card? selectedCard, StageResults stageResults)
    {
        public Stage Stage { get; set; } = stage;

        public List<int>? GotCardIdList { get; set; } = gotCardIdList;

        public Card? SelectedCard { get; set; } = selectedCard;

        public StageResults StageResults { get; set; } = stageResults;
    }
}
