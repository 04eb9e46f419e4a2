using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The home of a raid: here maps are planned, and from here all else is found.</summary>
public partial class RaidBossEventMainUIAction : GUISharedViewAction<RaidBossEventMainUIView>
{
    public RaidBossEventMainUIAction(RaidBossEventPlayer raidBossEventPlayer, RaidBossEventMap? raidBossEventMap)
    {
        View.Initialize(raidBossEventPlayer, raidBossEventMap);
        SetClick("CreateButton", CreateMap);
        SetClick("PlayButton", CreateRaidBossEventMapUIAction);
        SetClick("DownLevelButton", ConfirmLevelDown);
        SetClick("SummaryButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.RaidBossEvent));
        SetClick("EditTeamButton", EditTeam);
        SetClick("PrizeButton", () => RaidBossEventPrizeInfoUIAction.CreateAndPerform(EventPlayer));
        SetClick("RankingButton", () => RaidBossEventRankingUIAction.CreateAndPerform(EventPlayer, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All));
        SetClick("SpecialCardsButton", ShowSpecialCards);
        SetClick("Lobby_Button", () => RaidBossEventLobbyUIAction.CreateAndPerform(EventPlayer, RaidBossLobbyFocusType.Active, View.RootObject));
    }

    private RaidBossEventPlayer EventPlayer => View.RaidBossEventPlayer;

    /// <summary>Tells why the screen's map or the event can't be played any more.</summary>
    /// <returns>Whether the caller must not go on.</returns>
    public static bool TryShowExpiredMessage(IRaidBossEventUIView view)
    {
        if (view.RaidBossEventMap is { GotReward: true })
        {
            LogService.LogWarning("[TryShowExpiredMessage]: 全軍突撃済み");
            return true;
        }
        if (view.RaidBossEventMap is { } map && !map.CanInteract())
        {
            var text = $"{UIUtils.ToPlainText(map.OwnerUserName)}さんが立案した[作戦Lv{map.Level}: {map.MapType?.Name}]の有効期間が切れました。";
            MessageBoxUIAction.CreatePopup("情報", text, () => TransitionAndCreate(view.RootObject), visibleCloseButton: false);
            return true;
        }
        if (view.RaidBossEventPlayer.Event is { } raid && raid.IsEnd())
        {
            MessageBoxUIAction.CreatePopup("イベント期間外", raid.Title + "は既に終了しています", static () => GUIStackableView.CloseAllWindows(), visibleCloseButton: false);
            return true;
        }
        return false;
    }

    internal static void EditTeam()
    {
        Tovari.GameLogicComponent.Instance!.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        new EditTeamUIAction(false, -1).Perform();
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();

    private void SetClick(string name, Action action) => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = _ => action() });

    private void CreateRaidBossEventMapUIAction()
    {
        if (!TryShowExpiredMessage(View) && View.HasMap)
            new RaidBossEventMapUIAction(EventPlayer, View.RaidBossEventMap!).Perform(View.RootObject);
    }

    private void ShowSpecialCards()
    {
        if (Master<RaidBossEventStageType>.GetList().Find(fort => fort.EventId == EventPlayer.EventId) is { } fort)
            ScoreEventSpecialCardsPopupAction.CreateAndPerform(fort.BonusSettings);
        else
            LogService.LogError("特攻将兵の取得に失敗しました。 eventId:" + EventPlayer.EventId);
    }

    private void ConfirmLevelDown()
    {
        if (!View.IsEnabledLevelDown())
            return;
        // Players read the hour of their own day.
        var reset = TimeService.ConvertFromUtc(TimeService.UtcNow.Date.AddHours(EventPlayer.Event!.LevelDownLimitResetHours)).Hour;
        var text = $"作戦難易度を下げますか？(難易度: {EventPlayer.Level} →  {EventPlayer.LoweredLevel})\n"
            + $"※あと{EventPlayer.RemainingLevelDownCount}回使用できます。\n※使用回数は毎日{reset}時にリセットされます。";
        MessageBoxUIAction.CreatePopup("作戦難易度", text, LowerLevel, MessageBoxType.OkCancel);
    }

    private void LowerLevel()
    {
        var session = GameLogicComponent!;
        session.WhenAnswered(session.ExecuteRaidBossEventService(new DownRaidBossEventLevelCommand()), isDone =>
        {
            if (!isDone)
                return;
            var before = EventPlayer.Level;
            EventPlayer.TryLevelDown();
            View.RefreshView();
            MessageBoxUIAction.CreatePopup("作戦難易度", $"作戦難易度を下げました。\n難易度: {before} → {EventPlayer.Level}");
        });
    }
}
