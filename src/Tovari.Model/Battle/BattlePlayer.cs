namespace Tovari;

/// <summary>Whom a battle is fought against.</summary>
public enum BattleMode : byte
{
    Single,
    Multi,
    War,
    League,
    Tournament,
}

/// <summary>
/// Drives one battle: owns its clock, its status, its result and its inputs, and keeps what the attacker has to spend. The
/// order of all that happens in a frame is part of the battle's result.
/// </summary>
public partial class BattlePlayer
{
    /// <summary>The player's pause after which his inputs leave for the server, together.</summary>
    private static readonly TimeSpan FLUSH_BATTLE_EVENT_SPAN = TimeSpan.FromSeconds(2);

    private DateTime controlEventQueuedTime;

    /// <summary>Units that entered another cell in this frame.</summary>
    private readonly HashSet<Unit> movedUnits = [];

    /// <summary>Cards summoned in this frame, until it is announced.</summary>
    private readonly Queue<Card> summonedCards = new();

    /// <summary>The field is told of its driver afterwards.</summary>
    /// <param name="eventRecorder">The inputs of a replay; none for a new battle.</param>
    /// <param name="multiSearchedTime">When the opponent was found: boosts count as of then.</param>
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
        // The assault is an input, performed after the frame's tasks: its bonus starts with the next frame.
        field.OnAssaultSecondObservers += () => scheduler.AddTask(0, () => AssaultSkillLogic?.Execute());
        CalculateSkillPowerByBuilding();
        UpdateReinforcementRequiredDamage();
        RaiserManager.Instance = new RaiserManager(scheduler);
    }

    /// <summary>Puts a driver behind a field. The order of the steps is part of the battle's result.</summary>
    /// <inheritdoc cref="BattlePlayer(Scheduler, EventRecorder?, Field, Player, Team, int, BattleMode, BonusCampaignInfo?, DateTime)"/>
    public static BattlePlayer Create(Field field, Player attackerPlayer, EventRecorder? eventRecorder, int rngSeed, BattleMode battleMode,
        BonusCampaignInfo? bonusCampaignInfo, DateTime multiSearchedTime)
    {
        RandomUtils.SetSeed(rngSeed);
        var scheduler = new Scheduler();
        eventRecorder?.SetBattleContext(field, scheduler);
        var driver = new BattlePlayer(
            scheduler, eventRecorder, field, attackerPlayer, attackerPlayer.SelectedTeam, rngSeed, battleMode, bonusCampaignInfo, multiSearchedTime);
        field.InitializeBattleContext(driver);
        return driver;
    }

    /// <summary>Fired in every frame, also when nobody moved. The set is emptied afterwards.</summary>
    public event Action<HashSet<Unit>>? UnitsMovedObservers;

    /// <summary>The display of a skill's cut-in ended. Its view fires it.</summary>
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

    /// <summary>None after the end.</summary>
    public AssaultSkillLogic? AssaultSkillLogic { get; private set; }

    /// <summary>−1 outside of single-player battles.</summary>
    public int SingleStageId { get; set; } = -1;

    /// <summary>Inputs for the server; none while nothing waits. Each queue that is sent starts anew.</summary>
    public ControlEventQueue? ControlEventQueue { get; private set; }

    public bool IsNeedFlushBattleEventQueue =>
        ControlEventQueue != null && TimeService.UtcNow - controlEventQueuedTime > FLUSH_BATTLE_EVENT_SPAN;

    /// <summary>One frame.</summary>
    public void LogicUpdate()
    {
        // Inputs made before the first frame come before its tasks.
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

    /// <summary>Lets traps look at the unit in this frame.</summary>
    public void RegisterMovedUnit(Unit unit) => movedUnits.Add(unit);

    public void OnMoveUnit(Unit unit, int oldPos, int newPos) => movedUnits.Add(unit);

    /// <summary>A card for the result screen.</summary>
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
