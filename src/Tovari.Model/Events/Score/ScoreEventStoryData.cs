namespace Tovari;

/// <summary>The catalogue of score events. There are none yet.</summary>
public class ScoreEventStoryData : MainStoryData
{
    public static ScoreEventStoryData Instance { get; } = new();

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.ScoreEvent;

    public override bool IsNeedBattleCost => false;

    /// <summary>The events that are open, unless the player's castle is too small. Without a player that isn't asked.</summary>
    public static List<ScoreEventStoryChapter> GetEnableChapteres(Player? player) => [];

    protected override void CreateAreas()
    {
    }
}
