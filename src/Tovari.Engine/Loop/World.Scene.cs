namespace Tovari.Engine;

public sealed partial class World
{
    private Action<World>? buildScene;
    private bool reloadRequested;

    /// <summary>Builds the scene now and remembers how, for <see cref="RequestReload"/>.</summary>
    public void LoadScene(Action<World> build)
    {
        buildScene = build;
        build(this);
    }

    /// <summary>
    /// After this frame all objects but those that survive are destroyed, scaled time runs at speed 1 again, and the
    /// scene is built anew. Static state of the program stays.
    /// </summary>
    public void RequestReload() => reloadRequested = true;

    private void ReloadIfRequested()
    {
        if (!reloadRequested)
            return;
        reloadRequested = false;
        Module<Drawing>().IsBetweenScenes = true;
        DestroyRoots(static root => !root.SurvivesReload);
        Clock.Scale = 1;
        if (buildScene != null)
            Guard.Run(this, buildScene);
    }
}
