using Tovari.Engine;

namespace Tovari;

/// <summary>The main screen of the tournament, with the registration, the opponent and buttons for other pages.</summary>
public class TournamentMainUIAction : GUISharedViewAction<TournamentMainUIView>
{
    private TournamentCurrentData currentData;

    public TournamentMainUIAction(TournamentCurrentData currentData) => this.currentData = currentData;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    /// <summary>Resets the battle mode and closes the screen of the last battle, before the player edits his team.</summary>
    public static void MoveSceneToEditTeam()
    {
        Session.BattleMode = null;
        Session.DestroyBattleScreenUIActionCache();
    }

    public void Entry(bool isEntry) => Session.WhenAnswered(Session.ExecuteTournamentService(new EntryTournamentCommand(isEntry)), _ =>
    {
        currentData.IsEntry = isEntry;
        TournamentSummaryDataCache.Instance.UpdateToExecute(currentData.SummaryData, View.UpdateTournamentBatch);
        View.UpdateView();
        if (isEntry)
            MessageBoxUIAction.CreatePopup("階級戦に参戦しました", "階級戦に参戦しました！\n開催時間まで今しばらくお待ちください。");
        else
            MessageBoxUIAction.CreatePopup("参戦を取り消しました", "階級戦への参戦を取り消しました。");
    });

    /// <param name="createdCallback">
    /// Called when the screen has opened, for example to return the player to another window. If null, the player's new results open instead.
    /// </param>
    public static void CreateAndPerform(Action? createdCallback = null)
    {
        // Checked before the castle level, because a higher level wouldn't help offline.
        if (OnlineFeatures.WarnIfOffline())
            return;
        var castle = Player.Instance!.Field.Castle!;
        if (!castle.IsReleasedLeague)
        {
            var level = Castle.GetReleaseLeagueLevel(castle.MapElementMasterType) + 1;
            new NotificationLabelUIAction(UIStrings.Get("TOURNAMENT_PLEASE_UPGRADE_CASTLE", level), UIUtils.WARNING_COLOR).Perform();
            return;
        }
        NaviSystem.Instance.IsOpenedTournament = true;
        TournamentDataGetter.Instance.GetCurrentData(data =>
        {
            if (!data.IsReadFirstSenario)
                Session.WhenAnswered(Session.ExecuteTournamentService(new ReadFirstTournamentSenarioCommand()), _ => ShowIntroduction(data));
            else
                Open(data, createdCallback);
        });
    }

    public static void ShowSeasonResultPopup(TournamentSeasonResultPopupData? data)
    {
        if (data == null)
            return;
        new TournamentSeasonResultPopupAction(data).Perform();
        Session.ExecuteTournamentService(new SawTournamentSeasonResultPopupCommand());
    }

    public static void PlayTournamentScenario(Action<StoryEndState> callback)
        => StoryManager.TryPerformStoryUtageUIAction(new TournamentScenarioSettings(), callback);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([
            Button("HistoryButton", static () => TournamentHistoryUIAction.CreateAndPerform(null, -1)),
            Button("PrizeButton", () => new TournamentPrizeUIAction(currentData).Perform()),
            Button("ClassButton", () => new TournamentClassUIAction(currentData).Perform()),
            Button("SummaryButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.Tournament)),
            Button("SettingButton", () => new TournamentSettingUIAction(currentData).Perform()),
            Button("PrizeShopButton", static () => PrizeShopUIAction.Create().Perform()),
            Button("LeagueButton", static () => LeagueMainUIAction.CreateAndPerform()),
            Button("EntryButton", () => Entry(true)),
            Button("CancelEntryButton", () => Entry(false)),
            Button("ScoutButton", () => VisitMainUIAction.ScoutForTournament(currentData.LastRound!.EnemyRoundUser!)),
            Button("BattleButton", ConfirmBattle),
            Button("EditTeamButton", static () =>
            {
                MoveSceneToEditTeam();
                new EditTeamUIAction(false, -1).Perform();
            }),
        ]);
        // Called after the handlers are set, because it disables the buttons that can't be used now.
        View.Initialize(currentData);
        View.RootObject!.AddComponent<TournamentRoundTimerComponent>().RefreshAtNextChange(currentData, Refresh);
    }

    /// <summary>Requests and shows new data, after a round or the registration period has begun or ended.</summary>
    private void Refresh() => TournamentDataGetter.Instance.GetCurrentData(data =>
    {
        if (!View.RootObject.Exists())
            return;
        currentData = data;
        View.Initialize(data);
        View.RootObject.GetComponent<TournamentRoundTimerComponent>()!.RefreshAtNextChange(data, Refresh);
        UpdateBadgeAndShowResults(withResults: true);
    });

    private void UpdateBadgeAndShowResults(bool withResults)
    {
        var summary = currentData.SummaryData;
        TournamentSummaryDataCache.Instance.UpdateToExecute(summary, View.UpdateTournamentBatch);
        if (!withResults)
            return;
        if (summary.ResultPopupData is { } result)
            ShowResult(result, currentData, View.UpdateTournamentBatch);
        else
            ShowSeasonResultPopup(summary.SeasonResultPopupData);
    }

    /// <summary>Opens the dialog before a battle, from which the player can also edit his team.</summary>
    private void ConfirmBattle() => new TournamentBattleConfirmPopupAction(currentData.LastRound!, () =>
    {
        View.OpenedEditTeamByPopup();
        MoveSceneToEditTeam();
    }).Perform();

    private static void ShowIntroduction(TournamentCurrentData data) => PlayTournamentScenario(_ => Session.ReturnToBuildMode(false, () =>
    {
        CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Normal, null);
        new TournamentMainUIAction(data).Perform();
        EventSummaryUIAction.CreateAndPerform(EventSummaryType.Tournament);
    }));

    private static void Open(TournamentCurrentData data, Action? createdCallback)
    {
        var main = new TournamentMainUIAction(data);
        main.Perform();
        // New results don't open if the callback returns the player to another window.
        main.UpdateBadgeAndShowResults(withResults: createdCallback == null);
        createdCallback?.Invoke();
    }

    private static void ShowResult(TournamentResultPopupData result, TournamentCurrentData data, Action<TournamentSummaryData> updateBadge)
    {
        var (seasonResult, currentClass) = (data.SummaryData.SeasonResultPopupData, data.TournamentUser.TournamentClass);
        TournamentResultPopupAction.CreateAndPerform(result.TermUserId, result.Round, null, () =>
        {
            // Marks the result as seen only after the popup has opened.
            Session.ExecuteTournamentService(new SawTournamentResultPopupCommand());
            data.SummaryData.ResultPopupData = null;
            TournamentSummaryDataCache.Instance.UpdateToExecuteByOpenResultPopup(updateBadge);
            // The result of a season, which opens next, shows the new class itself.
            if (result.ChangeFromClass != currentClass && seasonResult == null)
                new TournamentClassChangePopupAction(result.ChangeFromClass, currentClass).Perform();
        }, () => ShowSeasonResultPopup(seasonResult));
    }
}

/// <summary>The story scene for players who are new to the tournament.</summary>
public class TournamentScenarioSettings : IUtageSettings
{
    public bool DisableSkipButton => false;

    public string GetScenarioLabel() => StoryManager.GetScenarioLabel(StoryCategory.LEAGUE.ToScenarioName(), 0, isBattleEnded: false);

    public string GetLogName() => "階級戦初回シナリオ";

    public StoryCategory GetCategory() => StoryCategory.LEAGUE;

    public int GetId() => 0;

    public bool IsEpilogue() => false;
}
