/*
 * Matches a score event's ranking with ScoreEventRankingDataTable, its FlatBuffers table type;
 * SerializeRoot forwards the ranking to Make and returns the result unchanged.
 */
namespace Tovari;

/// <summary>The ranking of one score event.</summary>
public partial class ScoreEventRankingData : IFlatSerializable<ScoreEventRankingDataTable>, IBaseFlatSerializable
{
    public Offset<ScoreEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventRankingDataTable data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
