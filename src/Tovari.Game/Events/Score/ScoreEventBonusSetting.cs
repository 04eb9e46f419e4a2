/*
 * Associates the point bonuses with the FlatBuffers table ScoreEventBonusSettingData, and lets
 * callers get a byte array through SerializeRoot, which hands the object on to Make.
 */
namespace Tovari;

/// <summary>What adds to the points of an event battle.</summary>
public partial class ScoreEventBonusSetting : IFlatSerializable<ScoreEventBonusSettingData>, IBaseFlatSerializable
{
    public Offset<ScoreEventBonusSettingData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventBonusSettingData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
