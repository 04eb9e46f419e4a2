namespace Tovari;

/// <summary>The fastest players of a story stage.</summary>
public class StageClearTimeRankingData
    : RankingData<StageClearTimeRankingUserData, StageClearTimeRankingUserDataTable>,
        IFlatSerializable<StageClearTimeRankingDataTable>, IBaseFlatSerializable
{
    public StageClearTimeRankingData()
    {
    }

    public StageClearTimeRankingData(int stageId) => StageId = stageId;

    public StageClearTimeRankingData(
        int stageId, StageClearTimeRankingUserData[]? rankers, StageClearTimeRankingUserData? myself, int myRankerIndex)
    {
        StageId = stageId;
        Rankers = rankers;
        this.myself = myself;
        MyRankerIndex = myRankerIndex;
    }

    public int StageId { get; set; }

    public Offset<StageClearTimeRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var rankers = StageClearTimeRankingDataTable.CreateRankersVector(fbb, FlatArray.Serialize(fbb, Rankers ?? []));
        var ranking = StageClearTimeRankingDataTable.CreateStageClearTimeRankingDataTable(
            fbb, StageId, rankers, WriteRow(fbb, Myself), MyRankerIndex);
        if (finalize)
            StageClearTimeRankingDataTable.FinishStageClearTimeRankingDataTableBuffer(fbb, ranking);
        return ranking;
    }

    public void Deserialize(StageClearTimeRankingDataTable data)
    {
        StageId = data.StageId;
        Rankers = ReadRows(data.RankersLength, data.GetRankers);
        myself = ReadRow(data.MySelf);
        MyRankerIndex = data.MyRankerIndex;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
