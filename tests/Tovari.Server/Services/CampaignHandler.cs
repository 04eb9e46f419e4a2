namespace Tovari.Server;

/// <summary>Handles the stages of all stories. Loot that a player has taken from a stage is missing in his later battles for it.</summary>
public class CampaignHandler : ServiceHandler, CampaignService
{
    private StageLoot Loot => Server.GetState<StageLoot>();

    private ScoreCourses Courses => new(Server);

    private ClearTimes ClearTimes => new(Server);

    private RaidBossMaps RaidBossMaps => new(Server);

    private StageReports StageReports => new(Server);

    /// <summary>Returns all stages of these stories, because the client assumes that a stage without an entry has never paid rewards.</summary>
    public Dictionary<int, CampaignReward> GetAllRemainingResources()
        => new MainStoryData[] { SinglePlayerData.Instance, SideStoryData.Instance, LimitedStoryData.Instance, ScoreEventStoryData.Instance }
            .SelectMany(static story => story.CachedStages.Keys).Distinct().ToDictionary(static id => id, GetReward);

    public CampaignResourcesAndReinfoerceUnits GetRemainingResourcesAndReinfoerceUnits(int stageNum)
    {
        if (AllStoryData.GetStageById(stageNum) is { stageCategory: CampaignData.StageCategory.ScoreEvent } stage)
            Courses.BeginBattle(Account, stage);
        return new(Loot.GetRemaining(Account.Id, stageNum), Reinforcements.GetUnits(Player), TimeService.UtcNow);
    }

    /// <summary>Returns the open stages that the player hasn't attacked yet. At most one of them belongs to the main story.</summary>
    public List<int> GetNotPlayStagesIdCommand()
    {
        var attacked = Server.GetState<StageBattles>().Attacked.GetValueOrDefault(Account.Id) ?? [];
        var open = SideStoryData.Instance.Areas
            .SelectMany(area => Player.StageResults.GetUnlockStageListForSideStoryStage(area, Player.GotCardTypeIdList)).Select(static stage => stage.id).ToList();
        if (SinglePlayerData.Instance.GetLatestStage(Player) is { } latest)
            open.Add(latest.Id);
        return open.FindAll(id => !attacked.Contains(id) && !Player.StageResults.IsStageCleared(id));
    }

    /// <summary>Settles a battle for a stage if the server's own simulation has the reported result.</summary>
    public ReportCampaignResult ReportResults(ReportCampaignResultCommand.IArguments arguments)
    {
        var (stageId, stage) = (arguments.StageNum, AllStoryData.GetStageById(arguments.StageNum));
        if (StageReports.IsRaid(arguments) && RaidBossMaps.FindResult(Account, arguments) is { } counted)
            return new ReportCampaignResult(Player.Resources, []) { RaidBossBattleResult = counted };
        if (StageReports.HasSettled(Account, arguments))
            return new ReportCampaignResult(Player.Resources, []);
        if (stage.stageCategory == CampaignData.StageCategory.ScoreEvent)
            ScoreCourses.CheckNextBattle(Player, stage, arguments.RngSeed);
        return StageReports.Settle(Account, arguments, attacker => BattleSimulator.RepeatAndCheckBattle(attacker, Loot.GetRemaining(Account.Id, stageId), arguments));
    }

    /// <summary>
    /// Saves the report, in case the client never sends the final one. Not in score events: a player who leaves a battle there must pay to
    /// continue.
    /// </summary>
    public void MidstreamReportResults(ReportCampaignResultCommand.IArguments? arguments)
    {
        if (arguments != null && AllStoryData.GetCategory(arguments.StageNum) != CampaignData.StageCategory.ScoreEvent)
            StageReports.SaveReport(Account, arguments);
    }

    public bool ReadCampaignStory(int stageNum, bool isAfter, bool isSkip) => true;

    public bool ReadCampaignHint(int stageNum, bool isSkip) => true;

    public StageClearTimeRankingData GetStageClearTimeRankingData(int stageId, int snapshotVersion) => ClearTimes.GetRanking(stageId, snapshotVersion, Account.Id);

    public List<StageClearTimeRankingPrizeHeaderData> GetStageIdListHasClearTimeRankingPrize() => [ClearTimes.GetCurrentPeriod()];

    public StageClearTimeRankingPrizeData GetStageClearTimeRankingPrizeData(int stageId, int snapshotVersion) => new(ClearTimes.Prizes);

    private CampaignReward GetReward(int stageId)
    {
        var reward = StageSettlement.GetReceivedRewards(Player, stageId);
        reward.Resources = [.. Loot.GetRemaining(Account.Id, stageId).Select(static left =>
        {
            var resource = new BaseResource(left.Key);
            resource.Initialize(left.Value, left.Value);
            return resource;
        })];
        return reward;
    }
}

/// <summary>The resources that each player has taken from each stage.</summary>
public class StageLoot
{
    /// <summary>Taken amounts. Each key consists of a user id, a space and a stage id.</summary>
    public Dictionary<string, Dictionary<ResourceType, int>> Taken { get; set; } = [];

    public Dictionary<ResourceType, int> GetRemaining(long userId, int stageId)
    {
        var taken = Taken.GetValueOrDefault($"{userId} {stageId}") ?? [];
        return ServerContent.GetTreasure(stageId).ToDictionary(static whole => whole.Key, whole => Math.Max(0, whole.Value - taken.GetValueOrDefault(whole.Key)));
    }

    public void AddTaken(long userId, int stageId, Dictionary<ResourceType, int> stolen)
    {
        if (!Taken.TryGetValue($"{userId} {stageId}", out var taken))
            Taken[$"{userId} {stageId}"] = taken = [];
        foreach (var (type, amount) in stolen)
            taken[type] = taken.GetValueOrDefault(type) + amount;
    }
}
