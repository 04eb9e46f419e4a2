namespace Tovari;

/// <summary>The stages that players can choose from.</summary>
public partial class CampaignData
{
    public enum StageCategory
    {
        SingleStage,
        SideStory,
        Tutorial,
        League,
        LimitedStory,
        ScoreEvent,
        RaidBossEvent,
    }
}
