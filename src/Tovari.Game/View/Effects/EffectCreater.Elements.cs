using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the effects that buildings and units have in common: hits, poison, target marks and skills.</summary>
public abstract partial class EffectCreater
{
    /// <summary>Maximum number of hit effects of the same kind that are shown on an element at random offsets.</summary>
    private const int MAX_CREATE_RANDOM_RANGE_EFFECT = 3;

    private const int MAX_BALLISTA_HIT_EFFECTS = 4;

    /// <summary>Size of the area in which hit effects are scattered, in tenths of a world unit.</summary>
    private const int DAMAGE_EFFECT_RANGE = 12;

    /// <summary>If an element has several states, only the lasting effect with the highest priority is shown.</summary>
    private const int POISON_PRIORITY = 10;

    private const float HIT_EFFECT_SECONDS = 0.5f;
    private const float HIT_EFFECT_DELETE_DELAY_BALLISTA = 0.2f;

    /// <summary>Separate from the random generator of the battle, because effects must not change the result.</summary>
    private readonly Random random = new();

    /// <summary>The types that create an effect. Shell isn't one of them, because it only replaces the effect of a projectile.</summary>
    private static readonly SkillEffectType[] shownEffectTypes =
        [SkillEffectType.Append, SkillEffectType.Duration, SkillEffectType.Reaction, SkillEffectType.Ability, SkillEffectType.AttackHit];

    /// <summary>Returns whether hits of the attacker leave smoke, as fire does.</summary>
    public static bool NeedHitEffectSmoke(FieldElement? attacker) => attacker is MapElement building && BuildingData.GetOrDefault(building).LeavesSmoke;

    /// <param name="view">The view of <paramref name="owner"/>.</param>
    protected EffectActionState RegisterCommonEffect(FieldElement owner, FieldElementComponent view)
    {
        var (state, parent, skillEffects) = (new EffectActionState(), view.TransCache, view.SkillEffectComponent!);
        var poison = new OtherSkillEffectCondition(FieldElementStatusType.POISON, "Poison")
            .Add(SkillEffectType.Duration, POISON_PRIORITY,
                _ => CreateEffect(FXPrefabPaths.BUF_POISON, owner, parent, 0, ClipWrap.Loop), () => RemoveEffect(owner, FXPrefabPaths.BUF_POISON));
        var poisoning = poison.CreateParamaters(BattleStatus.MATCH_DURATION);
        state.Register(owner.PoisonedEffectObservers, isPoisoned =>
        {
            if (isPoisoned)
            {
                SoundManager.PlayStatusPosion(owner);
                skillEffects.AddSkillEffectImmediately(poisoning);
            }
            else
            {
                skillEffects.RemoveSkillEffect(poisoning);
            }
        });
        state.Register(owner.DamagedEffectObservers, (attacker, status, damage) => CreateDamageEffect(owner, view, attacker, status, damage));
        state.Register(owner.ClearDamagedEffectObservers, () => skillEffects.ClearCurrentCache(SkillEffectType.AttackHit));
        state.Register(owner.TargetedObservers, () =>
        {
            // One mark is enough for all attackers. It disappears automatically.
            if (GetStackCount(owner, FXPrefabPaths.TARGET) > 0)
                return;
            var mark = CreateEffect(FXPrefabPaths.TARGET, owner, parent, 0, ClipWrap.Default);
            Place(mark, owner.Position, FixedPoint.ZERO);
            TargetMark.SetLayer(mark.SceneObject, owner);
        });
        foreach (var type in shownEffectTypes)
        {
            var wrapMode = type == SkillEffectType.Duration ? ClipWrap.Loop : ClipWrap.Once;
            state.Register(skillEffects.StartObservers[type], (start, result) => StartSkillEffect(start, type, owner, parent, wrapMode, result));
            state.Register(skillEffects.StopObservers[type], condition =>
            {
                if (condition is OtherSkillEffectCondition other)
                    other.Remove(type);
                else if (condition.IsNormalEffect(type))
                    RemoveEffect(owner, SkillEffectComponent.GetSkillEffectPrefabPath(condition.GetEffectId(type)));
            });
        }
        state.RegisterDestroy(owner, () => RemoveEffects(owner));
        return state;
    }

    /// <summary>Shows an effect where a shot of a unit lands. A skill can replace the effect.</summary>
    /// <param name="offset">Offset from the simulated shot to the visible one.</param>
    protected void RegisterShellHitEffect(Unit owner, Transform parent, IShell shell, string hitPath, float deleteDelay, Vector3 offset)
    {
        shell.HitObservers += OnHit;

        void OnHit(IShell landed)
        {
            shell.HitObservers -= OnHit;
            if (SkillEffectComponent.Get(shell.TargetElement) is { } skillEffects
                && skillEffects.StartAttackHit(owner, owner.TargetRange >= 1 ? landed.Position3d : null))
                return;
            // The unit that has shot may have been destroyed in the meantime.
            var effectParent = parent.Exists() || FieldComponent is not { } field ? parent : field.TransCache;
            var effect = CreateEffect(hitPath, owner, effectParent, deleteDelay, ClipWrap.Once);
            Place(effect, landed.Position3d);
            effect.Position += offset;
            DetachFromOwner(effect);
        }
    }

    /// <summary>Makes an effect follow an object of the simulation, such as a projectile, and end together with it.</summary>
    protected static void Follow(Transform effect, IPositioned positioned, Vector3 offset, bool isRotated)
    {
        DetachFromOwner(effect);
        var follower = effect.SceneObject.GetOrAddComponent<PositionComponent>();
        follower.IsRotateToDirection = isRotated;
        follower.Initialize(FieldComponent!, positioned, offset);
    }

    /// <summary>Rotates an effect so that it points away from a position on the ground.</summary>
    protected static void LookAwayFrom(Transform effect, VectorFixedPoint2 position)
    {
        var effectPosition = effect.Position;
        effect.LookAt(effectPosition + effectPosition - FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(position) with { Y = effectPosition.Y });
    }

    /// <param name="isAttacking">Whether to point at the unit's target, if it has one, instead of in the unit's direction.</param>
    protected static void LookAhead(Transform effect, Unit unit, bool isAttacking)
    {
        var targetPosition = isAttacking && unit.Algorithm?.CurrentTarget is { } target
            ? target.GetNearestMapPositionFixed(unit.MapPosition)
            : unit.Position + unit.GetDirectionVector();
        effect.LookAt(FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(targetPosition) with { Y = effect.Position.Y });
    }

    private void StartSkillEffect(StartSkillEffectParamaters start, SkillEffectType type, FieldElement owner, Transform parent, ClipWrap wrapMode,
        StartSkillEffectResult result)
    {
        if (start.Condition is OtherSkillEffectCondition other)
        {
            other.Create(type, result);
            return;
        }
        if (start.Condition?.IsNormalEffect(type) != true
            || !TryCreateSkillEffect(start, start.Condition, type, owner, parent, start.IsHitEffect ? ClipWrap.Default : wrapMode, result))
            return;
        if (start.IsPlaySE)
            SkillEffectComponent.PlaySound(start.Condition.GetEffectId(type), start.IsReused);
    }

    /// <summary>Returns the scale of skill effects on the unit. It is smaller if there are many units, so that the effects don't hide them.</summary>
    private static float GetUnitEffectScale(Unit unit)
    {
        const float FullScaleCount = 10, MinScale = 0.45f;
        var count = 0;
        foreach (var other in unit.Field.Units[unit.BattleSide].All)
            count += other.IsAlive ? 1 : 0;
        return Math.Clamp(MathF.Sqrt(FullScaleCount / Math.Max(1, count)), MinScale, 1);
    }

    private bool TryCreateSkillEffect(StartSkillEffectParamaters start, SkillEffectConditionInterface condition, SkillEffectType type, FieldElement owner,
        Transform parent, ClipWrap wrapMode, StartSkillEffectResult result)
    {
        var path = SkillEffectComponent.GetSkillEffectPrefabPath(condition.GetEffectId(type));
        if (condition.MaxCount(type) is > 0 and var maxCount && GetStackCount(owner, path) >= maxCount)
            return false;
        var lifeTime = 0f;
        var effect = wrapMode == ClipWrap.Loop
            ? CreateEffect(path, owner, parent, 0, wrapMode)
            : CreateAutoDeleteEffect(path, owner, parent, wrapMode, out lifeTime);
        result.DeleteDelay = lifeTime;
        if (start.Position is { } position)
            Place(effect, position);
        else if (start.IsHitEffect)
            PlaceHitEffect(effect, owner, start.Attacker, true);
        else
            effect.Position = parent.Position;
        if (owner is Unit unit)
            effect.LocalScale = new Vector3(GetUnitEffectScale(unit));
        if (start.IsHitEffect)
            DetachFromOwner(effect);
        if (condition.IsEnableRotateEffect(type))
            RotateEffect(effect, type, owner, start.Attacker);
        return true;
    }

    private static void RotateEffect(Transform effect, SkillEffectType type, FieldElement owner, FieldElement? attacker)
    {
        if (attacker != null)
            LookAwayFrom(effect, attacker.Position);
        else if (owner is Unit unit)
            LookAhead(effect, unit, type == SkillEffectType.Ability);
    }

    private void CreateDamageEffect(FieldElement owner, FieldElementComponent view, FieldElement? attacker, DamageEffectStatus status, int damage)
    {
        PlayDamageSound(owner, attacker);
        if (attacker != null && view.SkillEffectComponent is { } skillEffects
            && (skillEffects.StartReaction(attacker, damage) || skillEffects.StartAttackHit(attacker, null)))
            return;
        if (status.HasFlag(DamageEffectStatus.Blocked))
        {
            CreateRandomRangeEffect(FXPrefabPaths.HIT_BLOCK_DAMAGE, owner, attacker, view.TransCache);
            return;
        }
        var isCritical = status.HasFlag(DamageEffectStatus.Critical);
        if (isCritical)
            CreateRandomRangeEffect(FXPrefabPaths.HIT_CRITICAL_DAMAGE, owner, attacker, view.TransCache);
        switch (attacker)
        {
            // These attackers show the hit at the position where their shot lands.
            case Unit unit when UnitEffectCreater.ShowsHitAtImpactPoint(unit.Card.Type):
            case SpearLauncher:
                return;
            case Unit unit when UnitEffectCreater.GetHitEffectPath(unit.Card.Type) is { } hit:
                PlaceHitEffect(CreateEffect(hit, owner, view.TransCache, HIT_EFFECT_SECONDS, ClipWrap.Default), owner, attacker, false);
                return;
            case Ballista ballista:
                CreateBallistaHit(owner, view.TransCache, ballista);
                return;
        }
        if (!isCritical)
            CreateRandomRangeEffect(GetNormalHitEffectPath(attacker), owner, attacker, view.TransCache);
    }

    /// <summary>Returns the effect of a normal hit. Buildings don't use the effect for units, because it shows the arc of a blade.</summary>
    private static string GetNormalHitEffectPath(FieldElement? attacker) =>
        NeedHitEffectSmoke(attacker) ? FXPrefabPaths.HIT_EFFECT_SMOKE : attacker is MapElement ? FXPrefabPaths.ARCHER_HIT : FXPrefabPaths.HIT_EFFECT;

    private void CreateBallistaHit(FieldElement owner, Transform parent, Ballista ballista)
    {
        if (!BuildingEffectCreater.TryGetExplosionPath(ballista, out var path) || GetStackCount(owner, path) >= MAX_BALLISTA_HIT_EFFECTS)
            return;
        var effect = CreateEffect(path, owner, parent, HIT_EFFECT_DELETE_DELAY_BALLISTA, ClipWrap.Default);
        Place(effect, owner.CenterPosition3d);
        DetachFromOwner(effect);
        LookAwayFrom(effect, ballista.GetCenterPosition());
    }

    /// <summary>Shows a hit at a random offset, so that several hits don't cover each other.</summary>
    private void CreateRandomRangeEffect(string path, FieldElement owner, FieldElement? attacker, Transform parent)
    {
        if (GetStackCount(owner, path) < MAX_CREATE_RANDOM_RANGE_EFFECT)
            PlaceHitEffect(CreateEffect(path, owner, parent, HIT_EFFECT_SECONDS, ClipWrap.Default), owner, attacker, true);
    }

    /// <summary>Moves a hit effect to the damaged unit, or to the cell of the damaged building that is nearest to the attacker.</summary>
    private void PlaceHitEffect(Transform effect, FieldElement owner, FieldElement? attacker, bool addsRandomOffset)
    {
        var position = attacker == null ? owner.Position : owner.GetNearestMapPositionFixed(attacker.GetCenterPositionInt());
        Place(effect, position, owner is Unit unit ? unit.FixedAltitude : FixedPoint.ZERO);
        if (attacker != null)
            LookAwayFrom(effect, attacker.Position);
        if (addsRandomOffset)
            effect.LocalPosition += new Vector3(GetRandomOffset(), GetRandomOffset() + 4, 0);

        float GetRandomOffset() => (random.Next(DAMAGE_EFFECT_RANGE) - DAMAGE_EFFECT_RANGE / 2) * 0.1f;
    }

    private static void PlayDamageSound(FieldElement owner, FieldElement? attacker)
    {
        if (owner is Unit damagedUnit)
        {
            SoundManager.PlayDamagedUnit(damagedUnit);
            return;
        }
        if (owner is not MapElement building)
            return;
        if (attacker is not Unit unit)
        {
            SoundManager.PlayBuildingSE(building, BuildingSEType.Damage);
            return;
        }
        SoundManager.PlayBranchSE(unit.Card.Type.Branch, BranchSEType.AddDamage, null, null);
        var material = BuildingDamageEffectTypeExtension.GetDamageEffectType(building);
        if (material == BuildingMaterialType.NONE)
            material = BuildingDamageEffectTypeExtension.GetCrashEffectType(building);
        SoundManager.PlayDamageByBuildingDamageEffectType(material, unit.Card.Type.Branch);
        SoundManager.PlayUnitSE(unit.Card.Type, UnitSEType.AddDamage, null);
    }
}
