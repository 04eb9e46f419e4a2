/*
 * Carries a map's battles to and from a FlatBuffers table; nothing here sorts them, so the order
 * is up to whoever fills the array.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The battles fought on one map, latest first.</summary>
public class RaidBossEventBattleHistory : IFlatSerializable<RaidBossEventBattleHistoryData>, IBaseFlatSerializable
{
    public RaidBossEventBattleHistory()
    {
    }

    public RaidBossEventBattleHistory(RaidBossEventStageResult[]? history) => History = history;

    public RaidBossEventStageResult[]? History { get; set; }

    public Offset<RaidBossEventBattleHistoryData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // FlatBuffers can't build one object inside another, so the results are written first,
        // then their vector, then the table that refers to it. A null history is written like an
        // empty one.
        var results = RaidBossEventBattleHistoryData.CreateResultsVector(fbb, FlatArray.Serialize(fbb, History ?? []));
        var history = RaidBossEventBattleHistoryData.CreateRaidBossEventBattleHistoryData(fbb, results);
        if (finalize)
            RaidBossEventBattleHistoryData.FinishRaidBossEventBattleHistoryDataBuffer(fbb, history);
        return history;
    }

    public void Deserialize(RaidBossEventBattleHistoryData data) =>
        History = FlatArray.Deserialize<RaidBossEventStageResult, RaidBossEventStageResultData>(data.ResultsLength, data.GetResults);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
