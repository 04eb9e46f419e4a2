namespace Tovari;

/// <summary>The whole state of one player.</summary>
public partial class Player : IFlatSerializable<PlayerData>, IBaseFlatSerializable
{
    /// <summary>The player of this session; null before the record is there.</summary>
    public static Player? Instance { get; set; }

    public long Id { get; set; }

    /// <summary>The home base.</summary>
    public Field Field { get; set; } = null!;

    public UserResources Resources { get; set; } = null!;

    public StageResultDatabase StageResults { get; } = new();

    public QuestData QuestData { get; } = new();

    /// <summary>Teams take as many cards as the castle's level allows.</summary>
    public void OnChangeCastleLevel()
    {
    }

    public Offset<PlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(PlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
