using Tovari.Engine;

namespace Tovari;

/// <summary>Leads a new player through the tutorial, and home at its end.</summary>
public class TutorialSceneComponent : Component
{
    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    /// <summary>No step has a scene yet: each is over at once.</summary>
    protected override void OnUpdate()
    {
        if (Player.Instance!.TutorialData.IsNotOver)
            Session.SendAdvanceTutorialStepCommand();
        else
            FinshTutorial();
    }

    private void FinshTutorial()
    {
        if (!Player.Instance!.TutorialData.HasGotRewords)
            Session.ExecutePlayerCommand(new AddRewordsOfTutorialCommand(), localOnly: false);
        // The title may still be making the session's objects.
        GUIView.CloseByPredicate(static view => view is not TitleScreenUIView, destroyImmediate: true);
        Scene.Destroy(SceneObject);
        GUIViewUtils.ClearDisabledModeAll();
        GameEnvironment.CanTouchMapElement = true;
        Session.ForceSaveAll();
        if (Session.UseNetwork())
        {
            Session.AskForShield(static _ => Session.StartNormalGameWithResetField());
            return;
        }
        Session.ShieldEndDate = TimeService.UtcNow;
        Session.StartNormalGameWithResetField();
    }
}
