/*
 * Relates the replays of a run to the table type ScoreEventReplayDataTable; SerializeRoot is a
 * plain pass to Make, which returns the byte array.
 */
namespace Tovari;

/// <summary>The replays of one run of a course.</summary>
public partial class ScoreEventReplayData : IFlatSerializable<ScoreEventReplayDataTable>, IBaseFlatSerializable
{
    public Offset<ScoreEventReplayDataTable> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventReplayDataTable data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
