using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The advice on the home screen. It comes from a table: of the active rows whose condition is met, the one with the lowest priority number is shown.
/// Each row has a message and an optional action, for which a button appears.
/// </summary>
public partial class NaviSystem
{
    private const string SETTING_PATH = "NaviSystem/navi_messages.csv";

    private List<Element>? elements;
    private SelectEvolutionMaterialTypes? gettableEvolutionMaterials;
    private int waitingLoadCounter;
    private long? advisedPlayerId;

    /// <summary>Whether the player has entered the next tournament.</summary>
    private bool isEntryTournamentMatching;

    /// <summary>Whether the player takes part in a running tournament.</summary>
    private bool isStartedTournament;
    private bool canAttackToutnament;

    public static NaviSystem Instance => World.Current.State<NaviSystem>();

    /// <summary>Whether the player has opened the team editor. Reset when he receives a card.</summary>
    public bool IsOpenedEditTeam { get; set; }

    public bool IsOpenedTournament { get; set; }

    public bool IsOpenedTimeline { get; set; }

    public bool IsWaitingCallback => waitingLoadCounter > 0;

    /// <summary>
    /// Observes the player's new cards from now on, even while the home screen is closed, because he also receives cards elsewhere.
    /// </summary>
    public void ObserveNewCards(Player player)
    {
        if (advisedPlayerId != player.Id)
        {
            // Resets the state that belongs to the previous player.
            IsOpenedEditTeam = IsOpenedTournament = IsOpenedTimeline = false;
            (advisedPlayerId, gettableEvolutionMaterials) = (player.Id, null);
        }
        player.CardAddObservers -= OnCardAdded;
        player.CardAddObservers += OnCardAdded;
    }

    /// <summary>
    /// Passes the current advice to <paramref name="action"/>. With a server, first updates the player's tournament status and the lists of
    /// available materials and gachas. Does nothing while an earlier request is pending.
    /// </summary>
    public void GetNavigation(Player player, GameLogicComponent gameLogic, Action<Element> action)
    {
        if (IsWaitingCallback)
            return;
        Initialize();
        waitingLoadCounter++;
        if (gameLogic.UseNetwork())
            UpdateTournamentStatus(() => UpdateEvolutionMaterialTypes(gameLogic, () => GachaCache.Instance.GetLineup(_ => Finish(), isBlocking: false)));
        else
            Finish();

        void Finish()
        {
            try
            {
                action(UpdateCurrent(player, gameLogic));
            }
            finally
            {
                waitingLoadCounter--;
            }
        }
    }

    /// <summary>Allows a new request while another one is pending. The pending request can still call its handler.</summary>
    public void CencelGetNavigation() => waitingLoadCounter = 0;

    public Element UpdateCurrent(Player player, GameLogicComponent gameLogic)
    {
        canBuildBuildingCache = SelectCanBuildElement(player, gameLogic);
        canUpgradeBuildingCache = SelectCanUpgradeBuildElement(player);
        return elements!.Find(element => element.IsVisible(player)) ?? throw new InvalidOperationException("Not found current navigation.");
    }

    /// <summary>Allows the advice to suggest the team editor again, because the new card may fit into a team.</summary>
    private void OnCardAdded(Player player, CardType type) => IsOpenedEditTeam = false;

    private void UpdateTournamentStatus(Action callback) => TournamentDataGetter.Instance.GetSummaryData(summary =>
    {
        (isEntryTournamentMatching, isStartedTournament, canAttackToutnament) = (summary.IsEntry, summary.HasRound, summary.CanAttack);
        callback();
    });

    private void UpdateEvolutionMaterialTypes(GameLogicComponent gameLogic, Action callback)
    {
        if (gettableEvolutionMaterials?.UpdateTime > TimeService.UtcNow)
        {
            callback();
            return;
        }
        var response = gameLogic.ExecuteBattleService(new GetEvolutionMaterialTypesCommand());
        gameLogic.AddFutureObservers(response, () =>
        {
            // If the request fails, the rest of the advice still works, and the next call sends the request again.
            if (response!.Exception == null)
                gettableEvolutionMaterials = response.Result;
            callback();
        });
    }

    /// <summary>Loads the table on the first call. An invalid active row throws an exception, because skipping it would give wrong advice.</summary>
    private void Initialize()
    {
        if (elements != null)
            return;
        var table = Resources2.Load<TextAsset>(SETTING_PATH, allowNull: false)!;
        var rows = new List<Element>();
        foreach (var line in new CSVReader(SETTING_PATH, table.Text, false).Lines)
        {
            if (!line.GetInt32("PRIORITY", out var priority))
                line.ThrowException("Failed: line.GetInt32(\"PRIORITY\")");
            if (line.GetBool("ACTIVE"))
                rows.Add(new Element(
                    priority, line.GetString("MESSAGE").Replace("\\n", "\n"), Enum.Parse<ConditionType>(line.GetString("CONDITION")),
                    Enum.Parse<ActionType>(line.GetString("DESTINATION"))));
        }
        Resources2.Release(table);
        elements = [.. rows.OrderBy(static element => element.Priority)];
    }

    /// <summary>A row of the table of advice.</summary>
    public class Element(int priority, string originalMessage, ConditionType conditionType, ActionType actionType)
    {
        private readonly Func<Player, bool>? checkFunc = Instance.CheckVisible(conditionType);
        private readonly Action<Player, SceneObject?>? processAction = Instance.ProcessAction(actionType);

        public int Priority => priority;

        public bool IsVisible(Player player) => checkFunc?.Invoke(player) == true;

        public bool HasAction() => actionType != ActionType.NONE;

        public string GetMessage(Player player) => originalMessage.Replace("[PROPERTY]", Instance.GetProperty(conditionType, player));

        /// <param name="sender">The home screen.</param>
        public void ExecuteAction(Player player, SceneObject? sender)
        {
            if (processAction == null)
                return;
            GameLogicComponent.Instance?.ExecutePlayerService(new ClickedNavigationActionCommand(priority, Instance.GetProperty(conditionType, player)));
            processAction(player, sender);
        }
    }
}
