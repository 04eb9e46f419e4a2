/*
 * Checks when coroutines and delayed calls continue and how they end. Local iterator functions run
 * on a host component and add words to a shared list while the world is stepped, and TakeEntries
 * returns and clears that list. The order of the words therefore shows the order of execution, and
 * taking them after each step shows the frame. Words added in finally blocks show that a coroutine
 * was really cleaned up.
 */
using System.Collections;

namespace Tovari.Engine.Tests;

public sealed class CoroutineTests : IDisposable
{
    private readonly World world = new();
    private readonly LifecycleRecorder host;
    private readonly List<string> entries = [];

    /// <summary>
    /// Field initializers run before the constructor body, so the world exists when the host is
    /// created.
    /// </summary>
    public CoroutineTests() => host = new SceneObject("host").AddComponent<LifecycleRecorder>();

    public void Dispose() => world.Dispose();

    private string TakeEntries()
    {
        var text = string.Join(" ", entries);
        entries.Clear();
        return text;
    }

    [Fact]
    public void A_coroutine_runs_its_first_step_immediately_and_then_one_per_frame()
    {
        IEnumerator Count()
        {
            for (var i = 0; i < 3; i++)
            {
                entries.Add(i.ToString());
                yield return null;
            }
        }

        // The coroutine starts in the middle of a frame. Its first step runs within
        // StartCoroutine, and the second must wait for the next frame even so.
        host.RunInHook = hook => { if (hook == "start") host.StartCoroutine(Count()); };
        world.Step();
        Assert.Equal("0", TakeEntries());
        world.Step();
        Assert.Equal("1", TakeEntries());
    }

    [Fact]
    public void Coroutines_can_share_a_wait_object_that_follows_the_time_scale()
    {
        var second = new WaitSeconds(1);
        IEnumerator Wait(string name, object wait)
        {
            yield return wait;
            entries.Add(name);
        }

        host.StartCoroutine(Wait("a", second));
        host.StartCoroutine(Wait("real", new WaitRealSeconds(1)));
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        // This starts half a second after "a" with the same wait object, so the elapsed time has
        // to be kept for each coroutine and not in the object.
        host.StartCoroutine(Wait("b", second));
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        Assert.Equal("a real", TakeEntries());
        // "b" has waited half of its second. It must stand still during this second and need
        // another half afterwards.
        Time.Scale = 0;
        for (var i = 0; i < 20; i++)
            world.Step(0.05f);
        Assert.Equal("", TakeEntries());
        Time.Scale = 1;
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        Assert.Equal("b", TakeEntries());
    }

    [Fact]
    public void A_coroutine_that_stops_itself_finishes_its_step_and_runs_finally_blocks()
    {
        IEnumerator Inner()
        {
            try
            {
                yield return null;
                // Stopping cannot interrupt code that is running, so the step goes on to its next
                // yield. Then the finally blocks run, the inner one first.
                host.StopAllCoroutines();
                entries.Add("rest of step");
                yield return null;
                entries.Add("never");
            }
            finally
            {
                entries.Add("inner");
            }
        }

        IEnumerator Outer()
        {
            try
            {
                yield return Inner();
            }
            finally
            {
                entries.Add("outer");
            }
        }

        var routine = host.StartCoroutine(Outer());
        world.Step();
        Assert.Equal("rest of step inner outer", TakeEntries());
        Assert.False(routine.IsRunning);
    }

    [Theory]
    [InlineData("deactivate", true)]
    [InlineData("destroy", true)]
    [InlineData("disable", false)]
    public void Deactivating_or_destroying_the_host_ends_coroutines_but_disabling_does_not(string how, bool ends)
    {
        IEnumerator Forever()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                // The loop has no exit of its own, so this entry appears just when the engine
                // disposes the iterator.
                entries.Add("cleaned");
            }
        }

        host.StartCoroutine(Forever());
        if (how == "deactivate")
            host.SceneObject.SetActive(false);
        if (how == "destroy")
            Scene.Destroy(host.SceneObject);
        if (how == "disable")
            host.Enabled = false;
        world.Step();
        Assert.Equal(ends ? "cleaned" : "", TakeEntries());
    }

    [Fact]
    public void WaitEndOfFrame_continues_after_drawing_in_the_same_frame()
    {
        IEnumerator Wait()
        {
            yield return WaitEndOfFrame.Instance;
            entries.Add("end");
            yield return null;
            entries.Add("next");
        }

        // A callback in the drawing stage marks the moment of drawing. "end" must follow it, while
        // a plain yield return null continues before it.
        world.AddToStage(FrameStage.Draw, () => entries.Add("draw"));
        host.StartCoroutine(Wait());
        world.Step();
        Assert.Equal("draw end", TakeEntries());
        world.Step();
        Assert.Equal("next draw", TakeEntries());
    }

    [Fact]
    public void Delayed_calls_continue_on_inactive_objects_and_end_with_their_component()
    {
        host.InvokeRepeating(Tick, 0.1f, 0.1f);
        host.SceneObject.SetActive(false);
        // Six steps of 0.05 seconds reach 0.3, which makes three ticks, although the object is
        // inactive.
        for (var i = 0; i < 6; i++)
            world.Step(0.05f);
        Assert.Equal("tick tick tick", TakeEntries());
        // Cancelling goes by the name of the method, while the call was set up with the method
        // itself.
        host.CancelInvoke(nameof(Tick));
        host.Invoke(Tick, 0.05f);
        // Destroys the component before its call is due, so the call must be dropped.
        Scene.Destroy(host);
        world.Step(0.05f);
        world.Step(0.05f);
        Assert.Equal("", TakeEntries());
    }

    [Fact]
    public void An_exception_in_a_wait_or_finally_block_ends_only_its_coroutine()
    {
        // Covers two failures: with a BrokenWait, checking the wait throws, and with null, the
        // wait succeeds but the finally block throws.
        IEnumerator Wait(object? wait)
        {
            try
            {
                yield return wait;
            }
            finally
            {
                entries.Add("cleaned");
                if (wait == null)
                    throw new InvalidOperationException("clean-up");
            }
        }

        IEnumerator Follow(Coroutine other)
        {
            yield return other;
            entries.Add("followed");
        }

        var broken = host.StartCoroutine(Wait(new BrokenWait()));
        host.StartCoroutine(Follow(broken));
        host.StartCoroutine(Follow(host.StartCoroutine(Wait(null))));
        world.Step();
        world.Step();
        Assert.False(broken.IsRunning);
        // Each follower continues after the clean-up, so a coroutine that failed counts as ended
        // for those that wait for it.
        Assert.Equal("cleaned followed cleaned followed", TakeEntries());
    }

    [Fact]
    public void A_finally_block_can_start_the_coroutine_again()
    {
        IEnumerator RunAndRestart()
        {
            entries.Add("run");
            try
            {
                yield return null;
            }
            finally
            {
                // The limit keeps the test finite if StopAllCoroutines also stops coroutines that
                // are started during the clean-up. Expected are two runs, with the second one
                // still going.
                if (entries.Count < 9)
                    host.StartCoroutine(RunAndRestart());
            }
        }

        host.StartCoroutine(RunAndRestart());
        host.StopAllCoroutines();
        Assert.Equal("run run", TakeEntries());
    }

    [Fact]
    public void The_last_value_of_a_nested_routine_can_be_read_after_it_has_ended()
    {
        IEnumerator Ask()
        {
            yield return null;
            yield return "answer";
        }

        IEnumerator Outer()
        {
            var asked = Ask();
            yield return asked;
            // The iterator has ended by now, but Current still holds the value that it yielded
            // last.
            entries.Add($"{asked.Current}");
        }

        host.StartCoroutine(Outer());
        for (var i = 0; i < 3; i++)
            world.Step();
        Assert.Equal("answer", TakeEntries());
    }

    [Fact]
    public void A_coroutine_continues_in_the_frame_in_which_the_awaited_one_ends()
    {
        IEnumerator Build(string name, int depth)
        {
            // The inner coroutine takes its first step before the outer one begins to wait. In the
            // second frame it ends with "after a+", and "a" follows without another frame's delay.
            yield return depth > 0 ? host.StartCoroutine(Build(name + "+", depth - 1)) : null;
            entries.Add(name);
            yield return null;
            entries.Add("after " + name);
        }

        host.StartCoroutine(Build("a", 1));
        world.Step();
        Assert.Equal("a+", TakeEntries());
        world.Step();
        Assert.Equal("after a+ a", TakeEntries());
        world.Step();
        Assert.Equal("after a", TakeEntries());
    }

    private sealed class BrokenWait : WaitCondition
    {
        public override bool keepWaiting => throw new InvalidOperationException("wait");
    }

    [Fact]
    public void Waiting_in_a_loop_for_empty_coroutines_does_not_freeze_the_game()
    {
        var ready = false;

        IEnumerator Poll()
        {
            yield break;
        }

        IEnumerator Wait()
        {
            // Poll ends at once. If waiting for it took no time, this loop would never leave its
            // first step, so each pass has to cost a frame.
            while (!ready)
                yield return Poll();
            entries.Add("ready");
        }

        host.StartCoroutine(Wait());
        world.Step();
        Assert.Equal("", TakeEntries());
        ready = true;
        world.Step();
        Assert.Equal("ready", TakeEntries());
    }

    /// <summary>
    /// CancelInvoke finds this by nameof(Tick), so it has to be a method of the class; a local
    /// function's delegate would carry a different name.
    /// </summary>
    private void Tick() => entries.Add("tick");
}
