namespace Tovari;

/// <summary>
/// State of a story battle that is still going on, for the server. Not used at present. <see cref="SummonCounters"/> and
/// <see cref="UsedGeneralAbilityIds"/> are the battle's own collections, so they go on changing.
/// </summary>
[WireType]
public class StolenResourcesData
{
    private StolenResourcesData()
    {
    }

    /// <param name="sendTime">The current frame of the battle.</param>
    public StolenResourcesData(BattlePlayer battlePlayer, Player campaignPlayer, int returnSingleStageId, int targetUser, int selectedTeam,
        Dictionary<int, CampaignReward> remainingCampaignResources, int sendTime)
    {
        SummonCounters = battlePlayer.SummonCounters;
        CurrentStars = battlePlayer.BattleResult.CurrentStars;
        StolenDict = battlePlayer.BattleStatus.GetSimpleStolenResourceDict();
        UsedGeneralAbilityIds = battlePlayer.UsedGeneralAbilityIds;
        BattleResult = battlePlayer.BattleResult.GetCloneForBattle();
        BattleResult.BattleEndTime = sendTime;
        ResourceDict = campaignPlayer.Resources.GetSimpleDictionary();
        RemainingCampaignResources = remainingCampaignResources;
        CampaignReward = remainingCampaignResources[returnSingleStageId];
        (ReturnSingleStageId, TargetUser, SelectedTeam) = (returnSingleStageId, targetUser, selectedTeam);
    }

    public Dictionary<long, int> SummonCounters { get; } = [];

    public int CurrentStars { get; }

    public Dictionary<ResourceType, int> StolenDict { get; } = [];

    public List<int> UsedGeneralAbilityIds { get; } = [];

    public BattleResult BattleResult { get; } = new();

    public Dictionary<ResourceType, int> ResourceDict { get; } = [];

    /// <summary>The remaining resources of each stage and the rewards that the player has received there, by stage id.</summary>
    public Dictionary<int, CampaignReward> RemainingCampaignResources { get; } = [];

    public CampaignReward CampaignReward { get; } = new();

    public int ReturnSingleStageId { get; }

    public int TargetUser { get; }

    public int SelectedTeam { get; }
}
