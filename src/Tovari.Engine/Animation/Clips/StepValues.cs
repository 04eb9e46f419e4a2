namespace Tovari.Engine;

/// <summary>
/// Values that aren't interpolated, such as texts, sprites and bools. They are written when the current key changes, not in every frame.
/// </summary>
internal sealed class StepValues(float[] times, List<TemplateValue> values, Action<EngineObject, object?> write) : TrackValues
{
    public override void Write(EngineObject owner, float time, ref int writtenKeyIndex)
    {
        var key = -1;
        while (key + 1 < times.Length && times[key + 1] <= time)
            key++;
        if (key == writtenKeyIndex)
            return;
        writtenKeyIndex = key;
        if (key >= 0)
            write(owner, values[key].Make([]));
    }
}
