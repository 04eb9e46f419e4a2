/*
 * Fits the player's event state into the common serializer interfaces, using ScoreEventPlayerData
 * as table type; Make does the work behind SerializeRoot.
 */
namespace Tovari;

/// <summary>A player's state in one score event.</summary>
public partial class ScoreEventPlayer : IFlatSerializable<ScoreEventPlayerData>, IBaseFlatSerializable
{
    public Offset<ScoreEventPlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventPlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
