namespace Tovari;

/// <summary>A building that shoots at attackers. It keeps to its target as long as that stays in range.</summary>
public abstract class DefenceBuilding : Building
{
    protected DefenceBuildingMaster? defenceMaster;

    private CloseUnitsCache? closeUnitsCache;
    private Unit? lockTarget;
    private bool wasTargetUndying;

    public Unit? LockTarget => lockTarget;

    /// <summary>What a hit takes, with the changes that abilities lay on it. Only during a battle.</summary>
    public RaisableValue? AttackDamageValue { get; private set; }

    public int AttackDamage => AttackDamageValue?.Value ?? defenceMaster!.AttackDamage;

    /// <summary>Cells, both ends included.</summary>
    public int MaxRange => defenceMaster!.MaxRange;

    /// <inheritdoc cref="MaxRange"/>
    public int MinRange => defenceMaster!.MinRange;

    /// <summary>Frames between two shots.</summary>
    public int FireSpanFrame => defenceMaster!.FireTime;

    /// <summary>Frames between the decision to fire and the shot.</summary>
    public int FireWaitFrame => defenceMaster!.AttackFrame;

    /// <summary>What screens say it shoots at; null for both. It shoots at everything.</summary>
    public virtual bool? IsFlyingTarget => false;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.DefenceBuilding;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DefenceBuildingMaster;

    /// <summary>Whether a shot can hurt more than one.</summary>
    protected virtual DamageType DamageType => DamageType.Single;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            info.attackDamage = GetDisplayAttackDamage(AttackDamage, FireSpanFrame);
            info.maxAttackDamage = GetDisplayMaxAttackDamage();
            if (ExtractDefenceBuildingMaster(GetReleasedMaxLevelMaster()) is { } best)
                info.maxLevelAttackDatame = GetDisplayAttackDamage(best.AttackDamage, best.FireTime);
            (info.minAttackRange, info.maxAttackRange) = (MinRange, MaxRange);
            (info.damageType, info.priorityTarget) = (DamageType, PriorityTarget.All);
            info.targetMode = IsFlyingTarget switch
            {
                false => AttackTargetMode.Ground,
                true => AttackTargetMode.Air,
                null => AttackTargetMode.Both,
            };
            return info;
        }
    }

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override uint CalculateFavoriteMask() =>
        base.CalculateFavoriteMask() | 1u << (int)CardFavorite.DefenceBuilding | 1u << (int)CardFavorite.OtherSideUnit;

    /// <summary>The shooting values of any level of this kind of building.</summary>
    public virtual DefenceBuildingMaster? ExtractDefenceBuildingMaster(MapElementMaster master) => DefenceBuildingMaster.Extract(master);

    /// <summary>Damage per second, as screens show it.</summary>
    public virtual int GetDisplayAttackDamage(int damage, int fireSpanFrame) => DefenceBuildingMaster.GetDisplayAttackDamage(damage, fireSpanFrame);

    /// <summary>-1 where screens show none.</summary>
    public virtual int GetDisplayMaxAttackDamage() => -1;

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        lockTarget = null;
        DestroyObservers += OnDestroy;
        closeUnitsCache = new CloseUnitsCache(this, CalculateRangePositions(MinRange, MaxRange), BattleSide.Attacker, IsFlyingTarget);
        Field.UnitMoveObservers += closeUnitsCache.OnMoveUnit;
        Field.UnitStealthObservers += closeUnitsCache.OnMoveUnit;
        Field.UnitUndyingObservers += closeUnitsCache.OnUndyingUnit;
        AttackDamageValue = new RaisableValue(defenceMaster!.AttackDamage, 1, MAX_ATTACK);
    }

    public bool IsInRange(Unit checkUnit) =>
        checkUnit.IsAlive
        && defenceMaster!.IsInRange((checkUnit.Position - GetCenterPosition()).SqrMagnitude)
        && !checkUnit.IsUntargetable;

    /// <summary>Keeps the target or takes the nearest unit in range. One that can't die any more is let go, unless it was so when it was taken.</summary>
    public Unit? UpdateLockTarget()
    {
        if (lockTarget != null && IsInRange(lockTarget) && lockTarget.BattleSide == BattleSide.Attacker && (wasTargetUndying || !lockTarget.IsUndying))
            return lockTarget;
        lockTarget = null;
        foreach (var candidate in closeUnitsCache!.GetOrderedByDistance())
        {
            if (!IsInRange(candidate))
                continue;
            (lockTarget, wasTargetUndying) = (candidate, candidate.IsUndying);
            break;
        }
        return lockTarget;
    }

    /// <summary>For views; it changes nothing.</summary>
    public bool IsExistTargetInRange()
    {
        if (closeUnitsCache == null)
            return false;
        if (lockTarget != null && IsInRange(lockTarget))
            return true;
        foreach (var candidate in closeUnitsCache.GetOrderedByDistance())
        {
            if (IsInRange(candidate))
                return true;
        }
        return false;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        defenceMaster = ExtractDefenceBuildingMaster(Master);
    }

    /// <summary>Runs the weapon in every frame until the building falls.</summary>
    protected void Operate(Action logicUpdate)
    {
        Field.Scheduler!.AddTask(1, logicUpdate);
        DestroyObservers += Stop;

        void Stop()
        {
            DestroyObservers -= Stop;
            Field.SafeRemoveTask(logicUpdate);
        }
    }

    /// <summary>Fires at its target once in <see cref="FireSpanFrame"/> frames, from the first frame on.</summary>
    /// <param name="framesToNextLook">The pause after a look that found nobody.</param>
    protected void Operate(int framesToNextLook, Action<Unit> fire)
    {
        var count = FireSpanFrame;
        Operate(() =>
        {
            if (!IsAlive || IsStopped || ++count < FireSpanFrame)
                return;
            if (UpdateLockTarget() is not { IsAlive: true } target)
            {
                count = FireSpanFrame - framesToNextLook;
                return;
            }
            fire(target);
            count = 0;
        });
    }

    /// <summary>For a building that appears in the middle of a battle: it has missed their moves.</summary>
    protected void SeeUnitsOnField() => Field.ForceUpdateCloseUnitsCache(closeUnitsCache!);

    protected void Strike(FieldElement target, int damage, bool isCritical = false) =>
        target.TryAcceptDamage(damage, this, executeDamageEffect: true, executeCriticalEffect: isCritical);

    private void OnDestroy()
    {
        lockTarget = null;
        DestroyObservers -= OnDestroy;
        Field.UnitMoveObservers -= closeUnitsCache!.OnMoveUnit;
        Field.UnitStealthObservers -= closeUnitsCache.OnMoveUnit;
        Field.UnitUndyingObservers -= closeUnitsCache.OnUndyingUnit;
        AttackDamageValue!.Destroy();
    }
}
