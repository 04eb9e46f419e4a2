using System.Collections.Concurrent;

namespace Tovari.Engine.Tests;

public sealed class HookTests : IDisposable
{
    private readonly World world = new();

    public HookTests() => Recorder.Take();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Hooks_run_in_their_order_and_start_comes_before_the_first_step()
    {
        var it = new SceneObject("a");
        it.AddComponent<Recorder>();
        Assert.Equal("a.create a.enable", Recorder.Take());

        world.Step(0.02f);
        Assert.Equal("a.start a.fixed a.update a.late", Recorder.Take());

        it.SetActive(false);
        it.SetActive(true);
        world.Step(0);
        Assert.Equal("a.disable a.enable a.update a.late", Recorder.Take());

        Scene.Destroy(it);
        Assert.Equal("", Recorder.Take());
        world.Step(0);
        Assert.Equal("a.disable a.destroy", Recorder.Take());
    }

    [Fact]
    public void What_sleeps_under_an_inactive_parent_is_created_when_it_wakes_and_starts_a_frame_later()
    {
        var parent = new SceneObject("p");
        parent.SetActive(false);
        new SceneObject("c", parent.Transform).AddComponent<Recorder>();
        world.Step(0);
        Assert.Equal("", Recorder.Take());

        parent.SetActive(true);
        Assert.Equal("c.create c.enable", Recorder.Take());
        parent.SetActive(false);
        world.Step(0);
        Assert.Equal("c.disable", Recorder.Take());
        parent.SetActive(true);
        world.Step(0);
        Assert.Equal("c.enable c.start c.update c.late", Recorder.Take());
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_except_in_its_own_last_hooks()
    {
        var parent = new SceneObject("p");
        var it = new SceneObject("a", parent.Transform);
        var recorder = it.AddComponent<Recorder>();
        Scene.Destroy(it);

        Assert.False(it.Exists());
        Assert.False(recorder.Exists());
        Assert.Empty(parent.Transform.Children);
        Assert.Null(parent.GetComponentInChildren<Recorder>());
        Assert.Equal("a", recorder.Name);

        Recorder.Take();
        world.Step();
        // "destroy-gone" would mean that Exists returned false inside the hook.
        Assert.Equal("a.disable a.destroy", Recorder.Take());
        Assert.False(recorder.Exists());
        Assert.Equal(parent.Transform, it.Transform.Parent);
    }

    [Fact]
    public void An_error_ends_one_call_and_the_frame_goes_on()
    {
        // Tests that run in parallel write to the same log.
        var entries = new ConcurrentQueue<LogEntry>();
        void Receive(LogEntry entry) => entries.Enqueue(entry);
        DebugLog.Received += Receive;
        DebugLog.Enabled = false;
        try
        {
            new SceneObject("bad").AddComponent<Recorder>().During =
                hook => { if (hook == "update") throw new InvalidOperationException("broken"); };
            new SceneObject("good").AddComponent<Recorder>();
            Recorder.Take();
            world.Step(0);

            Assert.Equal("bad.start good.start bad.update good.update bad.late good.late", Recorder.Take());
            Assert.Contains(entries, e => e.Kind == LogKind.Exception && e.Text.Contains("broken"));
        }
        finally
        {
            DebugLog.Received -= Receive;
            DebugLog.Enabled = true;
        }
    }

    [Fact]
    public void Missed_time_is_dropped_instead_of_simulated_in_one_go()
    {
        new SceneObject("a").AddComponent<Recorder>();
        world.Step(30);
        Assert.Equal(5, Recorder.Take().Split(' ').Count(e => e == "a.fixed"));

        Time.Scale = 0;
        world.Step(0.1f);
        Assert.DoesNotContain("fixed", Recorder.Take());

        Time.Scale = 4;
        world.Step(0.02f);
        Assert.Equal(4, Recorder.Take().Split(' ').Count(e => e == "a.fixed"));
    }

    [Fact]
    public void A_reload_destroys_all_but_survivors_and_builds_the_scene_anew()
    {
        world.LoadScene(_ => new SceneObject("scene"));
        var old = Scene.Find("scene");
        var kept = new SceneObject("kept") { SurvivesReload = true };
        Time.Scale = 0;
        Scene.Reload();
        Assert.True(old.Exists());
        world.Step();

        Assert.False(old.Exists());
        Assert.True(kept.Exists());
        Assert.NotSame(old, Scene.Find("scene"));
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Who_rests_and_wakes_inside_the_start_hook_still_gets_one_update_a_frame()
    {
        var it = new SceneObject("a");
        it.AddComponent<Recorder>().During = hook =>
        {
            if (hook != "start")
                return;
            it.SetActive(false);
            it.SetActive(true);
        };
        Recorder.Take();
        world.Step(0);
        Assert.Equal("a.start a.disable a.enable a.update a.late", Recorder.Take());
    }

    [Fact]
    public void Who_leaves_and_returns_inside_a_frame_changes_nobody_elses_turn()
    {
        var all = "abcdef".Select(name => new SceneObject($"{name}").AddComponent<Recorder>()).ToList();
        world.Step(0);
        all[0].During = hook =>
        {
            if (hook != "update")
                return;
            all[0].During = null;
            foreach (var gone in all[1..5])
                gone.SceneObject.SetActive(false);
            all[2].SceneObject.SetActive(true);
        };
        Recorder.Take();
        world.Step(0);
        Assert.Equal("a.update b.disable c.disable d.disable e.disable c.enable f.update a.late f.late c.late", Recorder.Take());

        // The list of components has been compacted by now. Deactivation must still remove the right one.
        all[5].SceneObject.SetActive(false);
        all[1].SceneObject.SetActive(true);
        Recorder.Take();
        world.Step(0);
        Assert.Equal("a.update c.update b.update a.late c.late b.late", Recorder.Take());
    }

    [Fact]
    public void Pause_and_quit_reach_what_was_created_hidden_or_not()
    {
        var told = new List<string>();
        var hidden = new SceneObject("hidden");
        hidden.AddComponent<Notices>().Told = told;
        hidden.SetActive(false);
        new SceneObject("never awake", hidden.Transform).AddComponent<Notices>().Told = told;
        new SceneObject("shown").AddComponent<Notices>().Told = told;

        world.SetPaused(true);
        world.SetPaused(true);
        world.SetPaused(false);
        world.Quit();
        Assert.Equal(
            ["hidden.pause True", "shown.pause True", "hidden.pause False", "shown.pause False", "hidden.quit", "shown.quit"], told);
    }

    /// <summary>Most of a frame is spent waiting for the screen, so a machine usually goes to sleep in the middle of a frame.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(130, true)]
    public void A_sleep_in_the_middle_of_a_frame_counts_from_its_beginning(int seconds, bool isSleep)
    {
        world.Step();
        world.Step();
        var began = DateTime.UtcNow.AddSeconds(-seconds);
        world.Clock.EndFrame(began);
        Assert.Equal(isSleep, world.Clock.LastFrameEnd == began);
    }

    private sealed class Notices : Component
    {
        public List<string> Told { get; set; } = [];

        protected override void OnPause(bool paused) => Told.Add($"{Name}.pause {paused}");

        protected override void OnQuit() => Told.Add($"{Name}.quit");
    }
}
