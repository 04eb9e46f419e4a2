/*
 * Ties a card to its CardData record; SerializeRoot gets the bytes by passing the card to
 * Make.SerializeToByteArray.
 */
namespace Tovari;

public partial class Card : IFlatSerializable<CardData>, IBaseFlatSerializable
{
    public Offset<CardData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(CardData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
