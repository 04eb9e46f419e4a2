/*
 * Sets ScoreEventGradeInfoData as the table type for the grade rules; SerializeRoot returns the
 * PartialByteArray that Make creates from this object.
 */
namespace Tovari;

/// <summary>How scores become grades.</summary>
public partial class ScoreEventGradeInfo : IFlatSerializable<ScoreEventGradeInfoData>, IBaseFlatSerializable
{
    public Offset<ScoreEventGradeInfoData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventGradeInfoData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
