/*
 * Steps both kinds of tween in the Tweens stage of the frame. A Tween adds and removes itself when
 * it is enabled or disabled, whereas a ValueTween is dropped here.
 */
namespace Tovari.Engine;

/// <summary>Advances all running tweens each frame, then all value tweens.</summary>
internal sealed class TweenRunner : WorldModule
{
    private readonly UpdateList<Tween> tweens;
    private readonly UpdateList<ValueTween> valueTweens;

    public TweenRunner()
    {
        tweens = new UpdateList<Tween>(t => t.Step(World.Clock));
        valueTweens = new UpdateList<ValueTween>(Step);
    }

    protected internal override void Attach() => World.AddToStage(FrameStage.Tweens, Step);

    public void Add(Tween tween) => tweens.Add(tween);

    public void Remove(Tween tween) => tweens.Remove(tween);

    public void Add(ValueTween value) => valueTweens.Add(value);

    private void Step()
    {
        tweens.Run();
        valueTweens.Run();
    }

    /// <summary>
    /// Checks IsRunning after the step, so a value tween that ends in this step leaves the list in
    /// the same frame.
    /// </summary>
    private void Step(ValueTween value)
    {
        value.Step(World.Clock);
        if (!value.IsRunning)
            valueTweens.Remove(value);
    }
}
