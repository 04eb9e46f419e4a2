using Tovari.Engine;

namespace Tovari;

/// <summary>The cells that a building's picture covers: its own, and those behind it that it hides.</summary>
public class HitboxList : IFlatSerializable<HitboxData>, IBaseFlatSerializable
{
    private const int FieldWidth = Field.EXPECTED_WIDTH;

    /// <summary>A step of one cell both ways goes up so far on the screen, in units of the world.</summary>
    private const float RowHeight = 2.437f;

    // Entry i counts the steps that go at most i cells to the right.
    private int[] overflowAvoidanceData = [];

    private VKBuildingType buildingType;

    /// <summary>The display class of the building that it was loaded for.</summary>
    private int level;

    /// <summary>Steps from the building's own cell, x + 84 * y, sorted by x and then by y; null for none.</summary>
    public int[]? Data { get; set; }

    private static Dictionary<int, HitboxList> Known => World.Current.State<Cache>();

    /// <summary>The file of the building's type and look, or of the type alone. Without one the list is empty.</summary>
    public static HitboxList Load(VKBuildingType buildingType, int displayClass)
    {
        var id = (int)buildingType + displayClass;
        if (Known.TryGetValue(id, out var known))
            return known;
        var list = Read(buildingType, displayClass) ?? Read(buildingType, 0) ?? new HitboxList();
        (list.buildingType, list.level) = (buildingType, displayClass);
        return Known[id] = list;
    }

    /// <summary>What a picture of that ground plan hides, by its height. Levels of a building differ in it.</summary>
    public static HitboxList Cover(int width, int height, Sprite? picture)
    {
        // The pivot is the middle of the ground plan; its far corner lies this many rows above.
        var rows = picture == null ? 0 : Math.Max((int)MathF.Ceiling(picture.Bounds.Max.Y / RowHeight - (width + height) / 4f), 0);
        // Types have positive numbers.
        var id = -1 - (width + FieldWidth * (height + FieldWidth * rows));
        if (Known.TryGetValue(id, out var known))
            return known;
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
        list.CountColumns();
        return Known[id] = list;
    }

    /// <summary>How many of the steps stay on the field when the building begins in that column; they come first.</summary>
    public int GetLengthAtX(int x)
    {
        var free = FieldWidth - 1 - x;
        return free < overflowAvoidanceData.Length ? overflowAvoidanceData[free] : Data?.Length ?? 0;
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
        Data = data.DataLength > 0 ? FlatArray.ReadNumbers<int>(data.GetDataBytes()) : null;
        CountColumns();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>For tools that may write assets; the game itself can't.</summary>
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

    private void CountColumns()
    {
        if (Data is not { Length: > 0 } steps)
            return;
        overflowAvoidanceData = new int[steps[^1] % FieldWidth];
        var column = 0;
        for (var i = 0; i < steps.Length; i++)
        {
            for (; column < steps[i] % FieldWidth; column++)
                overflowAvoidanceData[column] = i;
        }
    }

    private class Cache : Dictionary<int, HitboxList>;
}
