/*
 * Checks the order and number of lifecycle hooks by stepping a world by hand and comparing the
 * text that LifecycleRecorder has gathered. xUnit creates a new instance for each test, so each
 * has its own world, which Dispose ends. TakeCalls returns the record and clears it, so an
 * assertion covers what happened since the previous call, and a call whose result is ignored drops
 * the entries of the setup.
 */
using System.Collections.Concurrent;

namespace Tovari.Engine.Tests;

public sealed class HookTests : IDisposable
{
    private readonly World world = new();

    /// <summary>
    /// The record belongs to the thread and outlives a test, so entries left by an earlier test on
    /// the same thread would otherwise turn up in the first assertion.
    /// </summary>
    public HookTests() => LifecycleRecorder.TakeCalls();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Hooks_run_in_order_with_start_before_the_first_update()
    {
        var it = new SceneObject("a");
        it.AddComponent<LifecycleRecorder>();
        Assert.Equal("a.create a.enable", LifecycleRecorder.TakeCalls());

        // A step of 0.02 seconds brings exactly one fixed update, while the steps of zero seconds
        // below bring none.
        world.Step(0.02f);
        Assert.Equal("a.start a.fixed a.update a.late", LifecycleRecorder.TakeCalls());

        it.SetActive(false);
        it.SetActive(true);
        world.Step(0);
        Assert.Equal("a.disable a.enable a.update a.late", LifecycleRecorder.TakeCalls());

        // Destroy takes effect in two stages: the record stays empty here, and the last hooks run
        // in the next step.
        Scene.Destroy(it);
        Assert.Equal("", LifecycleRecorder.TakeCalls());
        world.Step(0);
        Assert.Equal("a.disable a.destroy", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void Components_below_an_inactive_object_are_created_when_it_becomes_active()
    {
        var parent = new SceneObject("p");
        parent.SetActive(false);
        new SceneObject("c", parent.Transform).AddComponent<LifecycleRecorder>();
        world.Step(0);
        Assert.Equal("", LifecycleRecorder.TakeCalls());

        parent.SetActive(true);
        Assert.Equal("c.create c.enable", LifecycleRecorder.TakeCalls());
        // The object is switched off before any step, so its start hook is still due. It runs in
        // the first step that finds the component active.
        parent.SetActive(false);
        world.Step(0);
        Assert.Equal("c.disable", LifecycleRecorder.TakeCalls());
        parent.SetActive(true);
        world.Step(0);
        Assert.Equal("c.enable c.start c.update c.late", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void Exists_is_false_for_destroyed_objects_except_in_their_last_hooks()
    {
        var parent = new SceneObject("p");
        var it = new SceneObject("a", parent.Transform);
        var recorder = it.AddComponent<LifecycleRecorder>();
        Scene.Destroy(it);

        // The object counts as gone at once, although its disable and destroy hooks run in the
        // next step.
        Assert.False(it.Exists());
        Assert.False(recorder.Exists());
        Assert.Empty(parent.Transform.Children);
        Assert.Null(parent.GetComponentInChildren<LifecycleRecorder>());
        Assert.Equal("a", recorder.Name);

        LifecycleRecorder.TakeCalls();
        world.Step();
        // "destroy-gone" would mean that Exists returned false inside the hook.
        Assert.Equal("a.disable a.destroy", LifecycleRecorder.TakeCalls());
        Assert.False(recorder.Exists());
        // The link upwards remains after destruction, although the parent no longer lists the
        // child.
        Assert.Equal(parent.Transform, it.Transform.Parent);
    }

    [Fact]
    public void An_exception_in_a_hook_does_not_stop_the_other_hooks()
    {
        var entries = new ConcurrentQueue<LogEntry>();
        void Receive(LogEntry entry) => entries.Enqueue(entry);
        DebugLog.Received += Receive;
        DebugLog.Enabled = false;
        try
        {
            // The recorder adds its entry before it calls RunInHook, so "bad.update" is recorded
            // even though that hook throws.
            new SceneObject("bad").AddComponent<LifecycleRecorder>().RunInHook =
                hook => { if (hook == "update") throw new InvalidOperationException("broken"); };
            new SceneObject("good").AddComponent<LifecycleRecorder>();
            LifecycleRecorder.TakeCalls();
            world.Step(0);

            Assert.Equal("bad.start good.start bad.update good.update bad.late good.late", LifecycleRecorder.TakeCalls());
            // The event delivers entries even while DebugLog.Enabled is false. Searching for one
            // entry, not counting them, tolerates unrelated messages.
            Assert.Contains(entries, e => e.Kind == LogKind.Exception && e.Text.Contains("broken"));
        }
        finally
        {
            // Both settings are static, so they would affect later tests if a failed assertion
            // skipped this.
            DebugLog.Received -= Receive;
            DebugLog.Enabled = true;
        }
    }

    [Fact]
    public void Fixed_updates_follow_the_time_scale_and_are_limited_per_frame()
    {
        new SceneObject("a").AddComponent<LifecycleRecorder>();
        // Thirty seconds would need far more than five fixed updates, so this reaches the limit
        // per frame.
        world.Step(30);
        Assert.Equal(5, LifecycleRecorder.TakeCalls().Split(' ').Count(e => e == "a.fixed"));

        Time.Scale = 0;
        world.Step(0.1f);
        Assert.DoesNotContain("fixed", LifecycleRecorder.TakeCalls());

        // 0.02 seconds at four times the speed are 0.08 seconds of game time, which gives four
        // fixed updates. Time cut off by the limit above must not be made up here, or there would
        // be five.
        Time.Scale = 4;
        world.Step(0.02f);
        Assert.Equal(4, LifecycleRecorder.TakeCalls().Split(' ').Count(e => e == "a.fixed"));
    }

    [Fact]
    public void Reloading_a_scene_recreates_all_objects_except_those_that_survive_reloads()
    {
        world.LoadScene(_ => new SceneObject("scene"));
        var old = Scene.Find("scene");
        var kept = new SceneObject("kept") { SurvivesReload = true };
        Time.Scale = 0;
        // Reload takes effect in the next step, which runs the function given to LoadScene again.
        // The old object therefore still exists right after this call.
        Scene.Reload();
        Assert.True(old.Exists());
        world.Step();

        Assert.False(old.Exists());
        Assert.True(kept.Exists());
        Assert.NotSame(old, Scene.Find("scene"));
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Reactivating_an_object_in_its_start_hook_causes_only_one_update()
    {
        var it = new SceneObject("a");
        it.AddComponent<LifecycleRecorder>().RunInHook = hook =>
        {
            if (hook != "start")
                return;
            // Switching off and on registers the component anew while the world is busy starting
            // it. A second registration in the same frame would show as a second "a.update".
            it.SetActive(false);
            it.SetActive(true);
        };
        LifecycleRecorder.TakeCalls();
        world.Step(0);
        Assert.Equal("a.start a.disable a.enable a.update a.late", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void Deactivating_objects_during_an_update_does_not_skip_or_repeat_others()
    {
        var all = "abcdef".Select(name => new SceneObject($"{name}").AddComponent<LifecycleRecorder>()).ToList();
        world.Step(0);
        all[0].RunInHook = hook =>
        {
            if (hook != "update")
                return;
            // Cleared first, so that the deactivations happen in one frame and the second half of
            // the test sees plain updates.
            all[0].RunInHook = null;
            // The range excludes its end, so this covers b, c, d and e but not f.
            foreach (var gone in all[1..5])
                gone.SceneObject.SetActive(false);
            // A reactivated component goes to the end of the order: c misses this frame's update,
            // but gets its late update after f.
            all[2].SceneObject.SetActive(true);
        };
        LifecycleRecorder.TakeCalls();
        world.Step(0);
        Assert.Equal("a.update b.disable c.disable d.disable e.disable c.enable f.update a.late f.late c.late", LifecycleRecorder.TakeCalls());

        // The world has compacted its list of components. Deactivation must still remove the right one.
        all[5].SceneObject.SetActive(false);
        all[1].SceneObject.SetActive(true);
        LifecycleRecorder.TakeCalls();
        world.Step(0);
        Assert.Equal("a.update c.update b.update a.late c.late b.late", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void Pause_and_quit_reach_all_created_components_even_inactive_ones()
    {
        var calls = new List<string>();
        var hidden = new SceneObject("hidden");
        hidden.AddComponent<PauseRecorder>().Calls = calls;
        hidden.SetActive(false);
        // Its parent is already inactive, so this component is never created and must not appear
        // in the expected calls.
        new SceneObject("never awake", hidden.Transform).AddComponent<PauseRecorder>().Calls = calls;
        new SceneObject("shown").AddComponent<PauseRecorder>().Calls = calls;

        world.SetPaused(true);
        // Setting the same state again must not call the hooks a second time.
        world.SetPaused(true);
        world.SetPaused(false);
        world.CallQuitHooks();
        Assert.Equal(
            ["hidden.pause True", "shown.pause True", "hidden.pause False", "shown.pause False", "hidden.quit", "shown.quit"], calls);
    }

    /// <summary>The machine can go to sleep in the middle of a frame, which then lasts until it wakes up.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(130, true)]
    public void A_very_long_frame_is_treated_as_system_sleep(int seconds, bool isSleep)
    {
        world.Step();
        world.Step();
        var began = DateTime.UtcNow.AddSeconds(-seconds);
        // The limit lies between the two cases. After 130 seconds, the clock must report the start
        // of the frame as its end, so that the time asleep does not count.
        world.Clock.EndFrame(began);
        Assert.Equal(isSleep, world.Clock.LastFrameEnd == began);
    }

    private sealed class PauseRecorder : Component
    {
        public List<string> Calls { get; set; } = [];

        protected override void OnPause(bool paused) => Calls.Add($"{Name}.pause {paused}");

        protected override void OnQuit() => Calls.Add($"{Name}.quit");
    }
}
