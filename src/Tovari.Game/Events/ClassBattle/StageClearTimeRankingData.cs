/*
 * Pairs the ranking with StageClearTimeRankingDataTable as its FlatBuffers form; for a byte array,
 * SerializeRoot passes the object itself to the shared Make helper.
 */
namespace Tovari;

/// <summary>The fastest players of a story stage.</summary>
public partial class StageClearTimeRankingData : IFlatSerializable<StageClearTimeRankingDataTable>, IBaseFlatSerializable
{
    public Offset<StageClearTimeRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(StageClearTimeRankingDataTable data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
