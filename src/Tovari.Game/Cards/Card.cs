namespace Tovari;

/// <summary>An owned card.</summary>
public partial class Card : IFlatSerializable<CardData>, IBaseFlatSerializable
{
    public long Id { get; protected set; }

    public int Exp { get; protected set; }

    public CardType Type { get; protected set; } = null!;

    public Offset<CardData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(CardData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
