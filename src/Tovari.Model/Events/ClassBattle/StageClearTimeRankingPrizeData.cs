/*
 * Holds the prizes of a ranking, grouped by ranges of ranks, and defines the commands that request
 * them. Each command only passes its values to CampaignService and returns the result. The list
 * command needs no arguments; its entries contain the stage id and snapshot version that the prize
 * command takes.
 */
namespace Tovari;

/// <summary>The prizes for the fastest players of a stage, by rank.</summary>
[WireType]
public class StageClearTimeRankingPrizeData
{
    /// <summary>
    /// May be null, in which case RankingPrizes is null too, so readers must check for it.
    /// </summary>
    private readonly IntRangeDictionary<List<ItemSet>>? rankingPrizes;

    public StageClearTimeRankingPrizeData(IntRangeDictionary<List<ItemSet>>? rankingPrizes) => this.rankingPrizes = rankingPrizes;

    public Dictionary<IntRangeKey, List<ItemSet>>? RankingPrizes => rankingPrizes?.Items;
}

[WireType]
public class GetStageClearTimeRankingPrizeDataCommand : ServiceFunctionCommand<StageClearTimeRankingPrizeData, CampaignService>
{
    /// <summary>
    /// Both numbers are needed, since one stage can have several periods.
    /// </summary>
    public GetStageClearTimeRankingPrizeDataCommand(int stageId, int snapshotVersion) => (StageId, SnapshotVersion) = (stageId, snapshotVersion);

    public int StageId { get; set; }

    public int SnapshotVersion { get; set; }

    public override StageClearTimeRankingPrizeData Execute(CampaignService service) => service.GetStageClearTimeRankingPrizeData(StageId, SnapshotVersion);
}

/// <summary>Requests the periods in which stages have prizes for the fastest players.</summary>
[WireType]
public class GetStageIdListHasClearTimeRankingPrizeCommand : ServiceFunctionCommand<List<StageClearTimeRankingPrizeHeaderData>, CampaignService>
{
    public override List<StageClearTimeRankingPrizeHeaderData> Execute(CampaignService service) => service.GetStageIdListHasClearTimeRankingPrize();
}
