namespace Tovari.Engine;

/// <summary>Values that change at their keys and are left alone before and between them: texts, pictures, switches.</summary>
internal sealed class StepValues(float[] times, List<TemplateValue> values, Action<EngineObject, object?> write) : TrackValues
{
    public override void Write(EngineObject owner, float time, ref int shown)
    {
        var key = -1;
        while (key + 1 < times.Length && times[key + 1] <= time)
            key++;
        if (key == shown)
            return;
        shown = key;
        if (key >= 0)
            write(owner, values[key].Make([]));
    }
}
