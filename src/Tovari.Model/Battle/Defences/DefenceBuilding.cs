namespace Tovari;

/// <summary>A building that fights attackers. Most kinds select a target and shoot at it.</summary>
public abstract class DefenceBuilding : Building
{
    protected DefenceBuildingMaster? defenceMaster;

    private CloseUnitsCache? closeUnitsCache;
    private Unit? lockTarget;
    private bool wasTargetUndying;

    public Unit? LockTarget => lockTarget;

    /// <summary>The damage of a normal hit, including the changes by abilities. Null until <see cref="InitializeBattleContext"/>.</summary>
    public RaisableValue? AttackDamageValue { get; private set; }

    public int AttackDamage => AttackDamageValue?.Value ?? defenceMaster!.AttackDamage;

    /// <summary>Maximum distance of targets, in cells, inclusive.</summary>
    public int MaxRange => defenceMaster!.MaxRange;

    /// <summary>Minimum distance of targets, in cells, inclusive.</summary>
    public int MinRange => defenceMaster!.MinRange;

    /// <summary>Minimum number of frames between two attacks.</summary>
    public int FireSpanFrame => defenceMaster!.FireTime;

    /// <summary>Frames between the decision to fire and the shot. Only used by <see cref="Cannon"/>.</summary>
    public int FireWaitFrame => defenceMaster!.AttackFrame;

    /// <summary>
    /// The targets to show on screens: flying units (true), walking units (false) or both (null). In battle, buildings attack both.
    /// </summary>
    public virtual bool? IsFlyingTarget => false;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.DefenceBuilding;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DefenceBuildingMaster;

    /// <summary>Whether a shot can hit several units.</summary>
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

    /// <summary>Returns the attack values from the master record of a defence building; null for other records.</summary>
    public virtual DefenceBuildingMaster? ExtractDefenceBuildingMaster(MapElementMaster master) => DefenceBuildingMaster.Extract(master);

    /// <summary>Returns the damage per second to show on screens.</summary>
    public virtual int GetDisplayAttackDamage(int damage, int fireSpanFrame) => DefenceBuildingMaster.GetDisplayAttackDamage(damage, fireSpanFrame);

    /// <summary>Returns the maximum damage to show on screens, or -1 to show none.</summary>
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

    /// <summary>
    /// Returns the previous target if it is still an attacker in range, otherwise the nearest one. Undying units come last. Also searches again if
    /// the target has become undying.
    /// </summary>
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

    /// <summary>Returns whether a target is in range. For views: doesn't change <see cref="LockTarget"/>.</summary>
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

    /// <summary>Calls the handler in every frame until the building is destroyed.</summary>
    protected void RunUntilDestroyed(Action logicUpdate)
    {
        Field.Scheduler!.AddTask(1, logicUpdate);
        DestroyObservers += Stop;

        void Stop()
        {
            DestroyObservers -= Stop;
            Field.SafeRemoveTask(logicUpdate);
        }
    }

    /// <summary>Fires at the target every <see cref="FireSpanFrame"/> frames, starting in the first frame.</summary>
    /// <param name="searchInterval">Frames until the next search if no target was found.</param>
    protected void FireUntilDestroyed(int searchInterval, Action<Unit> fire)
    {
        var count = FireSpanFrame;
        RunUntilDestroyed(() =>
        {
            if (!IsAlive || IsStopped || ++count < FireSpanFrame)
                return;
            if (UpdateLockTarget() is not { IsAlive: true } target)
            {
                count = FireSpanFrame - searchInterval;
                return;
            }
            fire(target);
            count = 0;
        });
    }

    /// <summary>Adds the units that are already on the field to the cache. For buildings that appear during a battle.</summary>
    protected void AddExistingUnitsToCache() => Field.ForceUpdateCloseUnitsCache(closeUnitsCache!);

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
