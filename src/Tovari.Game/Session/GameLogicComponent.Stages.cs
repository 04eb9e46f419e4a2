namespace Tovari;

/// <summary>The remaining resources and received rewards of the stages, and the player's story scenes.</summary>
public partial class GameLogicComponent
{
    /// <summary>Actions that wait for <see cref="RemainingCampaignResources"/>; null if no request is pending.</summary>
    private Action? campaignResourcesObservers;

    /// <summary>By stage id: the remaining resources, and which rewards the player has got. Null until the server has sent them.</summary>
    public Dictionary<int, CampaignReward>? RemainingCampaignResources
    {
        get;
        set
        {
            if (value == null)
                LogService.LogWarning("!! RemainingCampaignResources try set null !! " + (field == null ? "current null !!" : "current not null !!"));
            LogService.LogWarning("###### " + value);
            field = value;
        }
    }

    /// <summary>The story scenes that the player has read, and the open event scenes. With a server, null until it has sent them.</summary>
    public StoryDatabase? StoryDatabase
    {
        get => UseNetwork() ? field : (TutorialBackupPlayer ?? Player.Instance)?.Stories;
        internal set;
    }

    /// <summary>Updates the badge with the number of open score events whose prologue the player hasn't read.</summary>
    public void UpdateUnreadEventStoryCount()
    {
        var unread = StoryDatabase == null
            ? 0
            : Master<ScoreEventStoryChapter>.GetList().Count(chapter =>
                chapter.IsReleased() && !StoryDatabase.IsRead(StoryCategory.LIMITED, chapter.PrologueStoryId, isEpilogue: false));
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.UnreadEventStoryCount, unread);
    }

    /// <summary>Runs the action when <see cref="RemainingCampaignResources"/> is known; immediately without a server.</summary>
    public void GuaranteeCampaignDataAndExecute(Action? action)
    {
        if (!UseNetwork() || RemainingCampaignResources != null)
        {
            action?.Invoke();
            return;
        }
        var isRequested = campaignResourcesObservers != null;
        campaignResourcesObservers += action ?? (static () => { });
        if (isRequested)
            return;
        var answer = ExecuteCampaignService(new GetAllCampaignResourcesCommand())!;
        AddFutureBlockingObservers(answer, () =>
        {
            var observers = campaignResourcesObservers;
            campaignResourcesObservers = null;
            if (answer.Exception != null)
                return;
            RemainingCampaignResources = answer.Result;
            observers?.Invoke();
        });
    }

    /// <summary>
    /// For games without a server: returns a stage's resources, and which of its other rewards the player has already got. The resources are restored
    /// for every battle.
    /// </summary>
    internal CampaignReward GetOfflineCampaignReward(int stageId)
    {
        var (defender, reward) = (LoadStagePlayer(stageId), StageSettlement.GetReceivedRewards(Player.Instance!, stageId));
        reward.Resources = [.. UserResources.STORAGE_RESOURCE_TYPES.Select(type => defender.Resources.GetResourceByType(type)!)];
        return reward;
    }
}
