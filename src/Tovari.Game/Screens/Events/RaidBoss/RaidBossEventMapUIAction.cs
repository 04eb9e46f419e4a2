/*
 * Connects the buttons of the raid map screen with their actions and carries out the requests to
 * the server. The start button leads either through PlayStage, JoinMap and SetUpBattle into a
 * battle, or, when the map has no hit points left, through ExecuteWholeArmyAssault to GiveRewards.
 * The help button checks the conditions, asks for confirmation, checks again and then sends the
 * request. The view holds the map and the selection, which can change while an answer is pending,
 * so the methods that start a battle copy both first.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows a raid map, where the player attacks forts, asks for help, and finally attacks the boss.</summary>
public class RaidBossEventMapUIAction : GUISharedViewAction<RaidBossEventMapUIView>
{
    public RaidBossEventMapUIAction(RaidBossEventPlayer raidBossEventPlayer, RaidBossEventMap raidBossEventMap)
    {
        // The view needs its map before any of the delegates below runs, because they read it
        // through View.
        View.Initialize(raidBossEventPlayer, raidBossEventMap);
        // CallDisableButtonEvent lets clicks through while the button is disabled, so that
        // OnClickStartButton can say why no attack is possible.
        Properties.Add(new GUIControllerInfo { Name = "StartButton", ClickEvent = it => OnClickStartButton(it.IsEnabled), CallDisableButtonEvent = true, EnabledFunc = () => View.CanAttack });
        // The button's state and its warning come from the same check, GetRequestErrorString, so a
        // disabled button has a reason to show when it is clicked.
        Properties.Add(new GUIControllerInfo { Name = "Request_Button", ClickEvent = _ => TryDoRequest(ConfirmHelpRequest), CallDisableButtonEvent = true, EnabledFunc = () => GetRequestErrorString() == null });
        AddButton("EditTeamButton", RaidBossEventMainUIAction.EditTeam);
        AddButton("RuleButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.RaidBossEvent));
        AddButton("GradeInfoButton", () => new RaidBossEventGradeInfoPopupAction(Map).Perform());
        // Has no EnabledFunc, so unlike the buttons added with AddButton it isn't tied to
        // Map.IsActive().
        OnClick("HistoryButton", () => new RaidBossEventBattleHistoryUIAction(View).Perform());
    }

    /// <summary>
    /// Reads the view each time, because an update replaces the map object there. A callback that
    /// must stay with the map of its request needs a local copy.
    /// </summary>
    private RaidBossEventMap Map => View.RaidBossEventMap!;

    private static void ShowWarning(string text) => new NotificationLabelUIAction(text, UIUtils.WARNING_COLOR).Perform();

    /// <summary>
    /// With a follow-up action the close button is hidden; a plain message shows it.
    /// </summary>
    private static void ShowMessage(string text, Action? onClosed = null) => MessageBoxUIAction.CreatePopup("情報", text, onClosed, visibleCloseButton: onClosed == null);

    private void AddButton(string name, Action action) =>
        Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = _ => action(), EnabledFunc = () => Map.IsActive() });

    /// <param name="isEnabled">Whether the button was displayed as enabled. The map may have expired since then.</param>
    private void OnClickStartButton(bool isEnabled)
    {
        // The order of the checks matters. A button that is disabled only because nothing is
        // selected fails this first test, as IsOver() is false, and gets the request to choose a
        // fort. If the map ended after the button was drawn as enabled, TryShowExpiredMessage
        // handles it. A map without hit points branches off before the maintenance and resource
        // checks, because the final assault sets up no battle. A first attack skips the resource
        // dialog.
        if (!isEnabled && View.IsOver())
            ShowWarning(UIUtils.ConversionRaidBossTargetErrorType(RaidBossRequestResult.ALREADY_OVER));
        else if (View.MapComponent.CurrentDifficulty == Difficulty.None)
            ShowWarning("先に突撃開始する砦を選択してください。");
        else if (RaidBossEventMainUIAction.TryShowExpiredMessage(View))
            return;
        else if (!Map.IsAlive())
            ExecuteWholeArmyAssault();
        // Checked before the dialog for refilling the resource, because no battle can begin shortly before a maintenance.
        else if (AttackMenuUIAction.WarnIfMaintenanceIsNear())
            return;
        else if (Map.FirstTimeAttack)
            PlayStage();
        else
            View.ChallengeResourceGaugeComponent.ConfirmPlayCourse(PlayStage);
    }

    /// <summary>Returns why the player can't ask for help now; null if he can.</summary>
    private string? GetRequestErrorString()
    {
        // The time is taken anew on each call, so the same map can give WAIT_COOLDOWN now and
        // SUCCESS later. The wait is used only in the cooldown message.
        var result = Map.CheckHelpRequest(Player.Id, TimeService.GetCurrentServerTime(), out var wait);
        return result switch
        {
            RaidBossRequestResult.SUCCESS => null,
            RaidBossRequestResult.WAIT_COOLDOWN => $"申請できるまであと{UIUtils.SimpleElapsedTime(wait)}です。",
            _ => UIUtils.ConversionRaidBossTargetErrorType(result),
        };
    }

    /// <summary>Runs the action if the player can ask for help now; otherwise shows why not.</summary>
    private void TryDoRequest(Action action)
    {
        if (GetRequestErrorString() is { } reason)
        {
            // The reason may have arisen after the buttons were last drawn, so the warning is
            // followed by a refresh that brings the button in line with it.
            ShowWarning(reason);
            View.RefreshButtons();
        }
        else
        {
            action();
        }
    }

    /// <summary>
    /// The conditions are checked a second time on Yes, because the map can change or end while the
    /// dialog is open.
    /// </summary>
    private void ConfirmHelpRequest() => MessageBoxUIAction.CreatePopup(
        "援軍申請", "援軍申請を行います。\nよろしいですか？", () => TryDoRequest(SendRequest), MessageBoxType.YesNo, visibleCloseButton: false);

    private void SendRequest()
    {
        var (session, map) = (GameLogicComponent, Map);
        var response = session.ExecuteRaidBossEventService(new RaidBossRequestHelpCommand(map.MapId));
        session.AddFutureBlockingObservers(response, () =>
        {
            // An exception is treated as ALREADY_OVER, so Result isn't read after a failed call
            // and the player still gets a message.
            var result = response!.Exception == null ? response.Result : RaidBossRequestResult.ALREADY_OVER;
            // The time of the request is stored before RefreshButtons runs below, so the help
            // button is evaluated with it without waiting for a new map from the server.
            if (result == RaidBossRequestResult.SUCCESS)
                map.SetLastRequestDate(TimeService.GetCurrentServerTime());
            ShowMessage(result == RaidBossRequestResult.SUCCESS ? "申請が完了しました。" : UIUtils.ConversionRaidBossTargetErrorType(result));
            View.RefreshButtons();
        });
    }

    private void PlayStage()
    {
        // The maintenance may have been announced while the player was refilling the resource.
        if (AttackMenuUIAction.WarnIfMaintenanceIsNear())
            return;
        // Fixes the map and difficulty for the whole chain of callbacks. If the player selects
        // Hard after starting on Easy, the battle is still the one for Easy.
        var (session, map, difficulty) = (GameLogicComponent, Map, View.MapComponent.CurrentDifficulty);
        var response = session.ExecuteRaidBossEventService(new StartRaidBossEventStageCommand(map.MapId));
        session.AddFutureBlockingObservers(response, () =>
        {
            if (response!.Exception is { } error)
                LogService.LogWarning("Can't start the raid battle: " + error);
            else
                AttackMenuUIAction.CheckOrCreate(Player, View.RootObject, () => session.GuaranteeCampaignDataAndExecute(() => JoinMap(map, difficulty)), null, ignoreCost: true);
        });
    }

    /// <summary>
    /// Runs only after the start command has been answered without an error, the attack menu's
    /// check has passed and the campaign data is there. Nothing about the battle is set up until
    /// the server accepts the player here.
    /// </summary>
    private void JoinMap(RaidBossEventMap map, Difficulty difficulty)
    {
        var session = GameLogicComponent;
        var response = session.ExecuteRaidBossEventService(new TryJoinRaidBossMapCommand(map.MapId));
        session.AddFutureBlockingObservers(response, () =>
        {
            // After an error, NOT_INVITED supplies the general message that the player couldn't join.
            var result = response!.Exception == null ? response.Result : RaidBossParticipationResult.NOT_INVITED;
            if (result == RaidBossParticipationResult.SUCCESS)
                SetUpBattle(map, difficulty);
            else
                ShowMessage(UIUtils.ConversionRaidBossTargetErrorType(result));
        });
    }

    private void SetUpBattle(RaidBossEventMap map, Difficulty difficulty)
    {
        // Set again, because other screens also change or clear the current map.
        RaidBossEventMapCache.SetCurrentMap(map);
        // Stored together with the map, so that both describe the attempt that was accepted and
        // not the present selection on the screen.
        RaidBossEventMapCache.SetDifficulty(difficulty);
        RaidBossLobbyCache.Clear();
        BeforeBattleUIView.IsMoveBattle = true;
        // The difficulty is the key to the map's stages, so it must be one for which this map has
        // a stage.
        var (session, stage) = (GameLogicComponent, AllStoryData.GetStageById(map.StageTypeIdDictionary![difficulty]));
        session.TargetUser = session.ReturnSingleStageId = stage.id;
        session.SingleStageInfo = new(stage, null!, null, Player.StageResults.GetResult(stage.id));
        // Comes last, after the caches, the target and the stage info have been filled for this
        // battle.
        session.SetupBattle(BattleMode.Single, isRevenge: false);
    }

    private void ExecuteWholeArmyAssault()
    {
        var session = GameLogicComponent;
        var response = session.ExecuteRaidBossEventService(new SucceededRaidBossEventMapCommand(Map.MapId));
        session.AddFutureBlockingObservers(response, () =>
        {
            if (response!.Exception is { } error)
            {
                LogService.LogWarning("Can't carry out the final attack on the raid boss: " + error);
                return;
            }
            // The lobby cache is dropped for a refusal as well as for a success; only an exception
            // leaves it untouched.
            RaidBossLobbyCache.Clear();
            if (response.Result is { Success: true, RaidBossBattleResult: { } result })
                GiveRewards(result);
            else
                ShowMessage(UIUtils.ConversionRaidBossTargetErrorType(response.Result.Reason), () => RaidBossEventMainUIAction.TransitionAndCreate(View.RootObject));
        });
    }

    private void GiveRewards(RaidBossMapResult result)
    {
        // Gives copies, because Give would reduce the remaining amounts in the result.
        foreach (var reward in result.DropItems ?? [])
            reward.Clone(true).Give(Player, ResourceChangeReason.RAIDBOSS_EVENT_DROP);
        // Set before the request below, whose callback opens the victory screen.
        GameLogicComponent.LatestRaidBossResults = result;
        var eventId = View.RaidBossEventPlayer.EventId;
        // Clearing comes before GetData, so that the record from before the rewards isn't shown
        // again.
        RaidBossEventPlayerCache.Clear();
        // Shows the victory even if the request fails, because the next screen repeats the request.
        RaidBossEventPlayerCache.GetData(eventId, _ => new RaidBossEventEffectUIAction(result, View.OtherParticipants, () => RaidBossEventMainUIAction.TransitionAndCreate(null)).Perform());
    }
}
