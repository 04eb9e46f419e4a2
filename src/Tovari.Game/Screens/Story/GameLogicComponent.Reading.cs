namespace Tovari;

/// <summary>Reports to the server what the player has read.</summary>
public partial class GameLogicComponent
{
    /// <summary>Reports that the player has read or skipped a story scene of the current stage. Doesn't wait for a response.</summary>
    public void SendCampaignStoryReadCommand(bool isBattleEnded, StoryEndState state)
    {
        if (state != StoryEndState.NoStory)
            ExecuteCampaignService(new CampaignStoryReadCommand(TargetUser, isBattleEnded, state == StoryEndState.Skipped));
    }

    /// <summary>Reports that the player has read or skipped the explanation before the battle. Doesn't wait for a response.</summary>
    public void SendCampaignHintReadCommand(BattleHintEndState state)
    {
        if (state != BattleHintEndState.NoHint)
            ExecuteCampaignService(new CampaignHintReadCommand(TargetUser, state == BattleHintEndState.Skipped));
    }
}
