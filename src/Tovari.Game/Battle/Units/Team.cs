namespace Tovari;

/// <summary>Cards and a general that go into battle together.</summary>
public partial class Team : IFlatSerializable<TeamData>, IBaseFlatSerializable
{
    public Offset<TeamData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(TeamData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
