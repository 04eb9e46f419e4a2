/*
 * Tests tweens of position, scale, colour and plain values, as well as shakes, easings and curves.
 * Tests start a tween on the shared object, step the world by chosen frame times and compare the
 * resulting value with one calculated by hand. Unlike a clip, a tween already advances in the
 * first frame after its start. A duration of 0 or a call of Finish applies the end value without
 * any frame.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    private readonly World world = new();
    private readonly SceneObject it = new("it");
    private int finishedCount;

    public void Dispose() => world.Dispose();

    private float X => it.Transform.LocalPosition.X;

    [Fact]
    public void Begin_reuses_a_running_tween_and_starts_from_the_current_value()
    {
        var tween = TweenPosition.Begin(it, 1, new Vector3(10, 0, 0));
        world.Step(0.05f);
        world.Step(0.05f);
        Assert.Equal(1, X, 3);

        // This handler is added before the second Begin, so the count of 1 below also shows that
        // reusing a tween keeps its handlers.
        tween.Finished += () => finishedCount++;
        Assert.Same(tween, TweenPosition.Begin(it, 0.1f, new Vector3(2, 0, 0)));
        // The reused tween runs from 1 to 2 in 0.1 s, so half of that time gives 1.5. The next
        // frame exceeds the duration by 0.01 s, but the value stops exactly at 2.
        world.Step(0.05f);
        Assert.Equal(1.5f, X, 3);
        world.Step(0.06f);
        Assert.Equal((2f, 1, false), (X, finishedCount, tween.Enabled));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Animators_override_tweens_whichever_was_used_first(bool animatorFirst)
    {
        var (other, plan) = (new SceneObject("other"), AnimatorDefinition.Parse("<Animator><state name=\"A\"><move pos.x=\"50\"/></state></Animator>"));
        // The other object only determines which of the two component types the world sees first.
        // The object under test gets both in the same order in either case, and its animator must
        // win each time.
        if (animatorFirst)
            other.AddComponent<Animator>().Plan = plan;
        else
            TweenPosition.Begin(other, 1, Vector3.One);
        it.AddComponent<Animator>().Plan = plan;
        TweenPosition.Begin(it, 1, new Vector3(10, 0, 0));
        world.Step();
        world.Step();
        Assert.Equal(50, X);
    }

    [Fact]
    public void A_tween_of_zero_duration_ends_immediately_even_on_inactive_objects()
    {
        it.SetActive(false);
        TweenPosition.Begin(it, 0, new Vector3(7, 0, 0));
        Assert.Equal(7, X);
        var tween = TweenPosition.Begin(it, 1, new Vector3(9, 0, 0));
        // Finish is called before the handler is added, so the count of 0 below concerns only the
        // last Begin.
        tween.Finish();
        Assert.Equal(9, X);

        // Begin resets the delay, loop and ease of an existing tween. If it sets the end value immediately, it calls no handlers.
        tween.Finished += () => finishedCount++;
        (tween.Delay, tween.Loop, tween.Ease) = (1, TweenLoop.PingPong, Ease.BackOut);
        TweenPosition.Begin(it, 0, new Vector3(7, 0, 0));
        Assert.Equal((7f, TweenLoop.Once, Ease.Linear, 0), (X, tween.Loop, tween.Ease, finishedCount));
    }

    [Fact]
    public void Tweens_stop_at_time_scale_0_unless_they_ignore_it()
    {
        Time.Scale = 0;
        // The flag is set after Begin and still counts, because time passes only in Step. The
        // scale tween lacks the flag and stays at 1.
        TweenPosition.Begin(it, 0.1f, Vector3.UnitX).IgnoreTimeScale = true;
        TweenScale.Begin(it, 0.1f, Vector3.Zero);
        world.Step(0.2f);
        Assert.Equal((1f, 1f), (X, it.Transform.LocalScale.X));
    }

    [Fact]
    public void A_long_frame_does_not_finish_tweens_that_ignore_the_time_scale()
    {
        var shown = 0f;
        TweenPosition.Begin(it, 1, Vector3.UnitX).IgnoreTimeScale = true;
        ValueTween.Start(it, 0, 1, 1, v => shown = v, ignoreTimeScale: true);
        // A frame of 5 s counts as only 0.1 s for these tweens, so a hitch, such as one caused by
        // loading, doesn't skip the whole animation.
        world.Step(5);
        Assert.Equal(0.1f, X, 3);
        Assert.Equal(0.1f, shown, 3);
    }

    [Fact]
    public void Reversed_tweens_end_at_the_start_and_ping_pong_tweens_never_end()
    {
        var tween = TweenPosition.Begin(it, 1, Vector3.UnitX);
        tween.Finish();
        tween.PlayReverse();
        // 1.2 s is more than the duration of 1 s, so rounding errors in the added frame times
        // can't leave the tween unfinished.
        for (var i = 0; i < 12; i++)
            world.Step(0.1f);
        Assert.Equal((0f, false), (X, tween.Enabled));

        tween.Loop = TweenLoop.PingPong;
        tween.PlayForward();
        // After 1 s the tween turns around at 1, and the remaining 0.5 s bring it back to 0.5.
        for (var i = 0; i < 15; i++)
            world.Step(0.1f);
        Assert.Equal((0.5f, true), (MathF.Round(X, 3), tween.Enabled));
    }

    [Fact]
    public void Colour_tweens_change_renderers_and_widgets_that_have_their_own_panel()
    {
        it.AddComponent<Panel>();
        var widget = it.AddComponent<ColorWidget>();
        var renderer = new SceneObject("tree").AddComponent<SpriteRenderer>();
        // The object has both a panel and a widget, and the colour must reach the widget. On the
        // renderer, the alpha tween must keep the black set before it.
        TweenColor.Begin(it, 0, Color.Black);
        TweenColor.Begin(renderer.SceneObject, 0, Color.Black);
        TweenAlpha.Begin(renderer.SceneObject, 0, 0.5f);
        Assert.Equal((Color.Black, Color.Black.WithAlpha(0.5f)), (widget.Color, renderer.Color));
    }

    [Fact]
    public void The_curve_of_a_tween_is_applied_to_the_eased_value()
    {
        var tween = TweenPosition.Begin(it, 1, Vector3.UnitX);
        (tween.Ease, tween.Curve) = (Ease.QuadIn, Curve.Parse("0:0 ~0.5:1 ~1:0"));
        // QuadIn turns 0.5 into 0.25, where the curve is at 0.5. In the opposite order, the curve
        // would give 1 and the ease would leave it at 1.
        tween.SetFactor(0.5f);
        Assert.Equal(0.5f, X, 4);
    }

    [Fact]
    public void ValueTween_makes_no_calls_after_its_owner_is_destroyed()
    {
        var shown = new List<float>();
        ValueTween.Start(it, 0, 10, 0.1f, shown.Add, () => finishedCount++);
        world.Step(0.05f);
        world.Step(0.06f);
        Assert.Equal([5, 10], shown);
        Assert.Equal(1, finishedCount);

        ValueTween.Start(it, 0, 10, 0.1f, shown.Add, () => finishedCount++);
        // The object is destroyed before the second tween has had a frame, so neither its setter
        // nor its end handler may add to the counts.
        Scene.Destroy(it);
        world.Step(1);
        Assert.Equal((2, 1), (shown.Count, finishedCount));
    }

    [Fact]
    public void Repeated_shakes_return_the_object_to_its_exact_position()
    {
        it.Transform.LocalPosition = new Vector3(0.1f, 0.7f, 0.3f);
        for (var i = 0; i < 20; i++)
        {
            // Each shake starts while the previous one is still displacing the object, so it must
            // keep the original resting position. Taking the current position instead would make
            // the object drift.
            Shake.Begin(it, new Vector3(0.37f, 0.11f, 0), 5, 0.3f);
            world.Step(0.033f);
            world.Step(0.033f);
        }
        Assert.NotEqual(new Vector3(0.1f, 0.7f, 0.3f), it.Transform.LocalPosition);
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        // Compared without a tolerance: adding and subtracting offsets would leave rounding errors
        // in these numbers, so the position must be stored and restored.
        Assert.Equal(new Vector3(0.1f, 0.7f, 0.3f), it.Transform.LocalPosition);
    }

    [Fact]
    public void Shakes_stop_at_time_scale_0_unless_they_ignore_it()
    {
        Time.Scale = 0;
        var shake = Shake.Begin(it, Vector3.UnitX, 1, 0.4f);
        world.Step(0.1f);
        Assert.Equal(Vector3.Zero, it.Transform.LocalPosition);
        shake.IgnoreTimeScale = true;
        world.Step(0.1f);
        // The frame at time scale 0 didn't count, so 0.1 s of 0.4 s have passed. The result is the
        // strength of 1 times the remaining three quarters.
        Assert.Equal(0.75f, it.Transform.LocalPosition.X, 4);
    }

    [Fact]
    public void Easings_go_from_0_to_1_and_curves_interpolate_their_keys()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.Apply(0), 4);
            Assert.Equal(1, ease.Apply(1), 4);
        }
        var curve = Curve.Parse("0:0 ~0.5:2 =1:1");
        // "~" interpolates linearly from the previous key, so 0.25 gives 1. "=" holds the previous
        // value until its key is reached, so 0.9 still gives 2 and only 1 gives 1.
        Assert.Equal([0, 1, 2, 2, 1], new[] { 0, 0.25f, 0.5f, 0.9f, 1 }.Select(curve.At));
        Assert.Equal("0:0 ~0.5:2 =1:1", curve.ToString());
    }
}
