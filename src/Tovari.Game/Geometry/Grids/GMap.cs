namespace Tovari;

/// <summary>
/// A grid of cells in one row-major array: the index of a cell is x + y × width, x growing to the right, y downwards.
/// </summary>
public partial class GMap<T>
{
    /// <summary>Called after a cell was written, also when its value stayed the same.</summary>
    public delegate void MapChangeListener(int position, T oldType, T newType);

    private readonly int width;
    private readonly int height;
    private readonly int halfWidth;
    private readonly T[] rawData;

    public event MapChangeListener? MapChangeObservers;

    public GMap(int width, int height)
        : this(new T[width * height], width, height)
    {
    }

    /// <summary>Shares the given array.</summary>
    public GMap(T[] rawData, int width, int height)
    {
        this.rawData = rawData;
        this.width = width;
        this.height = height;
        halfWidth = width >> 1;
    }

    /// <summary>Copies the cells, not the observers.</summary>
    public GMap(GMap<T> map)
        : this([.. map.rawData], map.width, map.height)
    {
    }

    public int Width => width;

    public int Height => height;

    public T this[int pos]
    {
        get => rawData[pos];
        set => Put(pos, value);
    }

    public T this[VectorInt2 pos]
    {
        get => rawData[GetPosFromVectorInt2(pos)];
        set => Put(GetPosFromVectorInt2(pos), value);
    }

    /// <summary>The cells themselves. Writes to them notify nobody.</summary>
    public T[] GetData() => rawData;

    public T At(int pos) => rawData[pos];

    public void Put(int position, T newType)
    {
        var old = rawData[position];
        rawData[position] = newType;
        MapChangeObservers?.Invoke(position, old, newType);
    }

    /// <summary>Notifies nobody.</summary>
    public void Clear() => Array.Clear(rawData);

    /// <inheritdoc cref="Clear()"/>
    public void Clear(T t) => Array.Fill(rawData, t);
}
