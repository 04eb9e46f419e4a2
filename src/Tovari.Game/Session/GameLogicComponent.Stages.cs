namespace Tovari;

/// <summary>What the stages of all stories still hold for the player.</summary>
public partial class GameLogicComponent
{
    /// <summary>Those who wait for the rewards; null while nobody has asked for them.</summary>
    private Action? campaignResourcesObservers;

    /// <summary>By stage; null until the server has told it.</summary>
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

    /// <summary>Which scenes the player has read; null until a server has told it.</summary>
    public StoryDatabase? StoryDatabase
    {
        get => UseNetwork() ? field : (TutorialBackupPlayer ?? Player.Instance)?.Stories;
        internal set;
    }

    /// <summary>Shows how many events have opened whose first scene the player hasn't read.</summary>
    public void UpdateUnreadEventStoryCount()
    {
        var unread = StoryDatabase == null
            ? 0
            : Master<ScoreEventStoryChapter>.GetList().Count(chapter =>
                chapter.IsReleased() && !StoryDatabase.IsRead(StoryCategory.LIMITED, chapter.PrologueStoryId, isEpilogue: false));
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.UnreadEventStoryCount, unread);
    }

    /// <summary>Runs the action once the rewards are known; without the network that is at once.</summary>
    public void GuaranteeCampaignDataAndExecute(Action? action)
    {
        if (!UseNetwork() || RemainingCampaignResources != null)
        {
            action?.Invoke();
            return;
        }
        var isAsked = campaignResourcesObservers != null;
        campaignResourcesObservers += action ?? (static () => { });
        if (isAsked)
            return;
        var answer = ExecuteCampaignService(new GetAllCampaignResourcesCommand())!;
        AddFutureBlockingObservers(answer, () =>
        {
            var waiting = campaignResourcesObservers;
            campaignResourcesObservers = null;
            if (answer.Exception != null)
                return;
            RemainingCampaignResources = answer.Result;
            waiting?.Invoke();
        });
    }

    /// <summary>The same without a server: medals and times pay once, and the base is full for each battle.</summary>
    internal CampaignReward GetOwnCampaignReward(int stageId)
    {
        var (defender, reward) = (LoadStagePlayer(stageId), StagePay.GetMarks(Player.Instance!, stageId));
        reward.Resources = [.. UserResources.STORAGE_RESOURCE_TYPES.Select(type => defender.Resources.GetResourceByType(type)!)];
        return reward;
    }
}
