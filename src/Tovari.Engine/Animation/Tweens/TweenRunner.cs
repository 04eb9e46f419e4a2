namespace Tovari.Engine;

/// <summary>Steps the tweens that are switched on, in the order in which they were.</summary>
internal sealed class TweenRunner : WorldModule
{
    private readonly List<Tween?> running = [];
    private readonly List<ValueTween> values = [];

    protected internal override void Attach() => World.At(FrameStage.Animation, Step);

    public void Add(Tween tween) => running.Add(tween);

    public void Remove(Tween tween)
    {
        var index = running.IndexOf(tween);
        if (index >= 0)
            running[index] = null;
    }

    public void Add(ValueTween value) => values.Add(value);

    private void Step()
    {
        // Finish handlers start further tweens: those wait for the next frame.
        for (int i = 0, count = running.Count; i < count; i++)
        {
            var tween = running[i];
            if (tween.Exists())
                Guard.Run(tween, t => t.Step(World.Clock));
        }
        running.RemoveAll(static t => t == null);

        for (int i = 0, count = values.Count; i < count; i++)
            values[i].Step(World.Clock);
        values.RemoveAll(static v => !v.IsRunning);
    }
}
