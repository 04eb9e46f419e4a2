namespace Tovari;

/// <summary>The story scenes that the player has read or may read.</summary>
public partial class StoryDatabase : IFlatSerializable<StoryDatabaseData>, IBaseFlatSerializable
{
    public Offset<StoryDatabaseData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(StoryDatabaseData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
