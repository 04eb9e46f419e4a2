/*
 * Follows objects from the call that destroys them to the end of the frame and beyond.
 * Scene.Destroy only marks an object, whose last hooks run in the next world.Step, while
 * Scene.DestroyNow ends it at once. Most tests attach a LifecycleRecorder, which notes each hook
 * as "object.hook" and can run code inside it, and then compare the text from TakeCalls. That
 * record is static, so it is emptied before the part that a test is about.
 */
namespace Tovari.Engine.Tests;

/// <summary>Tests what hooks and callers may do with objects during and after their destruction.</summary>
public sealed class DestructionTests : IDisposable
{
    private readonly World world = new();

    public DestructionTests() => LifecycleRecorder.TakeCalls();

    public void Dispose() => world.Dispose();

    [Fact]
    public void DestroyNow_on_a_child_of_a_destroyed_object_runs_its_hooks_once()
    {
        var window = new SceneObject("window");
        var part = new SceneObject("part", window.Transform);
        part.AddComponent<LifecycleRecorder>();
        LifecycleRecorder.TakeCalls();

        Scene.Destroy(window);
        // The part ends here, ahead of its parent, which is only marked. The step then ends the
        // window and must not run the hooks of the part again.
        Scene.DestroyNow(part);
        world.Step();

        Assert.Equal("part.disable part.destroy", LifecycleRecorder.TakeCalls());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Changing_the_parent_does_not_save_a_child_from_destruction(bool inItsLastHook)
    {
        var window = new SceneObject("window");
        var part = new SceneObject("part", window.Transform);
        var refuge = new SceneObject("refuge").Transform;
        // With true, the child moves while the parent is already running its destroy hook. With
        // false, it moves right after Destroy, before the frame, and this hook does nothing.
        window.AddComponent<LifecycleRecorder>().RunInHook = hook => { if (inItsLastHook && hook == "destroy") part.Transform.SetParent(refuge); };

        Scene.Destroy(window);
        // With true, this sets the parent that the part already has, so the move in the hook is
        // the only one.
        part.Transform.SetParent(inItsLastHook ? part.Transform.Parent : refuge);
        world.Step();

        Assert.False(part.Exists());
        Assert.Empty(refuge.Children);
    }

    [Fact]
    public void Components_added_below_a_destroyed_object_end_with_it_or_never_run()
    {
        var old = new SceneObject("old");
        // The object "late" is born while its parent ends, so its component must never run a hook.
        old.AddComponent<LifecycleRecorder>().RunInHook = hook => { if (hook == "destroy") new SceneObject("late", old.Transform).AddComponent<LifecycleRecorder>(); };
        Scene.Destroy(old);
        new SceneObject("early", old.Transform).AddComponent<LifecycleRecorder>();
        LifecycleRecorder.TakeCalls();
        world.Step();
        // The object "early" came after the mark but before the frame, so it still lives through
        // one whole frame and ends after its parent. Here early.late is the hook named late of
        // that object. The object "late" would stand before the dot, and is missing as it should
        // be.
        Assert.Equal("early.start early.update early.late old.disable old.destroy early.disable early.destroy", LifecycleRecorder.TakeCalls());

        new SceneObject("never", old.Transform).AddComponent<LifecycleRecorder>();
        old.AddComponent<LifecycleRecorder>();
        world.Step();
        Assert.Equal("", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void Components_of_a_destroyed_object_can_be_read_until_the_frame_ends()
    {
        var view = new SceneObject("view");
        var field = new SceneObject("field", view.Transform).AddComponent<LifecycleRecorder>();
        Scene.Destroy(view);

        Assert.Same(field, view.GetComponentInChildren<LifecycleRecorder>());
        Assert.Same(field, field.SceneObject.GetComponent<LifecycleRecorder>());
        // The component already counts as destroyed, though both searches above still return it.
        Assert.False(field.Exists());
        // A component that is destroyed without its object is no longer found, so that another one can replace it.
        var other = new SceneObject("other");
        Scene.Destroy(other.AddComponent<LifecycleRecorder>());
        Assert.Null(other.GetComponent<LifecycleRecorder>());

        world.Step();
        Assert.Null(view.GetComponentInChildren<LifecycleRecorder>(includeInactive: true));
    }

    [Fact]
    public void Objects_added_to_a_destroyed_one_count_as_destroyed_and_are_logged_once()
    {
        var (old, logTexts, called) = (new SceneObject("lost view"), new List<string>(), false);
        Scene.DestroyNow(old);
        // Kept in a variable so that the same delegate can be removed below. The event is static
        // and would otherwise go on calling it in later tests.
        Action<LogEntry> addText = e => logTexts.Add(e.Text);
        DebugLog.Received += addText;

        var part = old.AddComponent<LifecycleRecorder>();
        // With a delay of 0, a living component would make this call in the step below.
        part.Invoke("call", () => called = true, 0);
        var child = Scene.Instantiate(Template.Parse("<Object><Object name=\"below\"/></Object>"), old.Transform);
        var below = new SceneObject("below", child.Transform);
        world.Step();

        DebugLog.Received -= addText;
        // Covers each way to add something: a component, a template with a child of its own, and
        // an object below an object that was itself added too late.
        Assert.False(part.Exists() || child.Exists() || child.Transform.Children[0].Exists() || below.Exists() || called);
        Assert.Single(logTexts, static t => t.Contains("lost view"));
    }

    [Fact]
    public void Destroyed_sprites_and_cameras_disappear_in_the_same_frame()
    {
        using var scene = new SampleScene();
        var row = scene.Add(7);
        var old = new SceneObject("Old") { Tag = "MainCamera" }.AddComponent<Camera>();
        Scene.Destroy(row.SceneObject);
        Scene.Destroy(old);
        // When a list is refilled, the old rows must not show together with the new ones.
        scene.Add(8);

        // Checked before the step: a camera that is only marked must no longer be found as the
        // main one.
        Assert.Null(Camera.Main);
        // The sample scene has its own world, so that one is stepped and not the field of this
        // class.
        scene.World.Step();
        Assert.Equal([8], scene.Device.RedValues);
    }

    [Fact]
    public void Disposing_the_world_runs_the_last_hooks_of_objects_marked_for_destruction()
    {
        var it = new SceneObject("it");
        it.AddComponent<LifecycleRecorder>();
        LifecycleRecorder.TakeCalls();
        Scene.Destroy(it);
        // No frame runs after the mark, so Dispose itself has to run the hooks. The test class
        // disposes the same world again afterwards, which must do no harm.
        world.Dispose();
        Assert.Equal("it.disable it.destroy", LifecycleRecorder.TakeCalls());
    }

    [Fact]
    public void A_scene_ends_completely_even_if_hooks_create_or_destroy_objects_meanwhile()
    {
        var others = Enumerable.Range(0, 5).Select(i => new SceneObject($"{i}")).ToList();
        // This scene creates nothing, so whatever is left at the root after the reload was missed
        // when the old one ended.
        world.LoadScene(_ => { });
        new SceneObject("ender").AddComponent<LifecycleRecorder>().RunInHook = hook =>
        {
            if (hook != "destroy")
                return;
            // Removes other root objects and adds a new one while the scene is being taken down,
            // so the set of roots changes in the middle of that work.
            others.ForEach(Scene.DestroyNow);
            new SceneObject("left over");
        };
        Scene.Reload();
        world.Step();
        Assert.Empty(world.RootTransforms);

        // The hook reads the variable when it runs, so it destroys the five objects created on the
        // next line, not the old ones.
        new SceneObject("first").AddComponent<LifecycleRecorder>().RunInHook = hook => { if (hook == "destroy") others.ForEach(Scene.DestroyNow); };
        others = [.. Enumerable.Range(0, 5).Select(i => new SceneObject($"{i}"))];
        // With one such object before the five and one after them, the roots change under Dispose
        // whether it goes forwards or backwards. The second hook to run calls DestroyNow on
        // objects that are already gone.
        new SceneObject("last").AddComponent<LifecycleRecorder>().RunInHook = hook => { if (hook == "destroy") others.ForEach(Scene.DestroyNow); };
        world.Dispose();
        Assert.Empty(world.RootTransforms);
    }
}
