using Tovari.Engine;

namespace Tovari;

/// <summary>Marks an object that belongs to the tutorial. It is destroyed when the game restarts.</summary>
public class TutorialObjectComponent : Component
{
    private GameLogicComponent? session;

    protected override void OnCreate()
    {
        session = GameEnvironment.GetGameLogicComponent();
        if (session != null)
            session.ReStartGameObservers += Remove;
    }

    protected override void OnDestroy()
    {
        if (session != null)
            session.ReStartGameObservers -= Remove;
    }

    private void Remove() => Scene.Destroy(SceneObject);
}
