using Tovari.Engine;

namespace Tovari;

/// <summary>Marks objects that guide the player, such as arrows. They are destroyed when the session ends.</summary>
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
