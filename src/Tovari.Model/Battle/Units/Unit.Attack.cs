namespace Tovari;

/// <summary>Carries out the unit's attacks and abilities. Its behaviour decides when, and on which target.</summary>
public partial class Unit
{
    private static readonly FixedPoint WALL_BREAKER_EXPLODE_DAMAGE_RATIO = FixedPoint.Create(50);
    private static readonly FixedPoint AREA_BREAKER_EXPLODE_DAMAGE_RATIO = FixedPoint.Create(50);
    public static readonly FixedPoint RAM_ATTACK_WALL_DAMAGE_RATIO = FixedPoint.Create(3);
    public static readonly FixedPoint COMMON_TREASURE_DAMAGE_RATIO = FixedPoint.Create(2);
    private static readonly FixedPoint COMMON_WALL_DAMAGE_RATIO = FixedPoint.Create(2);
    private static readonly FixedPoint ARCHERY_CAVALRY_CRITICAL_DAMAGE_RATIO = FixedPoint.Create(20);

    private const int AVENGE_EFFECT_FRAMES = 50;
    private const int BLOW_FRAMES = 20;

    private Action<Unit, FieldElement>? overrideAttackAction;
    private Action<FieldElement>? cachedAttackAction;
    private Action<IShell>? cachedAreaAttackAction;
    private FieldElement? currentAttackTarget;
    private int avengeTime = -AVENGE_EFFECT_FRAMES;

    /// <summary>The element that the unit aims at. Setting another one also replaces the prepared projectile.</summary>
    public FieldElement? CurrentTarget
    {
        get => currentAttackTarget;
        set
        {
            var isChanged = currentAttackTarget != value;
            currentAttackTarget = value;
            mustStopResting |= isChanged;
            if (isChanged && shellToFire != null)
                GetNewShell(value, true);
        }
    }

    /// <summary>Sum of the bonuses for lost allies nearby. Not used at present.</summary>
    public int AvengeValue { get; private set; }

    public override WeakType? AttackType => type.Branch == CardBranch.ArcheryCavalry ? WeakType.Fire : null;

    /// <summary>Statuses that cancel weaknesses of the unit.</summary>
    public HashSet<WeakTypeStatus> InvalidWeakSet { get; set; } = [];

    public void Attack(FieldElement target)
    {
        if (AbilityValue.IsAssaultAttackerBuff && !isAssaultAttackerBuffAttacked)
        {
            isAssaultAttackerBuffAttacked = true;
            AssaultAttackerBuffAttackObservers.Execute(target);
        }
        if (type.Branch == CardBranch.Catapult)
            ActivateAbility(target, cachedAreaAttackAction ??= AttackAreaInternal);
        else
            ActivateAbility(target, cachedAttackAction ??= AttackInternal);

        // A unit that hits everything around itself needn't turn.
        if (TargetRange <= 0 || MaxRange >= 2)
            Face(GetNearestAttackablePosition(target));
    }

    /// <summary>Uses the main ability. Calls <paramref name="abilityFunc"/> when the projectile hits, or immediately if there is none.</summary>
    public void ActivateAbility(FieldElement target, Action<FieldElement> abilityFunc) =>
        ActivateAbility(target, abilityFunc, null, MaxRange > 0, true);

    public void ActivateAbility(FieldElement target, Action<IShell> shellFunc) =>
        ActivateAbility(target, null, shellFunc, MaxRange > 0, true);

    public void ActivateSubAbility(FieldElement target, Action<FieldElement> abilityFunc) =>
        ActivateAbility(target, abilityFunc, null, type.SubAbilityRange > 0, false);

    /// <summary>Carries out the effect of an attack at the moment of the hit.</summary>
    public void AttackInternal(FieldElement target) => AttackInternal(target, target.GetNearestMapPositionFixed(MapPosition));

    public void AttackInternal(FieldElement target, VectorFixedPoint2 targetPos)
    {
        if (overrideAttackAction != null)
        {
            overrideAttackAction(this, target);
            AttackHitEffectObservers.Execute(this, target);
            return;
        }
        if (TargetRange < 1)
        {
            DealDamageInternal(target);
            return;
        }

        if (type.Branch == CardBranch.Catapult)
            Field.ShakeObservers.Execute(new ShakeOwnerBasic("TovariMortar"));
        foreach (var element in GetAttackableTargetsInArea(MaxRange <= 1 ? position : targetPos, TargetRange))
            DealDamageInternal(element);
        if (!IsDead)
            AttackAreaObservers?.Invoke(target);
    }

    public void AttackAreaInternal(IShell shell) => AttackInternal(shell.TargetElement!, shell.Position3d.ToVector2dRemoveY());

    public void DealDamageInternal(FieldElement target)
    {
        if (IsInvalidBuilding(target))
            return;
        var damage = CalculateDealDamage(target, out var isCritical);
        target.TryAcceptDamage(damage, this, executeDamageEffect: true, executeCriticalEffect: isCritical);
        if (!IsDead)
            AttackObservers?.Invoke(target);
    }

    /// <summary>Returns the damage of one hit, before the target's defence reduces it.</summary>
    public int CalculateDealDamage(FieldElement target, out bool isCritical)
    {
        isCritical = CheckWeakTypeTarget(target);
        var ratio = isCritical ? ARCHERY_CAVALRY_CRITICAL_DAMAGE_RATIO : GetFavoriteDamageRatio(target);
        var percentage = card.CardAbility.Calculate(ratio.ToInt() * 100, CardAbilityLogicType.UnitWeakDamageUp, target.EnemyCategory);
        ratio = FixedPoint.Create(percentage) / 100;
        if (ratio == FixedPoint.ZERO)
            ratio = FixedPoint.ONE;
        ratio = MathUtils.Max(ratio, SpecificAttackValue.GetMaxRaised(target).Value);
        return Math.Max(1, (AbilityValue.Value * ratio).ToIntCeil());
    }

    /// <summary>
    /// Returns the elements that an ability hits, ordered by object ID. An area ability hits around the unit itself if the unit's range is at most 1,
    /// otherwise around the target, to which the unit turns.
    /// </summary>
    /// <param name="rangeFromAbility">Whether the radius grows with the strength of the ability.</param>
    public FieldElement[] CalculateHitElements(FieldElement target, bool rangeFromAbility, Func<FieldElement, bool> condition)
    {
        if (IsDead)
            return [];
        var radius = rangeFromAbility ? GetAbilityIncreasedTargetRange() : TargetRange;
        if (radius <= 0)
            return !IsInvalidBuilding(target) && condition(target) ? [target] : [];

        var aim = target.GetNearestMapPositionFixed(MapPosition);
        if (MaxRange > 1)
            Face(aim);
        return Array.FindAll(GetAttackableTargetsInArea(MaxRange <= 1 ? position : aim, radius),
            element => !IsInvalidBuilding(element) && condition(element));
    }

    /// <summary>Adds an action that is called instead of dealing damage when the unit's attack hits.</summary>
    public void AddOverrideAttackAction(Action<Unit, FieldElement> action) => overrideAttackAction += action;

    public void RemoveOverrideAttackAction(Action<Unit, FieldElement> action) => overrideAttackAction -= action;

    public void ResetOverrideAttackAction() => overrideAttackAction = null;

    /// <summary>Damages enemies around the unit, and destroys the unit itself.</summary>
    public void Explode()
    {
        ForceAbilityUse();
        var area = CreateArea(position, TargetRange);
        foreach (var element in GetExplosionTargets(area))
            element.TryAcceptDamage(GetExplosionDamage(element), this, executeDamageEffect: true);
        foreach (var unit in Field.GetAllInRange(Field.Units[battleSide.OtherSide()].GetByPosition, area))
        {
            if (type.IsTargetable(unit.IsFlying))
                unit.TryAcceptDamage(AbilityValue.Value, this, executeDamageEffect: true);
        }
        AttackEffectObservers.Execute(null);
        Destroy();
    }

    /// <summary>Adds the bonus for a lost unit of the same side to <see cref="AvengeValue"/>.</summary>
    public void Avenge()
    {
        AvengeValue += SubAbilityValue;
        if (Time - avengeTime <= AVENGE_EFFECT_FRAMES)
            return;
        AvengeEffectObservers.Execute(new(true, Raiser.Type.Ability, AVENGE_EFFECT_FRAMES * Scheduler.INVERSE_FIXED_FPS, null, 0));
        avengeTime = Time;
    }

    /// <summary>Throws the unit off the field.</summary>
    public void Blow()
    {
        Stop(false, -1);
        Field.Scheduler!.AddTask(0, Destroy, BLOW_FRAMES);
        BlowObservers?.Invoke();
    }

    private void ActivateAbility(FieldElement target, Action<FieldElement>? abilityFunc, Action<IShell>? shellFunc, bool isUseShell,
        bool isMainAbility)
    {
        ForceAbilityUse();
        if (isUseShell && GetNewShell(target, true) is { } shell)
        {
            shell.HitElemObservers += abilityFunc;
            shell.HitObservers += shellFunc;
            shell.HitObservers += DoShellHitObservers;
            AbilityEffectObservers.Execute(target);
            ProjectilePositionObservers.Execute(shell, isMainAbility);
            LaunchShell();
            return;
        }
        AbilityEffectObservers.Execute(target);
        abilityFunc?.Invoke(target);
        AttackEffectObservers.Execute(target);
    }

    private FixedPoint GetFavoriteDamageRatio(FieldElement target)
    {
        if (target is Wall && type.Branch == CardBranch.Ram)
            return RAM_ATTACK_WALL_DAMAGE_RATIO;
        if (target is Wall && type.Favorite == CardFavorite.Wall)
            return COMMON_WALL_DAMAGE_RATIO;
        if (target is ResourceBuilding && type.Favorite == CardFavorite.Treasure)
            return COMMON_TREASURE_DAMAGE_RATIO;
        return FixedPoint.ONE;
    }

    /// <summary>
    /// Returns the map elements that the unit's explosion damages: for attackers the buildings and walls in the area, for defenders the headquarters
    /// if it is in the area.
    /// </summary>
    private IEnumerable<MapElement> GetExplosionTargets(RangeCondition area)
    {
        if (battleSide == BattleSide.Attacker)
            return Field.GetMapElementsInRange<MapElement>(area).Where(static element => !IsHQ(element));
        return Field.HQ is { } hq && hq.GetPositions().Exists(cell => IsInRange(cell, area)) ? [hq] : [];
    }

    private int GetExplosionDamage(MapElement element)
    {
        if (type.Role == CardRole.AreaBreaker)
            return (AbilityValue.Value * AREA_BREAKER_EXPLODE_DAMAGE_RATIO).ToInt();
        return element.MapType == MapType.Wall ? (AbilityValue.Value * WALL_BREAKER_EXPLODE_DAMAGE_RATIO).ToInt() : AbilityValue.Value;
    }

    private FieldElement[] GetAttackableTargetsInArea(VectorFixedPoint2 centre, int radius) =>
        Field.GetAllInRange(GetAttackableTargets, CreateArea(centre, radius));

    private void Face(VectorFixedPoint2 point) => SetDirection(point.x - position.x, point.y - position.y, true);
}
