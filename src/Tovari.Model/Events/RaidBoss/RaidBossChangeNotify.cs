using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>Tells that a map has changed.</summary>
public class RaidBossChangeNotify : IFlatSerializable<RaidBossChangeNotifyData>, IBaseFlatSerializable
{
    public long MapId { get; set; }

    /// <summary>What is left of the map now.</summary>
    public int Hp { get; set; }

    public int MembersCount { get; set; }

    /// <summary>Battles were added, so the map must be fetched again.</summary>
    public bool ChangedHistory { get; set; }

    public Offset<RaidBossChangeNotifyData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var notify = RaidBossChangeNotifyData.CreateRaidBossChangeNotifyData(fbb, MapId, Hp, MembersCount, ChangedHistory);
        if (finalize)
            RaidBossChangeNotifyData.FinishRaidBossChangeNotifyDataBuffer(fbb, notify);
        return notify;
    }

    public void Deserialize(RaidBossChangeNotifyData data)
    {
        MapId = data.MapId;
        Hp = data.Hp;
        MembersCount = data.MembersCount;
        ChangedHistory = data.ChangedHistory;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
