using Tovari.Engine;

namespace Tovari;

/// <summary>
/// What the home screen advises: the first row of a table whose condition holds. A row has a message and, mostly, a way to
/// where it can be done.
/// </summary>
public partial class NaviSystem
{
    private const string SETTING_PATH = "NaviSystem/navi_messages.csv";

    private List<Element>? elements;
    private SelectEvolutionMaterialTypes? gettableEvolutionMaterials;
    private int waitingLoadCounter;
    private long? advised;
    private bool isEntryTournamentMatching;
    private bool isStartedTournament;
    private bool canAttackToutnament;

    public static NaviSystem Instance => World.Current.State<NaviSystem>();

    /// <summary>Since the last new card.</summary>
    public bool IsOpenedEditTeam { get; set; }

    public bool IsOpenedTournament { get; set; }

    public bool IsOpenedTimeline { get; set; }

    public bool IsWaitingCallback => waitingLoadCounter > 0;

    /// <summary>Hears of the player's new cards from now on, also while there is no home screen: most come from battles.</summary>
    public void Follow(Player player)
    {
        if (advised != player.Id)
        {
            IsOpenedEditTeam = IsOpenedTournament = IsOpenedTimeline = false;
            (advised, gettableEvolutionMaterials) = (player.Id, null);
        }
        player.CardAddObservers -= OnCardAdded;
        player.CardAddObservers += OnCardAdded;
    }

    /// <summary>
    /// Gives the present advice to <paramref name="action"/>; with a server, when that has told what else can be done now.
    /// Who asks meanwhile is not heard.
    /// </summary>
    public void GetNavigation(Player player, GameLogicComponent gameLogic, Action<Element> action)
    {
        if (IsWaitingCallback)
            return;
        Initialize();
        waitingLoadCounter++;
        if (gameLogic.UseNetwork())
            UpdateTournamentStatus(() => UpdateEvolutionMaterialTypes(gameLogic, () => GachaCache.Instance.GetLineup(_ => Finish())));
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

    /// <summary>Makes way for another request. Its answer may still come.</summary>
    public void CencelGetNavigation() => waitingLoadCounter = 0;

    public Element UpdateCurrent(Player player, GameLogicComponent gameLogic)
    {
        canBuildBuildingCache = SelectCanBuildElement(player, gameLogic);
        canUpgradeBuildingCache = SelectCanUpgradeBuildElement(player);
        return elements!.Find(element => element.IsVisible(player)) ?? throw new InvalidOperationException("Not found current navigation.");
    }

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
        var answer = gameLogic.ExecuteBattleService(new GetEvolutionMaterialTypesCommand());
        gameLogic.AddFutureBlockingObservers(answer, () =>
        {
            // Without an answer the rest of the advice still helps, and the next one asks again.
            if (answer!.Exception == null)
                gettableEvolutionMaterials = answer.Result;
            callback();
        });
    }

    /// <summary>All rows or none: half a table would advise nonsense.</summary>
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

    /// <summary>One row of the table.</summary>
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
