/*
 * Ties a battle's starting answer to its BattleTargetDetailsData record; SerializeRoot hands the
 * object itself to Make.SerializeToByteArray, so callers get bytes without handling a builder.
 */
namespace Tovari;

/// <summary>The answer to the start of a battle.</summary>
public partial class BattleTargetDetails : IFlatSerializable<BattleTargetDetailsData>, IBaseFlatSerializable
{
    public Offset<BattleTargetDetailsData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleTargetDetailsData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
