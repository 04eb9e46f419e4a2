namespace Tovari;

/// <summary>Serializes the field. Walls are sorted by id, and get new ids when they are deserialized.</summary>
public partial class Field
{
    // Each wall is serialized as one number: the position in the lower 24 bits, the level in the upper 8 bits.
    private const int WALL_POSITION_MASK = 0xFFFFFF;
    private const int WALL_LEVEL_SHIFT = 24;

    /// <summary>Maximum number of elements, because even the smallest ones take four cells. Only damaged records have more.</summary>
    private const int MAX_ELEMENTS = EXPECTED_WIDTH * EXPECTED_HEIGHT / 4;

    public Offset<FieldData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var elements = FlatArray.Serialize(fbb, mapElements.FindAll(element => element.MapType != MapType.Wall));
        var elementVector = FieldData.CreateMapElementsVector(fbb, elements);
        var wallVector = FieldData.CreateWallDataVector(fbb, CreateWallData());
        var offset = FieldData.CreateFieldData(fbb, width, height, elementVector, lastObstacleAddedTime.ToBinary(), wallVector,
            mapElementSequence, IsFreezeResources);
        if (finalize)
            FieldData.FinishFieldDataBuffer(fbb, offset);
        return offset;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public void Deserialize(FieldData data) => Deserialize(data, null);

    public void Deserialize(FieldData fieldData, Player? player)
    {
        (width, height) = (fieldData.Width, fieldData.Height);
        // Old records with smaller fields are valid.
        if (width is < 1 or > EXPECTED_WIDTH || height is < 1 or > EXPECTED_HEIGHT)
            throw RecordVerifier.CreateError(nameof(FieldData), $"has an invalid size: {width} × {height}");
        lastObstacleAddedTime = DateTime.FromBinary(fieldData.LastObstacleAddedTime);
        Element = CardElement.None;
        var wallData = FlatArray.ToNumbers<int>(fieldData.GetWallDataBytes());
        IsFreezeResources = fieldData.IsFreezeResources;

        var count = (long)fieldData.MapElementsLength + wallData.Length;
        if (count > MAX_ELEMENTS)
            throw RecordVerifier.CreateError(nameof(FieldData), $"has {count} elements, which is too many");
        var list = new List<MapElement>((int)count);
        for (var i = 0; i < fieldData.MapElementsLength; i++)
        {
            var data = fieldData.GetMapElements(i)!;
            var element = MapElement.CreateFromData(data, this);
            element.DeserializeSpecialization(null, data);
            list.Add(element);
        }
        mapElementSequence = fieldData.MapElementSequence;
        if (width != EXPECTED_WIDTH || height != EXPECTED_HEIGHT)
            ConvertLayout(list, wallData);
        CreateWallsFromWallData(list, wallData);
        list.ForEach(CheckPosition);
        RestartWithMapElementList(list, false);
    }

    private int[] CreateWallData() =>
    [
        // Leaves out walls that aren't paid for yet. The numbers don't contain this state, so such walls would be read as finished ones.
        .. mapElements.OfType<Wall>().Where(wall => !wall.RequiresPurchase())
            .OrderBy(wall => wall.ObjectId).Select(wall => wall.MapPosition | wall.Level << WALL_LEVEL_SHIFT),
    ];

    private void CreateWallsFromWallData(List<MapElement> list, int[] wallData)
    {
        foreach (var entry in wallData)
        {
            var id = MapElement.GetId(MapType.Wall, entry >>> WALL_LEVEL_SHIFT, 0);
            var wall = MapElement.CreateUnplaced(this, id, entry & WALL_POSITION_MASK);
            wall.ObjectId = FieldElement.GetNextIdMapElem(this, list, wall);
            wall.SetSequenceId(this);
            list.Add(wall);
        }
    }

    /// <summary>
    /// Returns the list without elements that only exist in battles or aren't bought yet. Updates the others from their master records, and moves
    /// them to even cells.
    /// </summary>
    public List<MapElement> CleanMapElements(List<MapElement> list)
    {
        var clean = new List<MapElement>(list.Count);
        foreach (var element in list)
        {
            if (element.MapType is MapType.HQ or MapType.TeslaTower || element.RequiresPurchase())
                continue;
            element.LoadFromMaster();
            element.Sanitize();
            clean.Add(element);
        }
        return clean;
    }

    private void CheckPosition(MapElement element)
    {
        if (!element.IsPositionWithinMap(element.MapPosition))
            throw RecordVerifier.CreateError(element.ToString(), "is outside its field");
    }
}
