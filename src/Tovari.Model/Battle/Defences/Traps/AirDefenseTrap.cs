namespace Tovari;

/// <summary>Launches a missile at a flying unit that comes near. The missile hits all attackers around the point of impact.</summary>
public class AirDefenseTrap : RangeTrap
{
    private static readonly FixedPoint velocity = FixedPoint.ONE / 10;

    private DamagingRangeTrapMaster? damagingMaster;
    private StraightMove? straightMove;
    private Unit? target;

    public int Damage => damagingMaster!.Damage;

    public override bool ToGround => false;

    public override bool ToAir => true;

    /// <summary>The position of the missile.</summary>
    public override VectorFixedPoint3 Position3d => straightMove?.Position3d ?? base.Position3d;

    public override MapType MapType => MapType.AirDefenseTrap;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DamagingRangeTrapMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            info.attackDamage = Damage;
            info.maxLevelAttackDatame = GetMaxLevelSpecialization<DamagingRangeTrapMaster>()?.Damage ?? -1;
            return info;
        }
    }

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        straightMove = new StraightMove(Field, base.Position3d, velocity);
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref damagingMaster);
    }

    protected override void Start(Unit? steppedUnit, int newMapPos)
    {
        StopWatchingUnits();
        target = steppedUnit;
        Field.UnitMoveObservers += OnMoveUpdate;
        straightMove!.GoalObservers += OnHit;
        ShowObservers.Execute(false);
    }

    protected override void DestroyEvent()
    {
        base.DestroyEvent();
        Field.UnitMoveObservers -= OnMoveUpdate;
    }

    /// <summary>Called when any unit enters or leaves a cell. Makes the missile follow its target, or explode if the target was destroyed.</summary>
    private void OnMoveUpdate(Unit unit, int oldMapPos, int newMapPos)
    {
        if (target is { IsAlive: true })
            straightMove!.Destination = target.Position3d;
        else
            OnHit();
    }

    private void OnHit()
    {
        straightMove!.GoalObservers -= OnHit;
        Field.UnitMoveObservers -= OnMoveUpdate;
        var range = new RangeCondition { Position = straightMove.Position3d.ToVector2dRemoveY(), RangeMax = EffectRange };
        // Copied because destroyed units are removed from the list.
        foreach (var unit in Field.Units[BattleSide.Attacker].GetInRange(range).ToList())
            unit.TryAcceptDamage(Damage, this, executeDamageEffect: true);
        ExplodeObservers.Execute();
        Destroy();
    }
}
