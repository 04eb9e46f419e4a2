using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Leads a new player through the tutorial, and home at its end. Each step is a routine and counts once it is over, so that
/// whoever closes the game goes on with the step in which he was.
/// </summary>
public class TutorialSceneComponent : Component
{
    private readonly Dictionary<TutorialStep, TutorialScene> sceneDict = [];

    /// <param name="Play">An error in it ends the step, and nothing else.</param>
    /// <param name="OnCompleted">Takes back what the step did to the game, also when the player skips it.</param>
    /// <param name="IsLeft">Whether what he sees is cleared away then.</param>
    private record TutorialScene(Func<IEnumerator> Play, Action OnCompleted, bool IsLeft);

    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    /// <summary>The title makes the session's objects, and its pages end with it.</summary>
    private static bool IsStarting
        => !GameLogicComponent.IsSceneBuilt || Loader.IsLoading || GUIView.CreatedViews.Any(static view => view is TitleScreenUIView or SummaryUIView);

    public void RegisterScene(TutorialStep step, Func<IEnumerator> play, Action? onCompleted = null, bool isLeft = false)
        => sceneDict[step] = new TutorialScene(play, onCompleted ?? (static () => { }), isLeft);

    protected override void OnCreate() => TutorialScenes.GenerateScenesDictionary(this);

    protected override void OnStart() => StartCoroutine(Play());

    /// <summary>A lost line or a restart ends it in the middle of a lesson, and whoever logs in next may know the game.</summary>
    protected override void OnDestroy()
    {
        BattleGuide.Unlock();
        GameEnvironment.CanTouchMapElement = true;
    }

    private IEnumerator Play()
    {
        while (IsStarting)
            yield return null;
        // Read anew each time: a field of the tutorial may have brought another record.
        while (Player.Instance!.TutorialData is { IsNotOver: true, CurrentStep: var step })
        {
            // Who has skipped a morning at home is spared the rest of it.
            if (!Session.VokSettings.IsSkipTutorial && !TutorialScenes.IsSkipping && sceneDict.TryGetValue(step, out var scene))
                yield return PlayStep(step, scene);
            Session.SendAdvanceTutorialStepCommand();
        }
        FinshTutorial();
    }

    private IEnumerator PlayStep(TutorialStep step, TutorialScene scene)
    {
        LogService.LogOnClient("++ Initializing tutorial step " + step);
        var isOver = false;
        var lesson = StartCoroutine(Follow(scene.Play(), () => isOver = true));
        while (!isOver && !TutorialScenes.IsSkipping)
            yield return null;
        StopCoroutine(lesson);
        // The next step covers the screen itself, but only fades its cover in.
        using var cover = scene.IsLeft ? Loader.StartLoad(LoadingMode.FullScreen) : null;
        while (cover != null && !Loader.IsReady)
            yield return null;
        Guard.Run(scene.OnCompleted);
        LogService.LogOnClient("-- Completed tutorial step: " + step);
    }

    private static IEnumerator Follow(IEnumerator lesson, Action onOver)
    {
        yield return SessionWaits.Guarded(lesson, static error => LogService.LogError(error.ToString()));
        onOver();
    }

    private void FinshTutorial()
    {
        if (!Player.Instance!.TutorialData.HasGotRewords)
            Session.ExecutePlayerCommand(new AddRewordsOfTutorialCommand(), localOnly: false);
        GUIView.CloseAll(destroyImmediate: true);
        Scene.Destroy(SceneObject);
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
