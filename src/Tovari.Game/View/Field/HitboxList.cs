using Tovari.Engine;

namespace Tovari;

/// <summary>The cells that a building's picture covers: the building's own cells and those hidden behind it.</summary>
public class HitboxList : IFlatSerializable<HitboxData>, IBaseFlatSerializable
{
    private const int FieldWidth = Field.EXPECTED_WIDTH;

    /// <summary>How much higher on the screen the cell (x + 1, y + 1) is than the cell (x, y), in world units.</summary>
    private const float RowHeight = 2.437f;

    // Entry i is the number of covered cells (see Data) that are at most i columns to the right of the building's position.
    private int[] overflowAvoidanceData = [];

    private VKBuildingType buildingType;

    /// <summary>The building's <see cref="MapElement.GetDisplayClass"/> for which the list was loaded.</summary>
    private int level;

    /// <summary>
    /// Offsets from the building's <see cref="MapElement.MapPosition"/>, as x + 84 * y, sorted by x, then by y. Null if there are none.
    /// </summary>
    public int[]? Data { get; set; }

    private static Dictionary<int, HitboxList> LoadedLists => World.Current.State<Cache>();

    /// <summary>
    /// Loads the file for the type and display class or, if it doesn't exist, for the type alone. Returns an empty list if neither exists.
    /// </summary>
    public static HitboxList Load(VKBuildingType buildingType, int displayClass)
    {
        var id = (int)buildingType + displayClass;
        if (LoadedLists.TryGetValue(id, out var cached))
            return cached;
        var list = Read(buildingType, displayClass) ?? Read(buildingType, 0) ?? new HitboxList();
        (list.buildingType, list.level) = (buildingType, displayClass);
        return LoadedLists[id] = list;
    }

    /// <summary>Calculates the covered cells from the size of the ground and the height of the picture.</summary>
    public static HitboxList Calculate(int width, int height, Sprite? picture)
    {
        // The picture's pivot is the centre of the ground. The far corner of the ground is (width + height) / 4 rows above it.
        var rows = picture == null ? 0 : Math.Max((int)MathF.Ceiling(picture.Bounds.Max.Y / RowHeight - (width + height) / 4f), 0);
        // Negative, because the ids of loaded lists are positive.
        var id = -1 - (width + FieldWidth * (height + FieldWidth * rows));
        if (LoadedLists.TryGetValue(id, out var cached))
            return cached;
        var cells = new SortedSet<(int X, int Y)>();
        for (var step = 0; step <= rows; step++)
        {
            for (var x = 0; x < width; x++)
            {
                for (var y = 0; y < height; y++)
                    cells.Add((x + step, y + step));
            }
        }
        var list = new HitboxList { Data = [.. cells.Select(static cell => cell.X + FieldWidth * cell.Y)] };
        list.CountOffsetsUpToEachColumn();
        return LoadedLists[id] = list;
    }

    /// <summary>Returns the number of offsets before the first one beyond the last column, for a building in column <paramref name="x"/>.</summary>
    public int GetLengthAtX(int x)
    {
        var columnsToEdge = FieldWidth - 1 - x;
        return columnsToEdge < overflowAvoidanceData.Length ? overflowAvoidanceData[columnsToEdge] : Data?.Length ?? 0;
    }

    public Offset<HitboxData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        VectorOffset cells = default;
        if (Data is { Length: > 0 })
        {
            Array.Sort(Data, static (a, b) => (a % FieldWidth, a).CompareTo((b % FieldWidth, b)));
            cells = HitboxData.CreateDataVector(fbb, Data);
        }
        var hitbox = HitboxData.CreateHitboxData(fbb, cells);
        if (finalize)
            HitboxData.FinishHitboxDataBuffer(fbb, hitbox);
        return hitbox;
    }

    public void Deserialize(HitboxData data)
    {
        Data = data.DataLength > 0 ? FlatArray.ToNumbers<int>(data.GetDataBytes()) : null;
        CountOffsetsUpToEachColumn();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>Tries to save the list. Always fails and logs a warning, because the game can't write its assets.</summary>
    public void Save()
    {
        var filename = GetFilename(buildingType, level);
        if (!FileUtils.SaveForTextAssetsBytes(filename, SerializeRoot().AsSpan().ToArray()))
            LogService.LogWarning($"Error when saving hitbox data at [{filename}]!");
    }

    private static string GetFilename(VKBuildingType type, int displayClass)
        => string.Format(GameEnvironment.HitboxDataPath, type + (displayClass == 0 ? "" : displayClass.ToString()));

    private static HitboxList? Read(VKBuildingType type, int displayClass)
        => FileUtils.LoadTextMasterBytes(GetFilename(type, displayClass), out var data, silent: true)
            && SerializeUtils.DeserializeObject<HitboxList>(new MemoryStream(data!), out var list) ? list : null;

    private void CountOffsetsUpToEachColumn()
    {
        if (Data is not { Length: > 0 } offsets)
            return;
        overflowAvoidanceData = new int[offsets[^1] % FieldWidth];
        var column = 0;
        for (var i = 0; i < offsets.Length; i++)
        {
            for (; column < offsets[i] % FieldWidth; column++)
                overflowAvoidanceData[column] = i;
        }
    }

    private class Cache : Dictionary<int, HitboxList>;
}
