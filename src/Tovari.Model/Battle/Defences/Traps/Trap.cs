namespace Tovari;

/// <summary>A trap is hidden until an attacker comes near, and works once in a battle. Some units can disarm it.</summary>
public abstract class Trap : MapElement
{
    private bool isHidden = true;
    private bool isExecuted;

    /// <summary>Raised when the trap becomes visible.</summary>
    public ActionWrapper TrapTouchedObservers { get; set; } = new();

    /// <summary>Raised when the trap takes effect, for example when an ambush opens.</summary>
    public ActionWrapper ExplodeObservers { get; set; } = new();

    /// <summary>Raised with false when the trap is triggered, and with true when it is disarmed.</summary>
    public ActionWrapper<bool> ShowObservers { get; set; } = new();

    /// <summary>Whether walking units trigger the trap.</summary>
    public abstract bool ToGround { get; }

    /// <summary>Whether flying units trigger the trap.</summary>
    public abstract bool ToAir { get; }

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.hp, info.damageType, info.priorityTarget) = (-1, DamageType.Multi, PriorityTarget.All);
            info.targetMode = (ToGround, ToAir) switch
            {
                (true, true) => AttackTargetMode.Both,
                (true, false) => AttackTargetMode.Ground,
                (false, true) => AttackTargetMode.Air,
                _ => null,
            };
            return info;
        }
    }

    /// <summary>Whether the trap works. If it doesn't, the first attacker who triggers it uses it up without effect.</summary>
    protected virtual bool IsEnable => true;

    public override bool[,] GetMatrix() => Matrix.TRAP;

    /// <summary>Returns the cells on which attackers trigger the trap.</summary>
    public abstract HashSet<int> GetObservedPositions();

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        (TrapTouchedObservers, ExplodeObservers, ShowObservers, FadeOutObservers) = (new(), new(), new(), new());
        Field.BattlePlayer!.UnitsMovedObservers += OnMovedUnits;
        DestroyObservers += DestroyEvent;
        (isHidden, isExecuted) = (true, false);
    }

    /// <summary>Makes the trap visible.</summary>
    public void ExecuteTouchEvent()
    {
        if (!isHidden)
            return;
        isHidden = false;
        TrapTouchedObservers.Execute();
    }

    /// <param name="steppedUnit">The unit that triggered the trap; null for none.</param>
    /// <param name="newMapPos">The unit's cell; −1 for none.</param>
    protected abstract void Start(Unit? steppedUnit, int newMapPos);

    protected virtual void DestroyEvent()
    {
        DestroyObservers -= DestroyEvent;
        StopWatchingUnits();
    }

    protected void StopWatchingUnits() => Field.BattlePlayer!.UnitsMovedObservers -= OnMovedUnits;

    private void OnMovedUnits(HashSet<Unit> units)
    {
        if (!IsAlive || isExecuted)
            return;
        Unit? stepped = null;
        foreach (var unit in units)
        {
            if (!unit.IsAlive || unit.BattleSide != BattleSide.Attacker)
                continue;
            if (unit.BreakTrapStatusSet.Count > 0 && CanBreakTrap(unit))
            {
                ExecuteTouchEvent();
                ShowObservers.Execute(true);
                unit.BreakTrapObservers.Execute(this);
                isExecuted = true;
                return;
            }
            // The cells aren't determined before a unit has moved, because a boulder doesn't notice all obstacles that disappear afterwards.
            if (unit.IsUntargetable || !GetObservedPositions().Contains(unit.MapPosition))
                continue;
            // Units that can't trigger the trap make it visible, too.
            if (IsEnable)
                ExecuteTouchEvent();
            if (unit.IsFlying ? ToAir : ToGround)
                stepped = unit;
        }
        if (stepped == null)
            return;
        isExecuted = true;
        if (IsEnable)
            Start(stepped, stepped.MapPosition);
    }

    private bool CanBreakTrap(Unit unit)
    {
        foreach (var status in unit.BreakTrapStatusSet)
        {
            if (status.TargetTrapType is { } trapType && trapType != BuildingType)
                continue;
            var range = new RangeCondition { Position = Field.Map.GetFixedPointPositionFromMapPosition(unit.MapPosition), RangeMax = status.Range };
            if (unit.IsInDoubleRange(GetCenterPositionInt(), range))
                return true;
        }
        return false;
    }
}

/// <summary>A trap that moves about during a battle.</summary>
public interface IMoveableTrap
{
    VectorFixedPoint2 CurrentPosition { get; }
}

/// <summary>A trap whose damage can be reduced by the ability of the attacker's headquarters.</summary>
public interface IAttackableTrap
{
    /// <summary>Null until the trap takes part in a battle.</summary>
    RaisableValue? AttackDamageValue { get; }
}
