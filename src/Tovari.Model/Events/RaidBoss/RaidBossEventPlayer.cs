using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A player's state in one raid.</summary>
public partial class RaidBossEventPlayer : IFlatSerializable<RaidBossEventPlayerData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventPlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventPlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
