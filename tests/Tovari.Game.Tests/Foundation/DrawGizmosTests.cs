/*
 * Checks when the gizmo handlers of a DrawGizmosComponent run, by letting them append letters to a
 * string over several frames.
 */
namespace Tovari;

public sealed class DrawGizmosTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Gizmo_handlers_run_once_per_frame_and_selection_handlers_only_when_selected()
    {
        new SceneObject("Main").AddComponent<Camera>().SceneObject.Tag = "MainCamera";
        // With a second camera, handlers that ran once per camera would add too many letters.
        new SceneObject("Other").AddComponent<Camera>();
        var calls = "";
        var overlay = new SceneObject("Overlay").AddComponent<DrawGizmosComponent>();
        overlay.drawGizmos += () => calls += "a";
        overlay.drawGizmosSelected += () => calls += "s";
        world.Step();
        overlay.IsSelected = true;
        world.Step();
        overlay.DrawGizmos = null;
        world.Step();
        // The frames add "a", then "as", then only "s", because the first handler was removed.
        Assert.Equal("aass", calls);

        Scene.DestroyNow(overlay.SceneObject);
        world.Step();
        Assert.Equal("aass", calls);
    }
}
