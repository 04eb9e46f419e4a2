/*
 * Runs the raid's main screen: the constructor connects the buttons, and the handlers open other
 * screens or send commands. Create is the way in; it has the server validate the current map,
 * loads player and lobby data in LoadDataAndOpen, and shows the screen in Open. The player and his
 * map are kept in the view, and the handlers read them from there when clicked. Creating a map and
 * lowering the level change local data after the server has answered.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The main screen of a raid, where the player creates maps and opens the other raid screens.</summary>
public class RaidBossEventMainUIAction : GUISharedViewAction<RaidBossEventMainUIView>
{
    public RaidBossEventMainUIAction(RaidBossEventPlayer raidBossEventPlayer, RaidBossEventMap? raidBossEventMap)
    {
        // Comes first, because EventPlayer and the handlers take the player and the map from the
        // view.
        View.Initialize(raidBossEventPlayer, raidBossEventMap);
        OnClick("CreateButton", SelectPlanAndCreateMap);
        OnClick("PlayButton", CreateRaidBossEventMapUIAction);
        OnClick("DownLevelButton", ConfirmLevelDown);
        OnClick("SummaryButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.RaidBossEvent));
        OnClick("EditTeamButton", EditTeam);
        OnClick("PrizeButton", () => RaidBossEventPrizeInfoUIAction.CreateAndPerform(EventPlayer));
        OnClick("RankingButton", () => RaidBossEventRankingUIAction.CreateAndPerform(EventPlayer, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All));
        OnClick("SpecialCardsButton", ShowSpecialCards);
        OnClick("Lobby_Button", () => RaidBossEventLobbyUIAction.CreateAndPerform(EventPlayer, RaidBossLobbyFocusType.Active, View.RootObject));
    }

    private RaidBossEventPlayer EventPlayer => View.RaidBossEventPlayer;

    /// <summary>
    /// Returns whether the screen's map or the event is over. If so, shows a message, unless the player has already received the map's reward.
    /// </summary>
    public static bool TryShowExpiredMessage(IRaidBossEventUIView view)
    {
        // This test must precede the next one: a map with its reward received returns true without
        // a popup, so the caller stops and the player sees no message about an expired map.
        if (view.RaidBossEventMap is { GotReward: true })
        {
            LogService.LogWarning("[TryShowExpiredMessage]: 全軍突撃済み");
            return true;
        }
        if (view.RaidBossEventMap is { } map && !map.CanInteract())
        {
            var text = $"{UIUtils.ToPlainText(map.OwnerUserName)}さんが立案した[作戦レベル{map.Level}: {map.MapType?.Name}]の有効期間が切れました。";
            // Without a close button, the player leaves the outdated screen through the callback,
            // which goes to the base and loads the raid again.
            MessageBoxUIAction.CreatePopup("情報", text, () => TransitionAndCreate(view.RootObject), visibleCloseButton: false);
            return true;
        }
        // Reached when there is no map or the map can still be attacked. Here all windows close,
        // as there is no raid to return to.
        if (view.RaidBossEventPlayer.Event is { } raid && raid.IsEnd())
        {
            MessageBoxUIAction.CreatePopup("イベント期間外", raid.Title + "は既に終了しています", static () => GUIStackableView.CloseAllWindows(), visibleCloseButton: false);
            return true;
        }
        return false;
    }

    public static void Create(Arguments? arguments)
    {
        var session = Tovari.GameLogicComponent.Instance!;
        if (OnlineFeatures.WarnIfOffline())
            return;
        // Cleared before the new request, so that the screen isn't built from lobby data of an
        // earlier visit.
        RaidBossLobbyCache.Clear();
        session.StartCoroutine(SessionRoutines.WaitForSoundScene(() =>
        {
            // Without a current raid nothing is sent, no screen opens and OnPerformed isn't
            // called. Null arguments become an instance with the defaults: not after a battle, no
            // fort, no callback.
            if (RaidBossEventMaster.GetCurrent() is { } raid)
                session.WhenAnswered(session.ExecuteRaidBossEventService(new ValidateCurrentEventMapCommand()), isChanged => LoadDataAndOpen(raid, isChanged, arguments ?? new()));
        }));
    }

    /// <summary>Returns to the player's base and opens the raid there.</summary>
    public static void TransitionAndCreate(SceneObject? sender) => BuildMainUIAction.TransitionAndCreate(sender, static () =>
    {
        // The attack menu is performed before the raid is requested, so the raid screen comes
        // after it.
        CheckAttackMenuUIAction.TryPerform(Tovari.Player.Instance!, AttackMenuUIView.Tab.Event, null);
        Create(null);
    }, GameMode.BUILD, null);

    internal static void EditTeam()
    {
        // Builds the player's own field, unless it exists already.
        Tovari.GameLogicComponent.Instance!.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        new EditTeamUIAction(false, -1).Perform();
    }

    /// <summary>Opens the player's own map.</summary>
    private void CreateRaidBossEventMapUIAction() => OpenMap(View.HasMap ? View.RaidBossEventMap : null);

    private void OpenMap(RaidBossEventMap? map)
    {
        // The check judges the view's own map and the event, not the argument, so it runs even if
        // map is null. That matters for an expired own map: CreateRaidBossEventMapUIAction passes
        // it as null, and the player still gets the message.
        if (!TryShowExpiredMessage(View) && map != null)
            new RaidBossEventMapUIAction(EventPlayer, map).Perform(View.RootObject);
    }

    private void ShowSpecialCards()
    {
        // Any fort will do, because all forts of an event have the same special cards.
        if (Master<RaidBossEventStageType>.GetList().Find(fort => fort.EventId == EventPlayer.EventId) is { } fort)
            ScoreEventSpecialCardsPopupAction.CreateAndPerform(fort.BonusSettings);
        else
            LogService.LogError("特攻将兵の取得に失敗しました。 eventId:" + EventPlayer.EventId);
    }

    private void ConfirmLevelDown()
    {
        // Tested at the click as well, because the button's state dates from the last refresh.
        if (!View.IsEnabledLevelDown())
            return;
        // Players see the hour in their own time zone.
        var resetHour = TimeService.ConvertFromUtc(TimeService.UtcNow.Date.AddHours(EventPlayer.Event!.LevelDownLimitResetHours)).Hour;
        // The reset hour counts from midnight UTC: 15 is shown as 0 to a player at UTC+9.
        var text = $"作戦難易度を下げますか？(難易度: {EventPlayer.Level} →  {EventPlayer.LoweredLevel})\n"
            + $"※あと{EventPlayer.RemainingLevelDownCount}回使用できます。\n※使用回数は毎日{resetHour}時にリセットされます。";
        MessageBoxUIAction.CreatePopup("作戦難易度", text, LowerLevel, MessageBoxType.OkCancel);
    }

    /// <summary>
    /// Runs after the player has confirmed. If the server answers false, the level, the screen and
    /// the remaining count stay as they are.
    /// </summary>
    private void LowerLevel()
    {
        var session = GameLogicComponent;
        session.WhenAnswered(session.ExecuteRaidBossEventService(new DownRaidBossEventLevelCommand()), isDone =>
        {
            if (!isDone)
                return;
            // Read before TryLevelDown changes the level, or the message would show the same
            // number twice.
            var previousLevel = EventPlayer.Level;
            EventPlayer.TryLevelDown();
            // The level also determines the label beside the creation cost, so the whole view is
            // refreshed.
            View.RefreshView();
            MessageBoxUIAction.CreatePopup("作戦難易度", $"作戦難易度を下げました。\n難易度: {previousLevel} → {EventPlayer.Level}");
        });
    }

    private static void LoadDataAndOpen(RaidBossEventMaster raid, bool isLevelChanged, Arguments arguments)
    {
        // A changed level makes the cached player outdated, so the cache must be cleared before
        // GetData reads it.
        if (isLevelChanged)
        {
            LogService.LogWarning("レベルが変更されたので RaidBossEventPlayerCache.Clear() します");
            RaidBossEventPlayerCache.Clear();
        }
        // The lobby is requested inside the player's callback, because Open needs both. If either
        // is null, no screen opens.
        RaidBossEventPlayerCache.GetData(raid.Id, eventPlayer =>
        {
            if (eventPlayer == null)
                return;
            RaidBossLobbyCache.GetDataBlocking(lobby =>
            {
                if (lobby == null)
                    LogService.LogWarning("RaidBossLobbyCache is empty?! @MainUIAction");
                else
                    Open(eventPlayer, lobby, arguments);
            });
        });
    }

    private static void Open(RaidBossEventPlayer eventPlayer, RaidBossEventLobbyInfo lobby, Arguments arguments)
    {
        var maps = lobby.Maps ?? [];
        // Uses the lobby list's own test for the tab, so the notification count follows the same
        // rule as the list.
        var availableCount = maps.Count(static map => RaidBossEventLobbySubview.IsInList(map, RaidBossLobbyFocusType.Available));
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.RaidBossLobbyDataCount, availableCount);
        // If several active maps belong to the player, the last in the array is taken. Null means
        // that he has none, and the screen then offers to create one.
        var ownMap = Array.FindLast(maps, map => map.OwnerPlayerId == eventPlayer.UserId && RaidBossEventLobbySubview.IsInList(map, RaidBossLobbyFocusType.Active));
        LogService.LogWarning("残り挑戦権: " + eventPlayer.ChallengeResource.Amount);
        var action = new RaidBossEventMainUIAction(eventPlayer, ownMap);
        action.Perform();
        if (arguments.IsAfterBattle)
        {
            var attackedMap = Array.Find(maps, map => map.MapId == RaidBossEventMapCache.AttackedMapId);
            // The battle may have been on another player's map, so the map is looked up in the
            // lobby by id. If it isn't listed, or the player is no longer an active participant,
            // his own map is used. If that is null too, no map opens and the main screen stays.
            action.OpenMap(attackedMap?.IsActiveParticipant() == true ? attackedMap : ownMap);
        }
        // Called after the map has been opened, so that a result appears on top of it.
        RaidBossEventStageResultUIAction.CreateIfNeeded(eventPlayer, arguments.StageId);
        arguments.OnPerformed?.Invoke();
    }

    private void SelectPlanAndCreateMap()
    {
        // No new map shortly before a maintenance, because no battle can begin then.
        if (!AttackMenuUIAction.WarnIfMaintenanceIsNear())
            RaidBossEventStrategyPlanningItemsPopupUIAction.CreateAndPerform(EventPlayer.EventId, CreateMapWithPlan);
    }

    /// <summary>
    /// Called with the chosen plan, and again after a purchase of resources. Since time passes
    /// before both calls, each check is made here and not just when the button is clicked.
    /// </summary>
    private void CreateMapWithPlan(StrategyPlanningItemType plan)
    {
        // HasMap is false for an expired map, so such a map doesn't prevent a new one.
        if (View.HasMap)
        {
            LogService.LogWarning("作戦マップ作成済みです");
            return;
        }
        // Checked again: the maintenance may have been announced while the player was choosing a plan or buying resources.
        if (AttackMenuUIAction.WarnIfMaintenanceIsNear())
            return;
        if (EventPlayer.HasEnoughCreateMapCost(Player))
        {
            SendCreateMapCommand(plan);
            return;
        }
        var (type, cost) = EventPlayer.GetCreateMapCost();
        // Continues with this method rather than with SendCreateMapCommand, so that the map,
        // maintenance and cost checks are repeated after the purchase. If the player still has too
        // little, the popup opens again.
        NeedMoreResourceUIAction.Create(Player, type, cost, () => CreateMapWithPlan(plan), View.RootObject);
    }

    private void SendCreateMapCommand(StrategyPlanningItemType plan)
    {
        var session = GameLogicComponent;
        var response = session.ExecuteRaidBossEventService(new CreateRaidBossEventMapCommand(plan.Id));
        session.AddFutureBlockingObservers(response, () =>
        {
            // After a failure nothing has been paid or stored locally, and the player can try
            // again. Result is read in the other branch, where the command is known to have
            // succeeded.
            if (response!.Exception is { } error)
                LogService.LogWarning("Exception: " + error);
            else
                OnMapCreated(plan, response.Result);
        });
    }

    /// <summary>
    /// Brings the local data in line with what the server has done. The view must get the map
    /// before the flag screen is performed, because that screen's callback opens the map found in
    /// the view.
    /// </summary>
    private void OnMapCreated(StrategyPlanningItemType plan, RaidBossEventMap map)
    {
        EventPlayer.PayCreateMapCost(Player, plan);
        // Puts the map into the lobby cache without loading the lobby again.
        RaidBossLobbyCache.AddNewlyCreated(map);
        EventPlayer.SetActiveOwnLevel(map.MapId);
        View.UpdateEventMap(map);
        new RaidBossEventPlanFlagUIAction(map.MapType!, CreateRaidBossEventMapUIAction).Perform();
    }

    public class Arguments
    {
        /// <summary>
        /// Whether the player comes from a raid battle. If so, the map of that battle opens or, if that map is over, the player's own one.
        /// </summary>
        public bool IsAfterBattle { get; init; }

        /// <summary>Id of the fort that was attacked, or 0 for none.</summary>
        public int StageId { get; init; }

        /// <summary>Called when the screen is open.</summary>
        public Action? OnPerformed { get; init; }
    }
}
