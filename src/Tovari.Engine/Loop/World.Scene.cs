namespace Tovari.Engine;

public sealed partial class World
{
    private Action<World>? buildScene;
    private bool reloadRequested;

    /// <summary>Builds the scene now, and again after <see cref="RequestReload"/>.</summary>
    public void LoadScene(Action<World> build)
    {
        buildScene = build;
        build(this);
    }

    /// <summary>
    /// At the end of this frame, destroys all root objects except those with <see cref="SceneObject.SurvivesReload"/>, resets the time scale to 1 and
    /// builds the scene again. Static fields keep their values.
    /// </summary>
    public void RequestReload() => reloadRequested = true;

    private void ReloadIfRequested()
    {
        if (!reloadRequested)
            return;
        reloadRequested = false;
        // The window keeps showing the last picture until the new scene draws something.
        Module<Drawing>().IsBetweenScenes = true;
        DestroyRoots(static root => !root.SurvivesReload);
        Clock.Scale = 1;
        if (buildScene != null)
            Guard.Run(this, buildScene);
    }
}
