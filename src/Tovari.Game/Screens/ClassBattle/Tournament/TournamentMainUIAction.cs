using Tovari.Engine;

namespace Tovari;

/// <summary>The home of the tournament: entry, opponent, and the ways to everything else of it.</summary>
public partial class TournamentMainUIAction : GUISharedViewAction<TournamentMainUIView>
{
    private readonly TournamentCurrentData currentData;

    public TournamentMainUIAction(TournamentCurrentData currentData) => this.currentData = currentData;

    /// <summary>Teams are edited between two battles: nothing of the last one may show there.</summary>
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

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(currentData);
        UpdateProperties([
            OnClick("HistoryButton", static () => TournamentHistoryUIAction.CreateAndPerform(null, -1)),
            OnClick("PrizeButton", () => new TournamentPrizeUIAction(currentData).Perform()),
            OnClick("ClassButton", () => new TournamentClassUIAction(currentData).Perform()),
            OnClick("SummaryButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.Tournament)),
            OnClick("SettingButton", () => new TournamentSettingUIAction(currentData).Perform()),
            OnClick("PrizeShopButton", static () => PrizeShopUIAction.Create().Perform()),
            OnClick("LeagueButton", static () => LeagueMainUIAction.CreateAndPerform()),
            OnClick("EntryButton", () => Entry(true)),
            OnClick("CancelEntryButton", () => Entry(false), currentData.CanCancelEntry),
            OnClick("ScoutButton", () => VisitMainUIAction.ScoutForTournament(currentData.LastRound!.EnemyRoundUser!), currentData.CanAttack),
            OnClick("BattleButton", Confirm, currentData.CanAttack),
            OnClick("EditTeamButton", static () =>
            {
                MoveSceneToEditTeam();
                new EditTeamUIAction(false, -1).Perform();
            }),
        ]);
    }

    private static GUIControllerInfo OnClick(string name, Action action, bool isEnabled = true)
        => new() { Name = name, Enabled = isEnabled, ClickEvent = _ => action() };

    private void Confirm() => new TournamentBattleConfirmPopupAction(currentData.LastRound!, () =>
    {
        View.OpenedEditTeamByPopup();
        MoveSceneToEditTeam();
    }).Perform();
}
