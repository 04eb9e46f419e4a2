/*
 * Ties a player's items to flat serialization: SerializeRoot passes the box itself to the shared
 * helper and returns the bytes it makes.
 */
using Tovari;

namespace Velmora;

/// <summary>All items of a player by category.</summary>
public partial class ItemBox : IFlatSerializable<ItemBoxData>, IBaseFlatSerializable
{
    public Offset<ItemBoxData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ItemBoxData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
