namespace Tovari;

/// <summary>The whole state of one player.</summary>
public partial class Player : IFlatSerializable<PlayerData>, IBaseFlatSerializable
{
    /// <summary>The player of this session; null before the record is there.</summary>
    public static Player? Instance { get; set; }

    public UserResources Resources => throw new NotImplementedException();

    public Offset<PlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(PlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
