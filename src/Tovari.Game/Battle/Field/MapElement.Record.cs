/*
 * Ties map elements to MapElementData, their FlatBuffers record. CreateFromData is static because
 * the kind in the record decides which subclass to make; its field may be null. SerializeRoot
 * passes the element itself to Make.
 */
namespace Tovari;

public partial class MapElement : IFlatSerializable<MapElementData>, IBaseFlatSerializable
{
    /// <summary>Makes the map element of the record's kind.</summary>
    public static MapElement CreateFromData(MapElementData data, Field? field) => throw new NotImplementedException();

    public Offset<MapElementData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(MapElementData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
