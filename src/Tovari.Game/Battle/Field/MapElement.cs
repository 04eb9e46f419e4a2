namespace Tovari;

/// <summary>What occupies a rectangle of cells on a field.</summary>
public abstract partial class MapElement : FieldElement, IFlatSerializable<MapElementData>, IBaseFlatSerializable
{
    /// <summary>The upper left cell of the rectangle.</summary>
    public override int MapPosition => mapPosition;

    protected int mapPosition;

    public Field Field { get; protected set; } = null!;

    /// <summary>Makes the map element of the record's kind.</summary>
    public static MapElement CreateFromData(MapElementData data, Field? field) => throw new NotImplementedException();

    public Offset<MapElementData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(MapElementData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
