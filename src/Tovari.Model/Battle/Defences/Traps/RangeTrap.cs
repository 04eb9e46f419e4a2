namespace Tovari;

/// <summary>A trap that attackers trigger by entering a circle around it.</summary>
public abstract class RangeTrap : Trap
{
    protected RangeTrapMaster? trapMaster;

    private HashSet<int>? observedPositions;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.RangeTrapMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.damageRange, info.TriggerRadius) = (EffectRange, trapMaster!.ObserveRange);
            return info;
        }
    }

    protected int EffectRange => trapMaster!.EffectRange;

    /// <summary>Returns no cells during the tutorial, so that attackers don't trigger the ambush before the lesson about it.</summary>
    public override HashSet<int> GetObservedPositions() =>
        observedPositions ??= Field.BattlePlayer!.AttackerPlayer.TutorialData.IsNotOver ? [] : CalculateRangePositions(0, trapMaster!.ObserveRange);

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        observedPositions = null;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        trapMaster = RangeTrapMaster.Extract(Master);
    }

    protected override void OnMove()
    {
        base.OnMove();
        observedPositions = null;
    }

    protected override void Start(Unit? steppedUnit, int newMapPos)
    {
        StopWatchingUnits();
        Field.Scheduler!.AddTask(1, EffectLate, trapMaster!.LateFixedFrames);
        ShowObservers.Execute(false);
    }

    /// <summary>Executes the effect of the trap. <see cref="Start"/> schedules this method.</summary>
    protected virtual void EffectLate()
    {
        ExplodeObservers.Execute();
        Field.SafeRemoveTask(EffectLate);
        Destroy();
    }

    /// <summary>Returns all attackers in range of the effect, whether they fly or not.</summary>
    protected IEnumerable<Unit> GetTargets() => GetUnitsInRange(!ToGround, 0, EffectRange);
}
