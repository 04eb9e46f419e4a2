/*
 * Ties the found opponents to their BattleTargetsData record; SerializeRoot passes the object to
 * Make.SerializeToByteArray, which spares callers a FlatBufferBuilder of their own.
 */
namespace Tovari;

/// <summary>The answer to a search for opponents.</summary>
public partial class BattleTargets : IFlatSerializable<BattleTargetsData>, IBaseFlatSerializable
{
    public Offset<BattleTargetsData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleTargetsData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
