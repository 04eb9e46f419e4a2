using Tovari.Engine;

namespace Tovari;

/// <summary>Marks what belongs to the tutorial alone. It goes when the game starts over.</summary>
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
