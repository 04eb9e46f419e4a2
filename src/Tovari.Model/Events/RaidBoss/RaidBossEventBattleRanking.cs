/*
 * Carries a map's ranking to and from a FlatBuffers table; a player's place is known here only by
 * his position in the array, which isn't sorted or checked.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The players who fought on one map, best first.</summary>
public class RaidBossEventBattleRanking : IFlatSerializable<RaidBossEventBattleRankingData>, IBaseFlatSerializable
{
    public RaidBossEventBattleRanking()
    {
    }

    /// <summary>
    /// Keeps the caller's array itself, so later changes to its elements show up here too.
    /// </summary>
    public RaidBossEventBattleRanking(RaidBossEventRankingUserData[]? ranking) => Ranking = ranking;

    public RaidBossEventRankingUserData[]? Ranking { get; set; }

    public Offset<RaidBossEventBattleRankingData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var results = RaidBossEventBattleRankingData.CreateResultsVector(fbb, FlatArray.Serialize(fbb, Ranking ?? []));
        var ranking = RaidBossEventBattleRankingData.CreateRaidBossEventBattleRankingData(fbb, results);
        // Finishing closes the buffer with this table as its root, so a caller that embeds the
        // returned offset in a larger table must pass false.
        if (finalize)
            RaidBossEventBattleRankingData.FinishRaidBossEventBattleRankingDataBuffer(fbb, ranking);
        return ranking;
    }

    public void Deserialize(RaidBossEventBattleRankingData data) =>
        Ranking = FlatArray.Deserialize<RaidBossEventRankingUserData, RaidBossEventRankingUserDataTable>(data.ResultsLength, data.GetResults);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
