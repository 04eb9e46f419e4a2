namespace Tovari;

/// <summary>The cells that a building's picture covers.</summary>
public partial class HitboxList : IFlatSerializable<HitboxData>, IBaseFlatSerializable
{
    private const int FieldWidth = 84;

    /// <summary>Steps from the building's own cell, x + 84 * y, sorted by x and then by y; null for none.</summary>
    public int[]? Data { get; set; }

    public Offset<HitboxData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        VectorOffset cells = default;
        if (Data is { Length: > 0 })
        {
            Array.Sort(Data, (a, b) => (a % FieldWidth, a).CompareTo((b % FieldWidth, b)));
            cells = HitboxData.CreateDataVector(fbb, Data);
        }
        var hitbox = HitboxData.CreateHitboxData(fbb, cells);
        if (finalize)
            HitboxData.FinishHitboxDataBuffer(fbb, hitbox);
        return hitbox;
    }

    public void Deserialize(HitboxData data) => Data = data.DataLength > 0 ? FlatArray.ReadNumbers<int>(data.GetDataBytes()) : null;

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
