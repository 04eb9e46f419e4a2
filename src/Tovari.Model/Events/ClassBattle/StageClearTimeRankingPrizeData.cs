namespace Tovari;

/// <summary>What the fastest players of a stage win, by their places.</summary>
[WireType]
public class StageClearTimeRankingPrizeData
{
    private readonly IntRangeDictionary<List<ItemSet>>? rankingPrizes;

    public StageClearTimeRankingPrizeData(IntRangeDictionary<List<ItemSet>>? rankingPrizes) => this.rankingPrizes = rankingPrizes;

    public Dictionary<IntRangeKey, List<ItemSet>>? RankingPrizes => rankingPrizes?.Items;
}

[WireType]
public class GetStageClearTimeRankingPrizeDataCommand : ServiceFunctionCommand<StageClearTimeRankingPrizeData, CampaignService>
{
    public GetStageClearTimeRankingPrizeDataCommand(int stageId, int snapshotVersion) => (StageId, SnapshotVersion) = (stageId, snapshotVersion);

    public int StageId { get; set; }

    public int SnapshotVersion { get; set; }

    public override StageClearTimeRankingPrizeData Execute(CampaignService service) => service.GetStageClearTimeRankingPrizeData(StageId, SnapshotVersion);
}

/// <summary>The periods of all stages that have one.</summary>
[WireType]
public class GetStageIdListHasClearTimeRankingPrizeCommand : ServiceFunctionCommand<List<StageClearTimeRankingPrizeHeaderData>, CampaignService>
{
    public override List<StageClearTimeRankingPrizeHeaderData> Execute(CampaignService service) => service.GetStageIdListHasClearTimeRankingPrize();
}
