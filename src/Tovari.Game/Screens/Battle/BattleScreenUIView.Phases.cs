using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The phases of a battle: preparation, assault and end.</summary>
public partial class BattleScreenUIView
{
    public const int COUNTDOWN_START_TIME = 3;

    /// <summary>
    /// Minimum time between the end of a battle and its result, in seconds, so that the player sees the last attack. Doesn't apply if he has stopped
    /// the battle or lost his headquarters.
    /// </summary>
    public const float WAIT_SECONDS_FOR_BATTLE_END = 2;

    private const int PREPARATION_SECONDS = 120;

    private VKUITimerComponent? preBattleTimer;
    private int remainingSeconds = PREPARATION_SECONDS;
    private SceneObject? countdownFX;
    private MessageBoxUIAction? assaultConfirmation;

    public int RemainingSeconds => remainingSeconds;

    /// <summary>Advances the preparation by the time for which the machine was suspended.</summary>
    public void SkipPreBattleTimer(int seconds)
    {
        for (var i = 0; i < seconds; i++)
            OnTick(preBattleTimer!);
        if (remainingSeconds > 1)
            preBattleTimer!.ChangeInvokeByDelay(remainingSeconds - 1);
        else
            Timeout();
    }

    /// <summary>Ends the preparation: starts the assault, or leaves the battle if the team has no card that can deal damage.</summary>
    public void Timeout()
    {
        DeactivateTimer();
        if (IsBattleCanceled)
        {
            LogService.Log("PreBattle is Timeout, But Battle was already canceled.");
            return;
        }
        if (Player.SelectedTeam.HasAttacker)
        {
            LogService.Log("PreBattle is Timeout. Force start assult.");
            remainingSeconds = 0;
            StartAssault();
            return;
        }
        // Leaves the battle like the stop button, but doesn't open the screen on which the player selected the battle.
        IsBattleCanceled = true;
        GameLogicComponent.TryEndBattle(this, null, true);
    }

    public void StartAssault()
    {
        if (IsBattleCanceled)
        {
            LogService.LogWarning("BattleCanceled!");
            return;
        }
        if (field!.IsAssaulted)
            return;
        GameLogicComponent.SendAddReplayStep(new AssaultEvent(field.BattlePlayer!.Scheduler.GameTime - 1));
        ClearEvents("StartAssaultButton");
        SetVisible("StartAssaultButton", false);
        CallNextUIActionEvent?.Invoke();
        CallNextUIActionEvent = null;
        fieldComponent!.ExecuteOnStartBattleObservers();
    }

    /// <summary>Starts the assault, but first asks for confirmation if no platoon has been placed. Platoons can still be sent later.</summary>
    private void TryStartAssault()
    {
        if (UnitDragDropCardComponent.DroppedPoses.Count > 0)
            StartAssault();
        else
        {
            assaultConfirmation = new MessageBoxUIAction("総突撃", "まだ隊を並べていません。\nこのまま始めますか？", StartAssault, null) { OkSpriteName = "始める", CancelSpriteName = "並べる" };
            assaultConfirmation.Perform();
        }
    }

    public void SetActiveStopButton(bool isActive) => SetVisible(StopBattleButtonName, isActive);

    private void SetVisible(string name, bool isVisible) => Find(name)?.SetActive(isVisible);

    private void ActivateTimer()
    {
        preBattleTimer = RootObject!.GetOrAddComponent<VKUITimerComponent>();
        preBattleTimer.Interval = 1;
        preBattleTimer.Delay = PREPARATION_SECONDS;
        preBattleTimer.IntervalEvent += OnTick;
        if (!isTutorial)
            preBattleTimer.TimeoutEvent += _ => Timeout();
        UpdateCountdownLabel();
        preBattleTimer.Activate();
    }

    private void DeactivateTimer()
    {
        if (preBattleTimer.Exists())
            preBattleTimer.Clear();
    }

    private void OnTick(VKUITimerComponent timer)
    {
        if (isTutorial)
            return;
        remainingSeconds--;
        UpdateCountdownLabel();
        if (remainingSeconds <= COUNTDOWN_START_TIME && countdownFX == null && !field!.IsAssaulted)
            countdownFX = UIFXUtils.CreateFX("Effects/UI/battle_count_down.prefab", COUNTDOWN_START_TIME);
    }

    private void UpdateCountdownLabel()
        => UpdateProperty(Text("CountDownTimeLabel", isTutorial ? "∞" : BattleTimerUIViewComponent.FormatRemainingTime(remainingSeconds * Scheduler.FIXED_FPS)));

    private void OnHQInitialized(MapElement element)
    {
        field!.InitializeHQObservers -= OnHQInitialized;
        hq = (HQ)element;
        hq.DamagedEffectObservers += OnDamagedEffectHQ;
        field.MapElementDestroyObservers += OnGetSkillPower;
        SetVisible("HQPlaceMessageSprite", !isTutorial && !field.IsAssaulted);
        UpdateProperty(Text("HQPlaceMessage", "隊を並べて、総突撃！"));
        SetVisible("PutHQButtonSprite", false);
        // Hidden, because the panel covers a part of the field on which the player may want to place platoons.
        battleRewardsSubView!.Hide();
        if (field.IsAssaulted)
            ShowGeneralAbilityButton();
        else
            UpdateProperty(new GUIControllerInfo { Name = "StartAssaultButton", Visible = true, ClickEvent = _ => TryStartAssault() });
        battleElementsSubview!.SetEnable();
        battleElementsSubview.OnPutHQ();
        battleLesson?.ExplainHQ(hq);
    }

    private void OnDamagedEffectHQ(FieldElement attacker, DamageEffectStatus status, int damage) => generalTextureComponent?.OnDamagedEffectHQ(attacker, status);

    private void OnGetSkillPower(MapElement element) => generalTextureComponent?.OnGetSkillPower(element);

    private void ShowGeneralAbilityButton()
    {
        if (hq == null)
            return;
        foreach (var button in generalAbilityButtons)
            button?.Show();
    }

    /// <summary>Switches the screen from the preparation to the assault.</summary>
    private void OnChangeBattleMain()
    {
        DeactivateTimer();
        // The confirmation dialog may still be open, because the countdown continues while it is shown.
        assaultConfirmation?.Close();
        // A warning about a refused placement would cover the general.
        NotificationLabelComponent.CloseWarnings();
        SetVisible("Header_PreBattle", false);
        SetVisible("Header_OnBattle", true);
        SetVisible("HQPlaceMessageSprite", false);
        battleRewardsSubView!.Hide();
        ShowGeneralAbilityButton();
        hqCreator!.OnAssault();
        battleElementsSubview!.OnAssault();
        Scene.DestroyNow(countdownFX);
        if (battleStartFX.Exists())
            battleStartFX.GetComponent<BattleStartFXComponent>()?.StartFX(field!.BattlePlayer!, Player.SelectedTeam.GetGeneral(Player).Type);
        battleStatus!.BattleEndObservers += OnBattleEnd;
        if (!isTutorial)
            StartOutlookUpdates();
        CreatedSubviewEvent?.Invoke();
    }

    private void OnBattleEnd(BattleResult.BattleEndCauseType cause)
    {
        battleStatus!.BattleEndObservers -= OnBattleEnd;
        SetVisible("Outlook", false);
        // The tutorial shows the end of its battle itself.
        if (isTutorial)
            return;
        SoundManager.CancelSEAll();
        var isStopped = cause == BattleResult.BattleEndCauseType.STOP_BUTTON;
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.BATTLE_RESULT, false, isStopped);
        if (cause == BattleResult.BattleEndCauseType.ATTACKER_BASE_BROKEN)
        {
            new HQDestroyEffectUIAction(hq, ShowResult).Perform();
            new HQDestroyMessageUIAction().Perform();
            return;
        }
        SetActiveStopButton(false);
        var scene = SoundManager.SceneManagerComp?.CurrentScene;
        GameLogicComponent.StartCoroutine(ShowResultLater(isStopped ? scene?.TimeToReach2 ?? 0 : Math.Max(scene?.TimeToReach ?? 0, WAIT_SECONDS_FOR_BATTLE_END)));
    }

    private IEnumerator ShowResultLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        ShowResult();
    }

    /// <summary>Shows the result, unless the player has left the battle meanwhile.</summary>
    private void ShowResult() => GameLogicComponent.WaitForBattleRewards(() =>
    {
        if (GameLogicComponent is { IsBattleMode: true } session && session.Field == field)
            new BattleResultUIAction().Perform();
    });
}
