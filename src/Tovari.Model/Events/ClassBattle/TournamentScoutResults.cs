namespace Tovari;

/// <summary>The base of the current tournament opponent.</summary>
public partial class TournamentScoutResults : IFlatSerializable<TournamentScoutData>, IBaseFlatSerializable
{
    public Offset<TournamentScoutData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(TournamentScoutData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
