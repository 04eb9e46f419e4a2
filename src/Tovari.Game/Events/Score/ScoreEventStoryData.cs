namespace Tovari;

/// <summary>The catalogue of score events. There are none yet.</summary>
public class ScoreEventStoryData : MainStoryData
{
    public static ScoreEventStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.ScoreEvent;

    public override bool IsNeedBattleCost => false;

    protected override void CreateAreas()
    {
    }
}
