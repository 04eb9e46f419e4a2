using System.Collections;

namespace Tovari.Engine.Tests;

public sealed class CoroutineTests : IDisposable
{
    private readonly World world = new();
    private readonly LifecycleRecorder host;
    private readonly List<string> seen = [];

    public CoroutineTests() => host = new SceneObject("host").AddComponent<LifecycleRecorder>();

    public void Dispose() => world.Dispose();

    private string Take()
    {
        var text = string.Join(" ", seen);
        seen.Clear();
        return text;
    }

    [Fact]
    public void A_coroutine_runs_its_first_step_immediately_and_then_one_per_frame()
    {
        IEnumerator Count()
        {
            for (var i = 0; i < 3; i++)
            {
                seen.Add(i.ToString());
                yield return null;
            }
        }

        host.During = hook => { if (hook == "start") host.StartCoroutine(Count()); };
        world.Step();
        Assert.Equal("0", Take());
        world.Step();
        Assert.Equal("1", Take());
    }

    [Fact]
    public void Coroutines_can_share_a_wait_object_that_follows_the_time_scale()
    {
        var second = new WaitSeconds(1);
        IEnumerator Wait(string name, object wait)
        {
            yield return wait;
            seen.Add(name);
        }

        host.StartCoroutine(Wait("a", second));
        host.StartCoroutine(Wait("real", new WaitRealSeconds(1)));
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        host.StartCoroutine(Wait("b", second));
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        Assert.Equal("a real", Take());
        Time.Scale = 0;
        for (var i = 0; i < 20; i++)
            world.Step(0.05f);
        Assert.Equal("", Take());
        Time.Scale = 1;
        for (var i = 0; i < 10; i++)
            world.Step(0.05f);
        Assert.Equal("b", Take());
    }

    [Fact]
    public void A_coroutine_that_stops_itself_finishes_its_step_and_runs_finally_blocks()
    {
        IEnumerator Inner()
        {
            try
            {
                yield return null;
                host.StopAllCoroutines();
                seen.Add("rest of step");
                yield return null;
                seen.Add("never");
            }
            finally
            {
                seen.Add("inner");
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
                seen.Add("outer");
            }
        }

        var routine = host.StartCoroutine(Outer());
        world.Step();
        Assert.Equal("rest of step inner outer", Take());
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
                seen.Add("cleaned");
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
        Assert.Equal(ends ? "cleaned" : "", Take());
    }

    [Fact]
    public void WaitEndOfFrame_continues_after_drawing_in_the_same_frame()
    {
        IEnumerator Wait()
        {
            yield return WaitEndOfFrame.Instance;
            seen.Add("end");
            yield return null;
            seen.Add("next");
        }

        world.At(FrameStage.Draw, () => seen.Add("draw"));
        host.StartCoroutine(Wait());
        world.Step();
        Assert.Equal("draw end", Take());
        world.Step();
        Assert.Equal("next draw", Take());
    }

    [Fact]
    public void Delayed_calls_continue_on_inactive_objects_and_end_with_their_component()
    {
        host.InvokeRepeating(Tick, 0.1f, 0.1f);
        host.SceneObject.SetActive(false);
        for (var i = 0; i < 6; i++)
            world.Step(0.05f);
        Assert.Equal("tick tick tick", Take());
        host.CancelInvoke(nameof(Tick));
        host.Invoke(Tick, 0.05f);
        Scene.Destroy(host);
        world.Step(0.05f);
        world.Step(0.05f);
        Assert.Equal("", Take());
    }

    [Fact]
    public void An_exception_in_a_wait_or_finally_block_ends_only_its_coroutine()
    {
        IEnumerator Wait(object? wait)
        {
            try
            {
                yield return wait;
            }
            finally
            {
                seen.Add("cleaned");
                if (wait == null)
                    throw new InvalidOperationException("clean-up");
            }
        }

        IEnumerator Follow(Coroutine other)
        {
            yield return other;
            seen.Add("followed");
        }

        var broken = host.StartCoroutine(Wait(new BrokenWait()));
        host.StartCoroutine(Follow(broken));
        host.StartCoroutine(Follow(host.StartCoroutine(Wait(null))));
        world.Step();
        world.Step();
        Assert.False(broken.IsRunning);
        Assert.Equal("cleaned followed cleaned followed", Take());
    }

    [Fact]
    public void A_finally_block_can_start_the_coroutine_again()
    {
        IEnumerator Again()
        {
            seen.Add("run");
            try
            {
                yield return null;
            }
            finally
            {
                if (seen.Count < 9)
                    host.StartCoroutine(Again());
            }
        }

        host.StartCoroutine(Again());
        host.StopAllCoroutines();
        Assert.Equal("run run", Take());
    }

    [Fact]
    public void The_last_value_of_a_nested_routine_can_be_read_after_it()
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
            seen.Add($"{asked.Current}");
        }

        host.StartCoroutine(Outer());
        for (var i = 0; i < 3; i++)
            world.Step();
        Assert.Equal("answer", Take());
    }

    [Fact]
    public void A_coroutine_continues_in_the_frame_in_which_the_awaited_one_ends()
    {
        IEnumerator Build(string name, int depth)
        {
            yield return depth > 0 ? host.StartCoroutine(Build(name + "+", depth - 1)) : null;
            seen.Add(name);
            yield return null;
            seen.Add("after " + name);
        }

        host.StartCoroutine(Build("a", 1));
        world.Step();
        Assert.Equal("a+", Take());
        world.Step();
        Assert.Equal("after a+ a", Take());
        world.Step();
        Assert.Equal("after a", Take());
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
            while (!ready)
                yield return Poll();
            seen.Add("ready");
        }

        host.StartCoroutine(Wait());
        world.Step();
        Assert.Equal("", Take());
        ready = true;
        world.Step();
        Assert.Equal("ready", Take());
    }

    private void Tick() => seen.Add("tick");
}
