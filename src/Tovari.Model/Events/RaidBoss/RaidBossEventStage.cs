/*
 * Carries the event, map and fort ids to and from a FlatBuffers table.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>Identifies one fort of one map.</summary>
public class RaidBossEventStage : IFlatSerializable<RaidBossEventStageData>, IBaseFlatSerializable
{
    public int EventId { get; set; }

    public int Id { get; set; }

    public long OwnerMapId { get; set; }

    public Offset<RaidBossEventStageData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // EventId and Id are both int, so swapping them would still compile but write the wrong
        // ids.
        var stage = RaidBossEventStageData.CreateRaidBossEventStageData(fbb, EventId, OwnerMapId, Id);
        // Only a root finishes the buffer; a containing table still needs it open.
        if (finalize)
            RaidBossEventStageData.FinishRaidBossEventStageDataBuffer(fbb, stage);
        return stage;
    }

    public void Deserialize(RaidBossEventStageData data)
    {
        EventId = data.EventId;
        Id = data.StageId;
        OwnerMapId = data.OwnerMapId;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
