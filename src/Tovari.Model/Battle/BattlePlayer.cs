namespace Tovari;

/// <summary>
/// The kind of opponent: a stage (Single), another town in a free battle (Multi), or another town in a competition (the others). Replays of league
/// battles use Multi, too.
/// </summary>
public enum BattleMode : byte
{
    Single,
    Multi,
    War,
    League,
    Tournament,
}

/// <summary>
/// Runs one battle. Owns its clock, status, result and inputs, and the attacker's mana and skill power. The order of the steps in a frame
/// influences the result, so changing it breaks existing replays.
/// </summary>
public partial class BattlePlayer
{
    /// <summary>The queued inputs are sent to the server together when the player hasn't made any for this long.</summary>
    private static readonly TimeSpan FLUSH_BATTLE_EVENT_SPAN = TimeSpan.FromSeconds(2);

    private DateTime controlEventQueuedTime;

    /// <summary>Units that entered or left a cell in this frame, and those added by <see cref="RegisterMovedUnit"/>. Traps check them.</summary>
    private readonly HashSet<Unit> movedUnits = [];

    /// <summary>Cards summoned in this frame for which <see cref="SummonUnitsObservers"/> has not been raised yet.</summary>
    private readonly Queue<Card> summonedCards = new();

    /// <summary>Doesn't set <c>field.BattlePlayer</c>: <see cref="Create"/> does that afterwards.</summary>
    /// <param name="eventRecorder">Inputs to repeat, and the time limit; null for no inputs and the normal limit.</param>
    /// <param name="multiSearchedTime">Time when the opponent was found. In free battles, boosts count if they end after this time.</param>
    public BattlePlayer(Scheduler scheduler, EventRecorder? eventRecorder, Field field, Player attackerPlayer, Team team, int rngSeed,
        BattleMode battleMode, BonusCampaignInfo? bonusCampaignInfo, DateTime multiSearchedTime)
    {
        Field = field;
        AttackerPlayer = attackerPlayer;
        AttackerField = attackerPlayer.Field;
        Team = team;
        BattleMode = battleMode;
        Scheduler = scheduler;
        EventRecorder = eventRecorder ?? new EventRecorder(field, scheduler);
        field.UnitMoveObservers += OnMoveUnit;
        BattleResult = new(field, attackerPlayer, bonusCampaignInfo);
        BattleStatus = new(field, attackerPlayer, scheduler, rngSeed, battleMode, multiSearchedTime);
        InitializeMana();
        InitializeSummonCounter();
        InitializeSkillPower();
        BattleStatus.BattleEndObservers += OnBattleEnd;
        field.InitializeHQObservers += OnHqInitialize;
        CreateSkills();
        BattleContinueStatus = new(this, BattleStatus, field);
        AssaultSkillLogic = AssaultSkillLogic.Create(this);
        // Not immediately: the inputs that place the units follow the input that starts the assault.
        field.OnAssaultSecondObservers += () => scheduler.AddTask(0, () => AssaultSkillLogic?.Execute());
        CalculateSkillPowerByBuilding();
        UpdateReinforcementRequiredDamage();
        RaiserManager.Instance = new RaiserManager(scheduler);
    }

    /// <summary>Creates the battle for a field. The order of the steps influences the result.</summary>
    /// <inheritdoc cref="BattlePlayer(Scheduler, EventRecorder?, Field, Player, Team, int, BattleMode, BonusCampaignInfo?, DateTime)"/>
    public static BattlePlayer Create(Field field, Player attackerPlayer, EventRecorder? eventRecorder, int rngSeed, BattleMode battleMode,
        BonusCampaignInfo? bonusCampaignInfo, DateTime multiSearchedTime)
    {
        RandomUtils.SetSeed(rngSeed);
        var scheduler = new Scheduler();
        eventRecorder?.SetBattleContext(field, scheduler);
        var battlePlayer = new BattlePlayer(
            scheduler, eventRecorder, field, attackerPlayer, attackerPlayer.SelectedTeam, rngSeed, battleMode, bonusCampaignInfo, multiSearchedTime);
        field.InitializeBattleContext(battlePlayer);
        return battlePlayer;
    }

    /// <summary>Raised in every frame, even if no unit moved. Handlers must not keep the set, because it is cleared afterwards.</summary>
    public event Action<HashSet<Unit>>? UnitsMovedObservers;

    /// <summary>Raised by the view after a skill's cut-in, or immediately if there is none.</summary>
    public ActionWrapper EndCutinObservers = new();

    /// <summary>The base on which the battle is fought.</summary>
    public Field Field { get; }

    /// <summary>The attacker's own base.</summary>
    public Field AttackerField { get; }

    public Player AttackerPlayer { get; }

    public Team Team { get; }

    public BattleMode BattleMode { get; }

    public Scheduler Scheduler { get; }

    public BattleStatus BattleStatus { get; }

    public BattleResult BattleResult { get; }

    public EventRecorder EventRecorder { get; }

    public ContinuingBattleStatus BattleContinueStatus { get; }

    /// <summary>Null after the end of the battle.</summary>
    public AssaultSkillLogic? AssaultSkillLogic { get; private set; }

    /// <summary>−1 before the start of the battle and outside of single-player battles.</summary>
    public int SingleStageId { get; set; } = -1;

    /// <summary>Inputs of a battle against another player that haven't been sent to the server yet; null if there are none.</summary>
    public ControlEventQueue? ControlEventQueue { get; private set; }

    public bool IsNeedFlushBattleEventQueue =>
        ControlEventQueue != null && TimeService.UtcNow - controlEventQueuedTime > FLUSH_BATTLE_EVENT_SPAN;

    /// <summary>Simulates one frame.</summary>
    public void LogicUpdate()
    {
        // Inputs made before the battle are performed before the tasks of its first frame.
        if (Scheduler.GameTime == 0)
            PerformEventRecorder();
        RaiserManager.Instance?.LogicUpdate();
        Field.LogicUpdate();
        PerformEventRecorder();
        UnitsMovedObservers?.Invoke(movedUnits);
        movedUnits.Clear();
        BattleContinueStatus.TryEndBattleAtEndOfFrame();
    }

    public void PerformEventRecorder()
    {
        EventRecorder.LogicUpdate();
        while (summonedCards.TryDequeue(out var card))
            SummonUnitsObservers?.Invoke(card);
    }

    public void PushBattleEventQueue(ControlEvent ev)
    {
        ControlEventQueue ??= new();
        ControlEventQueue.Push(ev);
        controlEventQueuedTime = TimeService.UtcNow;
    }

    public void ClearBattleEventQueue() => ControlEventQueue = null;

    /// <summary>Makes traps check the unit in this frame even if it hasn't moved.</summary>
    public void RegisterMovedUnit(Unit unit) => movedUnits.Add(unit);

    public void OnMoveUnit(Unit unit, int oldPos, int newPos) => movedUnits.Add(unit);

    /// <summary>Returns a random card of the team for the result screen.</summary>
    public Card GetBattleMainCard() => Team.CardList[RandomUtils.RangeNonSync(0, Team.CardList.Count)];

    public void ExecuteProcessBattleEndObservers() => BattleStatus.ExecuteProcessBattleEndObservers(BattleResult.EndCause);

    private void OnHqInitialize(MapElement hq)
    {
        Field.InitializeHQObservers -= OnHqInitialize;
        hq.DamagedObservers += OnDamage;
    }

    private void OnBattleEnd(BattleResult.BattleEndCauseType cause)
    {
        BattleStatus.BattleEndObservers -= OnBattleEnd;
        Field.UnitMoveObservers -= OnMoveUnit;
        DestroySkills();
        BattleContinueStatus.OnDestroy();
        AssaultSkillLogic?.Destroy();
        AssaultSkillLogic = null;
        RaiserManager.Instance?.Destroy();
        RaiserManager.Instance = null;
    }
}
