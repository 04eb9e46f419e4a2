/*
 * Records who fought a battle, on which map and fort, and how it went, and converts that to and
 * from a FlatBuffers table. Serialize and Deserialize have to cover the same fields, because a
 * value left out of either is lost on the way.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>One battle on a map.</summary>
public class RaidBossEventStageResult : IFlatSerializable<RaidBossEventStageResultData>, IBaseFlatSerializable
{
    public int EventId { get; set; }

    public long MapId { get; set; }

    public long UserId { get; set; }

    public string? UserName { get; set; }

    public int LeaderCardTypeId { get; set; }

    public long EventPoint { get; set; }

    public byte Stars { get; set; }

    public int BreakPercent { get; set; }

    /// <summary>In seconds.</summary>
    public int BattleTime { get; set; }

    public DateTime CreateDate { get; set; }

    public Difficulty Difficulty { get; set; }

    public int StageTypeId { get; set; }

    public Offset<RaidBossEventStageResultData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // UserName becomes a string before the table begins, as FlatBuffers requires. Several
        // neighbouring arguments are int, so the compiler wouldn't notice if two of them changed
        // places.
        var result = RaidBossEventStageResultData.CreateRaidBossEventStageResultData(
            fbb, EventId, MapId, UserId, fbb.CreateString(UserName), LeaderCardTypeId, EventPoint, Stars, BreakPercent, BattleTime,
            CreateDate.ToBinary(), Difficulty, StageTypeId);
        if (finalize)
            RaidBossEventStageResultData.FinishRaidBossEventStageResultDataBuffer(fbb, result);
        return result;
    }

    public void Deserialize(RaidBossEventStageResultData data)
    {
        EventId = data.EventId;
        MapId = data.MapId;
        UserId = data.UserId;
        UserName = data.UserName;
        LeaderCardTypeId = data.LeaderCardTypeId;
        EventPoint = data.EventPoint;
        Stars = data.Star;
        BreakPercent = data.BreakPercent;
        BattleTime = data.BattleTime;
        // Reverses ToBinary, which stores the date's kind along with its ticks, so a UTC date
        // comes back as UTC.
        CreateDate = DateTime.FromBinary(data.CreateDate);
        Difficulty = data.Difficulty;
        StageTypeId = data.StageTypeId;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
