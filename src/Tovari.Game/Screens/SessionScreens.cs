using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <inheritdoc/>
internal sealed class SessionScreens : ISessionScreens
{
    /// <summary>Maximum number of attempts to close all windows, in case every window opens another one when it closes.</summary>
    private const int MaxCloseAttempts = 20;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    public Action ShowIntroduction()
    {
        var summary = new SummaryUIAction();
        summary.Perform();
        return summary.Close;
    }

    public void BeginTutorial()
    {
        var tutorial = new SceneObject("TutorialSceneController");
        tutorial.AddComponent<TutorialSceneComponent>();
        tutorial.AddComponent<TutorialObjectComponent>();
    }

    public void AskForTermsAgreement(Action onAgreed, Action onRefused) => new TermsOfServiceConfirmUIAction(onAgreed, onRefused).Perform();

    public void AskForName(Action<string> onChosen) => new InputUserNameUIAction(onChosen).Perform();

    public void WaitForEndOfAttack(DateTime end, Action onEnded)
    {
        BackdropUIView.Open();
        new AttackedUIAction(end, onEnded).Perform();
    }

    public IEnumerator CacheStoryScenes() => StoryManager.CreateScenariosCacheRoutine();

    public void GoHome(SceneObject? sender, Action? callback)
    {
        // Hints for a stage may still be shown if an error sends the player home.
        BattleHintSequencer.StopHint();
        BuildMainUIAction.TransitionAndCreate(sender, callback, GameMode.BUILD);
    }

    public void OpenHomeScreen() => BuildMainUIAction.CreateUI(null, GameMode.BUILD);

    public IEnumerator CollectNewsWindows() => HomeNews.CollectNews(Session);

    public void PlayStory(CampaignData.Stage stage, Action onFinished)
        => StoryManager.TryPerformStoryUtageUIAction(new StoryUtageSettings(stage, false), scene =>
        {
            Session.SendCampaignStoryReadCommand(false, scene);
            onFinished();
        });

    public void ShowExplanation(CampaignData.Stage stage, Action onFinished) => BattleHintSequencer.StartHint(stage, hints =>
    {
        Session.SendCampaignHintReadCommand(hints);
        onFinished();
    });

    public void ResetExplanation(int stageId) => BattleHintSequencer.ResetExplanation(stageId);

    public void AddTouchHandlers(SceneObject field)
    {
        // One handler for each finger. The first one belongs to the field's template, the others copy its reference to the touch manager.
        var first = field.GetComponent<TouchUnitBuilder>()!;
        for (var id = 0; id < TouchSystem.MAX_TOUCH_COUNT; id++)
            (id == 0 ? first : field.AddComponent<TouchUnitBuilder>()).Initialize(id, first);
        field.GetComponent<TouchMagicBuilder>()!.Initialize();
    }

    public void OnBattleCreated(SceneObject fieldObject, Field field)
        => fieldObject.GetComponents<TouchUnitBuilder>().ForEach(builder => builder.OnFieldCreated(field));

    public Action OpenBattle(bool isRevenge, Action? onActivated)
    {
        var screen = new BattleScreenUIAction(isRevenge);
        screen.View.OnActivatedEvent += onActivated;
        screen.Perform();
        return screen.Destroy;
    }

    public void CloseAllButBattle() => GUIView.CloseByPredicate(static view => view is not BattleScreenUIView, destroyImmediate: false);

    public int SkipPreparation(int missedFrames)
    {
        if (GUIViewNGUI.GetFirstView<BattleScreenUIView>() is not { RemainingSeconds: > 0 and var remainingSeconds } screen)
            return missedFrames;
        var missedSeconds = missedFrames / Scheduler.FIXED_FPS;
        if (remainingSeconds < missedSeconds)
        {
            // The preparation has ended in the meantime. The other missed frames belong to the battle itself.
            screen.Timeout();
            return missedFrames - remainingSeconds * Scheduler.FIXED_FPS;
        }
        screen.SkipPreBattleTimer(missedSeconds);
        return 0;
    }

    // IsMoveBattle means that a battle or replay is starting. Windows that close in the meantime don't rebuild the town.
    public void PreventTownRebuild() => BeforeBattleUIView.IsMoveBattle = true;

    public void OpenReplay() => new ReplayMainUIAction().Perform();

    public void OpenBackground() => BackdropUIView.Open();

    public void EnqueueLoginBonus(LoginBonusNotify notice) => LoginBonusCache.Instance.EnqueueNotify(notice);

    public void CloseAllButTitle()
    {
        BattleHintSequencer.StopHint();
        BattlePause.EndAll();
        // Repeated, because a window may open another one when it closes.
        for (var round = 0; round < MaxCloseAttempts && GUIView.CreatedViews.Any(static view => view is not TitleScreenUIView); round++)
            GUIView.CloseByPredicate(static view => view is not TitleScreenUIView, destroyImmediate: true);
        TutorialScenes.DestroyIndicator();
    }

    public void CloseWindowsWithUnsavedChanges()
    {
        PreventTownRebuild();
        // Lists of cards and quests save which new ones the player has seen.
        GUIView.CloseByPredicate(static view => view is UserSettingsUIView or BarrackUIView or CardBoxUIView or QuestUIView, destroyImmediate: true);
    }
}
