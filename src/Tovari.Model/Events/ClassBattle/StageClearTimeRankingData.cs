/*
 * Holds the ranking of one stage and converts it to and from a FlatBuffers table, in which the
 * rows are nested tables. Serialize and Deserialize must cover the same values, or data is lost on
 * the way. The command carries a stage and a snapshot number to CampaignService, whose result,
 * possibly null, it returns unchanged.
 */
namespace Tovari;

/// <summary>The fastest players of a story stage.</summary>
public class StageClearTimeRankingData(
    int stageId, StageClearTimeRankingUserData[]? rankers, StageClearTimeRankingUserData? myself, int myRankerIndex)
    : RankingData<StageClearTimeRankingUserData, StageClearTimeRankingUserDataTable>(rankers, myself, myRankerIndex),
        IFlatSerializable<StageClearTimeRankingDataTable>, IBaseFlatSerializable
{
    public StageClearTimeRankingData() : this(0)
    {
    }

    /// <summary>Creates an empty ranking.</summary>
    public StageClearTimeRankingData(int stageId) : this(stageId, null, null, -1)
    {
    }

    public int StageId { get; set; } = stageId;

    public Offset<StageClearTimeRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // FlatBuffers can't build a table while another is open, so the rows are complete before
        // the ranking's table starts. WriteRow below is also safe in this respect, because
        // arguments are evaluated before the call. Missing rankers are written as an empty vector.
        var rankers = StageClearTimeRankingDataTable.CreateRankersVector(fbb, FlatArray.Serialize(fbb, Rankers ?? []));
        var ranking = StageClearTimeRankingDataTable.CreateStageClearTimeRankingDataTable(
            fbb, StageId, rankers, WriteRow(fbb, Myself), MyRankerIndex);
        // Finishing closes the whole buffer, so it may happen only when this ranking is the root
        // and not part of a larger table.
        if (finalize)
            StageClearTimeRankingDataTable.FinishStageClearTimeRankingDataTableBuffer(fbb, ranking);
        return ranking;
    }

    public void Deserialize(StageClearTimeRankingDataTable data)
    {
        StageId = data.StageId;
        // The table offers its rows only through a count and an accessor by index, so ReadRows
        // gets both.
        Rankers = ReadRows(data.RankersLength, data.GetRankers);
        myself = ReadRow(data.MySelf);
        MyRankerIndex = data.MyRankerIndex;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}

[WireType]
public class GetStageClearTimeRankingDataCommand(int stageId, int snapshotVersion) : ServiceFunctionCommand<StageClearTimeRankingData?, CampaignService>
{
    private readonly int stageId = stageId;

    /// <summary>0 for the current ranking, otherwise the number of a past one.</summary>
    private readonly int snapshotVersion = snapshotVersion;

    public override StageClearTimeRankingData? Execute(CampaignService service) => service.GetStageClearTimeRankingData(stageId, snapshotVersion);
}
