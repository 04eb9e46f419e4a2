using System.Numerics;
using Newtonsoft.Json;

namespace Tovari;

/// <summary>
/// Inputs as five columns of numbers, in the format in which they are stored and sent. Except for the types, each value is stored as the difference
/// from the previous value of its column. A queue is either written or read, and can only be read once.
/// </summary>
[WireType]
public class ControlEventQueue
{
    [JsonProperty("f")] private readonly List<int> frames = [];
    [JsonProperty("t")] private readonly List<int> types = [];
    [JsonProperty("1")] private readonly List<long> params1 = [];
    [JsonProperty("2")] private readonly List<int> params2 = [];
    [JsonProperty("3")] private readonly List<int> params3 = [];

    // The last value written to each column except the types.
    [JsonIgnore] private int prevFrame;
    [JsonIgnore] private long prevP1;
    [JsonIgnore] private int prevP2;
    [JsonIgnore] private int prevP3;

    [JsonIgnore] private int readPos;
    [JsonIgnore] private int readP1Pos;
    [JsonIgnore] private int readP2Pos;
    [JsonIgnore] private int readP3Pos;

    public readonly record struct ControlEventData(int frame, ControlEventType type, long? longParam, int? intParam1, int? intParam2);

    public void Push(ControlEvent ev)
    {
        var data = ev.GetData();
        types.Add((int)data.type);
        Write(frames, data.frame, ref prevFrame);
        if (data.longParam is { } longParam)
            Write(params1, longParam, ref prevP1);
        if (data.intParam1 is { } intParam1)
            Write(params2, intParam1, ref prevP2);
        if (data.intParam2 is { } intParam2)
            Write(params3, intParam2, ref prevP3);
    }

    /// <summary>Returns the next input; null after the last one.</summary>
    public ControlEvent? Pop()
    {
        if (readPos >= types.Count)
            return null;
        var ev = ControlEvent.Create((ControlEventType)types[readPos]);
        ev.FillFromQueue(this);
        return ev;
    }

    /// <summary>Reads the data of the current input. The arguments select the columns that its type uses.</summary>
    public ControlEventData PopData(bool longParam, bool intParam1, bool intParam2)
    {
        var type = (ControlEventType)types[readPos];
        return new(
            Read(frames, ref readPos),
            type,
            longParam ? Read(params1, ref readP1Pos) : null,
            intParam1 ? Read(params2, ref readP2Pos) : null,
            intParam2 ? Read(params3, ref readP3Pos) : null);
    }

    public void Clear()
    {
        frames.Clear();
        types.Clear();
        params1.Clear();
        params2.Clear();
        params3.Clear();
        (prevFrame, prevP1, prevP2, prevP3) = (0, 0, 0, 0);
        (readPos, readP1Pos, readP2Pos, readP3Pos) = (0, 0, 0, 0);
    }

    private static void Write<T>(List<T> column, T value, ref T previous) where T : IBinaryInteger<T>
    {
        column.Add(value - previous);
        previous = value;
    }

    /// <summary>Reads a value and adds it to the next entry, because entries are stored as differences from the previous value.</summary>
    private static T Read<T>(List<T> column, ref int position) where T : IBinaryInteger<T>
    {
        var value = column[position++];
        if (position < column.Count)
            column[position] += value;
        return value;
    }
}
