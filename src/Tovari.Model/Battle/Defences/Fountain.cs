/*
 * Strips buffs from attackers around a building in timed runs. A range cache, fed by the field's
 * unit moves, reports who enters and leaves, and a unit that enters can start a run. Two scheduler
 * tasks then end the effect and allow the next run. The flags canExecute and isExecuting are
 * separate because the effect can be over while the pause still lasts. Stopping the building cuts
 * a run short.
 */
namespace Tovari;

/// <summary>Starts when an attacker comes near. For some time, all attackers in range lose their buffs. Can start again after a pause.</summary>
public class Fountain : DefenceBuilding
{
    /// <summary>The units that have already lost their buffs since the fountain started. Cleared when the effect ends.</summary>
    private readonly HashSet<Unit> executedUnitSet = [];

    private FountainMaster? fountainMaster;
    private RangeUnitsCache? rangeUnitCache;
    private bool canExecute = true;
    private bool isExecuting;

    public ActionWrapper StartObservers { get; set; } = new();

    /// <summary>Raised with true when the effect ends, but not when the fountain is destroyed.</summary>
    public ActionWrapper<bool> EndObservers { get; set; } = new();

    public override MapType MapType => MapType.Fountain;

    public override bool? IsFlyingTarget => null;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.FountainMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.damageType, info.fireTime) = (null, FireSpanFrame);
            return info;
        }
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        Field.DestroyObservers += OnDestroy;
        DestroyObservers += OnDestroy;
        StopObservers += OnStop;
        (canExecute, isExecuting) = (true, false);
        executedUnitSet.Clear();
        var range = new RangeCondition { Position = GetCenterPosition(), RangeMin = MinRange, RangeMax = MaxRange };
        rangeUnitCache = new RangeUnitsCache(range, BattleSide.Defence, null);
        Field.UnitMoveObservers += rangeUnitCache.OnMoveUnit;
        rangeUnitCache.AddUnitObservers += OnAddUnit;
        rangeUnitCache.RemoveUnitObservers += OnRemoveUnit;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref fountainMaster);
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (StartObservers, EndObservers) = (new(), new());
    }

    private void OnAddUnit(Unit unit)
    {
        if (IsStopped)
            return;
        if (isExecuting)
            RemoveBuffs(unit);
        else if (canExecute)
            Start();
    }

    private void OnRemoveUnit(Unit unit)
    {
        if (isExecuting)
            unit.SetExecutingFountainAroundUnit(false);
    }

    private void Start()
    {
        (canExecute, isExecuting) = (false, true);
        StartObservers.Execute();
        Field.Scheduler!.AddTask(0, End, fountainMaster!.AttackDuration);
        // Both delays count from the start of the run, so the pause is their difference: with an
        // AttackDuration of 100 and a FireSpanFrame of 300, it lasts 200 frames.
        Field.Scheduler.AddTask(0, OnEnableExecute, FireSpanFrame);
        foreach (var unit in rangeUnitCache!.Units)
            RemoveBuffs(unit);
    }

    private void RemoveBuffs(Unit unit)
    {
        unit.SetExecutingFountainAroundUnit(true);
        // Add returns false for a unit that left and came back during the same run. It gets the
        // flag again, but its buffs aren't removed a second time.
        if (executedUnitSet.Add(unit))
            Field.OnUnitInvalidBuffAndSkill(unit);
    }

    private void End()
    {
        // The scheduled task can still arrive after a stop has ended the run. Without this check,
        // the observers would be told of the same end twice.
        if (!isExecuting)
            return;
        isExecuting = false;
        EndObservers.Execute(true);
        executedUnitSet.Clear();
        foreach (var unit in rangeUnitCache!.Units)
            unit.SetExecutingFountainAroundUnit(false);
    }

    private void OnEnableExecute()
    {
        canExecute = true;
        // Attackers who stayed in range during the pause don't enter again, so the next run has to
        // be started from here.
        StartIfNeeded();
    }

    private void OnStop(bool isStop)
    {
        if (isStop)
            End();
        else
            StartIfNeeded();
    }

    private void StartIfNeeded()
    {
        if (canExecute && !IsStopped && !isExecuting && rangeUnitCache!.Units.Count > 0)
            Start();
    }

    private void OnDestroy()
    {
        canExecute = false;
        (StartObservers, EndObservers) = (new(), new());
        // The observers have just been replaced, so earlier subscribers don't hear of this end. It
        // comes before the cache is shut down because it clears the flag of the units listed
        // there.
        End();
        rangeUnitCache!.OnDestroy();
        Field.UnitMoveObservers -= rangeUnitCache.OnMoveUnit;
        StopObservers -= OnStop;
        DestroyObservers -= OnDestroy;
        Field.DestroyObservers -= OnDestroy;
        Field.SafeRemoveTask(End);
        Field.SafeRemoveTask(OnEnableExecute);
    }
}
