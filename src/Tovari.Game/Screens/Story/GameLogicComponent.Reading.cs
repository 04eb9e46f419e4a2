namespace Tovari;

/// <summary>Reports to the server what the player has read.</summary>
public partial class GameLogicComponent
{
    /// <summary>Sends the report without waiting for a response.</summary>
    public void SendCampaignStoryReadCommand(bool isBattleEnded, StoryEndState state)
    {
        if (state != StoryEndState.NoStory)
            ExecuteCampaignService(new CampaignStoryReadCommand(TargetUser, isBattleEnded, state == StoryEndState.Skipped));
    }

    /// <inheritdoc cref="SendCampaignStoryReadCommand"/>
    public void SendCampaignHintReadCommand(BattleHintEndState state)
    {
        if (state != BattleHintEndState.NoHint)
            ExecuteCampaignService(new CampaignHintReadCommand(TargetUser, state == BattleHintEndState.Skipped));
    }
}
