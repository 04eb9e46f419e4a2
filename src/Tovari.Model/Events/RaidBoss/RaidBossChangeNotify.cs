using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>Sent by the server when a raid map has changed.</summary>
public class RaidBossChangeNotify : IFlatSerializable<RaidBossChangeNotifyData>, IBaseFlatSerializable
{
    public long MapId { get; set; }

    /// <summary>Remaining hit points of the map.</summary>
    public int Hp { get; set; }

    public int MembersCount { get; set; }

    /// <summary>Whether the client must request the whole map again, because battles were added.</summary>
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
