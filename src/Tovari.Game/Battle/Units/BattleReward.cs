/*
 * Ties the reward to BattleRewardData, its FlatBuffers record; SerializeRoot passes the reward
 * itself to Make, which returns the bytes as a PartialByteArray.
 */
namespace Tovari;

/// <summary>What a battle against another player paid.</summary>
public partial class BattleReward : IFlatSerializable<BattleRewardData>, IBaseFlatSerializable
{
    public Offset<BattleRewardData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleRewardData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
