using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays the tutorial step by step, and opens the home screen at its end. A step is saved as completed when it is over, so a player who closes the
/// game continues at the beginning of the same step.
/// </summary>
public class TutorialSceneComponent : Component
{
    private readonly Dictionary<TutorialStep, TutorialScene> sceneDict = [];

    /// <param name="Play">The routine of the step. An error in it ends only this step.</param>
    /// <param name="OnCompleted">Cleans up after the step, even if the player has skipped the rest of it.</param>
    /// <param name="NeedsLoadingScreen">Whether a loading screen must cover the objects that <paramref name="OnCompleted"/> removes.</param>
    private record TutorialScene(Func<IEnumerator> Play, Action OnCompleted, bool NeedsLoadingScreen);

    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    private static bool IsStarting
        => !GameLogicComponent.IsSceneBuilt || Loader.IsLoading || GUIView.CreatedViews.Any(static view => view is TitleScreenUIView or SummaryUIView);

    public void RegisterScene(TutorialStep step, Func<IEnumerator> play, Action? onCompleted = null, bool needsLoadingScreen = false)
        => sceneDict[step] = new TutorialScene(play, onCompleted ?? (static () => { }), needsLoadingScreen);

    protected override void OnCreate() => TutorialScenes.GenerateScenesDictionary(this);

    protected override void OnStart() => StartCoroutine(Play());

    /// <summary>Unlocks the controls, because a lost connection or a restart can end the tutorial in the middle of a lesson.</summary>
    protected override void OnDestroy()
    {
        BattleGuide.Unlock();
        GameEnvironment.CanTouchMapElement = true;
    }

    private IEnumerator Play()
    {
        while (IsStarting)
            yield return null;
        while (Player.Instance!.TutorialData is { IsNotOver: true, CurrentStep: var step })
        {
            // Skipping one step in the town skips the following ones, too.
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
        var lesson = StartCoroutine(RunLesson(scene.Play(), () => isOver = true));
        while (!isOver && !TutorialScenes.IsSkipping)
            yield return null;
        StopCoroutine(lesson);
        // Covers the screen now, because the loading screen of the next step needs time to fade in.
        using var loadingScreen = scene.NeedsLoadingScreen ? Loader.StartLoad(LoadingMode.FullScreen) : null;
        while (loadingScreen != null && !Loader.IsReady)
            yield return null;
        Guard.Run(scene.OnCompleted);
        LogService.LogOnClient("-- Completed tutorial step: " + step);
    }

    /// <summary>Runs the routine of a step, and calls <paramref name="onOver"/> even after an error, so that the tutorial continues.</summary>
    private static IEnumerator RunLesson(IEnumerator lesson, Action onOver)
    {
        yield return SessionRoutines.RunGuarded(lesson, static error => LogService.LogError(error.ToString()));
        onOver();
    }

    private void FinshTutorial()
    {
        if (!Player.Instance!.TutorialData.HasGotRewords)
            Session.ExecutePlayerCommand(new AddRewordsOfTutorialCommand());
        GUIView.CloseAll(destroyImmediate: true);
        Scene.Destroy(SceneObject);
        Session.ForceSaveAll();
        if (Session.UseNetwork())
        {
            Session.QueryShield(static _ => Session.StartNormalGameWithResetField());
            return;
        }
        Session.ShieldEndDate = TimeService.UtcNow;
        Session.StartNormalGameWithResetField();
    }
}
