using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What is seen on buildings and units alike: hits, poison, marks and skills.</summary>
public abstract partial class EffectCreater
{
    private const string HIT_EFFECT = "Effects/Battle/HIT_EFFECT/HIT_EFFECT.prefab";
    private const string HIT_EFFECT_SMOKE = "Effects/Battle/HIT_EFFECT/HIT_EFFECT_SMOKE.prefab";
    private const string CRITICAL_DAMAGE = "Effects/Battle/CRITICAL_DAMAGE/CRITICAL_DAMAGE.prefab";
    private const string BLOCK_DAMAGE = "Effects/Unit/WAR_ELEPHANT/WAR_ELEPHANT_DEFENCE.prefab";
    private const string POISON = "Effects/Battle/UNIT_POISON/UNIT_POISON.prefab";
    private const string TARGET = "Effects/Battle/TARGET/UNIT_TARGET.prefab";

    private const int MAX_CREATE_RANDOM_RANGE_EFFECT = 3;
    private const int MAX_BALLISTA_HITS = 4;
    private const int DAMAGE_EFFECT_RANGE = 12;
    private const int POISON_PRIORITY = 10;
    private const int POISON_FRAMES = 9000;
    private const float HIT_SECONDS = 0.5f;
    private const float HIT_EFFECT_DELETE_DELAY_BALLISTA = 0.2f;
    private const float TARGET_SECONDS = 1;

    private static readonly SkillEffectType[] followedTypes =
        [SkillEffectType.Append, SkillEffectType.Duration, SkillEffectType.Reaction, SkillEffectType.Ability, SkillEffectType.AttackHit];

    /// <param name="view">That of the owner.</param>
    protected EffectActionState RegisterCommonEffect(FieldElement owner, FieldElementComponent view)
    {
        var (state, parent, skillEffects) = (new EffectActionState(), view.TransCache, view.SkillEffectComponent!);
        var poison = new OtherSkillEffectCondition(FieldElementStatusType.POISON, "Poison")
            .Add(SkillEffectType.Duration, POISON_PRIORITY,
                _ => CreateEffect(POISON, owner, parent, 0, ClipWrap.Loop), () => RemoveEffect(owner, POISON));
        var poisoning = poison.CreateParamaters(POISON_FRAMES);
        state.Register(owner.PoisonedEffectObservers, isPoisoned =>
        {
            if (isPoisoned)
            {
                SoundManager.PlayStatusPosion(owner);
                skillEffects.AddDirectly(poisoning);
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
            if (GetStackCount(owner, TARGET) == 0)
                Place(CreateEffect(TARGET, owner, parent, TARGET_SECONDS, ClipWrap.Once), owner.Position, FixedPoint.ZERO);
        });
        foreach (var type in followedTypes)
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
        Action onDestroy = () => RemoveEffects(owner);
        owner.DestroyObservers += onDestroy;
        state.Register(() => owner.DestroyObservers -= onDestroy);
        return state;
    }

    /// <summary>Where a shot of a unit lands. A skill may have its own picture for that.</summary>
    protected void RegisterShellHitEffect(Unit owner, Transform parent, IShell shell, string hitPath, float deleteDelay)
    {
        shell.HitObservers += OnHit;

        void OnHit(IShell landed)
        {
            shell.HitObservers -= OnHit;
            if (SkillEffectComponent.Get(shell.TargetElement) is { } skillEffects
                && skillEffects.StartAttackHit(owner, owner.TargetRange >= 1 ? landed.Position3d : null))
                return;
            var effect = CreateEffect(hitPath, owner, parent, deleteDelay, ClipWrap.Once);
            Place(effect, landed.Position3d);
            Leave(effect);
        }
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

    private bool TryCreateSkillEffect(StartSkillEffectParamaters start, SkillEffectConditionInterface condition, SkillEffectType type, FieldElement owner,
        Transform parent, ClipWrap wrapMode, StartSkillEffectResult result)
    {
        var path = SkillEffectComponent.GetSkillEffectPrefabPath(condition.GetEffectId(type));
        if (condition.MaxCount(type) is > 0 and var most && GetStackCount(owner, path) >= most)
            return false;
        var lifeTime = 0f;
        var effect = wrapMode == ClipWrap.Loop
            ? CreateEffect(path, owner, parent, 0, wrapMode)
            : CreateAutoDeleteEffect(path, owner, parent, wrapMode, out lifeTime);
        result.DeleteDelay = lifeTime;
        if (start.Position is { } position)
            Place(effect, position);
        else if (start.IsHitEffect && start.Attacker != null)
            Scatter(effect, owner, start.Attacker, true);
        else
            effect.Position = parent.Position;
        if (start.IsHitEffect)
            Leave(effect);
        if (condition.IsEnableRotateEffect(type))
            Turn(effect, type, owner, start.Attacker);
        return true;
    }

    private static void Turn(Transform effect, SkillEffectType type, FieldElement owner, FieldElement? attacker)
    {
        if (attacker != null)
            LookAwayFrom(effect, attacker.Position);
        else if (owner is Unit unit)
            LookAhead(effect, unit, type == SkillEffectType.Ability);
    }

    /// <param name="isAttacking">Toward the unit's target and not where it goes.</param>
    protected static void LookAhead(Transform effect, Unit unit, bool isAttacking)
    {
        if (isAttacking && unit.Algorithm?.CurrentTarget is { } target)
            LookAt(effect, target.GetNearestMapPositionFixed(unit.MapPosition));
        else
            LookAt(effect, unit.Position + unit.GetDirectionVector());
    }

    private void CreateDamageEffect(FieldElement owner, FieldElementComponent view, FieldElement? attacker, DamageEffectStatus status, int damage)
    {
        PlayDamageSound(owner, attacker);
        if (attacker != null && view.SkillEffectComponent is { } skillEffects
            && (skillEffects.StartReaction(attacker, damage) || skillEffects.StartAttackHit(attacker, null)))
            return;
        if (status.HasFlag(DamageEffectStatus.Blocked))
        {
            CreateRandomRangeEffect(BLOCK_DAMAGE, owner, attacker, view.TransCache);
            return;
        }
        var isCritical = status.HasFlag(DamageEffectStatus.Critical);
        if (isCritical)
            CreateRandomRangeEffect(CRITICAL_DAMAGE, owner, attacker, view.TransCache);
        switch (attacker)
        {
            // Their shots show it where they land.
            case Unit unit when UnitEffectCreater.HasOwnShellHit(unit.Card.Type):
            case SpearLauncher:
                return;
            case Unit unit when UnitEffectCreater.GetHitPath(unit.Card.Type) is { } hit:
                Scatter(CreateEffect(hit, owner, view.TransCache, HIT_SECONDS, ClipWrap.Default), owner, attacker, false);
                return;
            case Ballista ballista:
                CreateBallistaHit(owner, view.TransCache, ballista);
                return;
        }
        if (!isCritical)
            CreateRandomRangeEffect(attacker is FireArcherTower or TrapBomb ? HIT_EFFECT_SMOKE : HIT_EFFECT, owner, attacker, view.TransCache);
    }

    private void CreateBallistaHit(FieldElement owner, Transform parent, Ballista ballista)
    {
        if (!BuildingEffectCreater.TryGetExplosionPath(ballista, out var path) || GetStackCount(owner, path) >= MAX_BALLISTA_HITS)
            return;
        var effect = CreateEffect(path, owner, parent, HIT_EFFECT_DELETE_DELAY_BALLISTA, ClipWrap.Default);
        Place(effect, owner.CenterPosition3d);
        Leave(effect);
        LookAwayFrom(effect, ballista.GetCenterPosition());
    }

    /// <summary>Several hits in a row lie beside each other.</summary>
    private void CreateRandomRangeEffect(string path, FieldElement owner, FieldElement? attacker, Transform parent)
    {
        if (GetStackCount(owner, path) < MAX_CREATE_RANDOM_RANGE_EFFECT)
            Scatter(CreateEffect(path, owner, parent, HIT_SECONDS, ClipWrap.Default), owner, attacker, true);
    }

    /// <summary>To the side of the owner that the attacker sees.</summary>
    private void Scatter(Transform effect, FieldElement owner, FieldElement? attacker, bool isRandom)
    {
        var position = attacker == null ? owner.Position : owner.GetNearestMapPositionFixed(attacker.GetCenterPositionInt());
        Place(effect, position, owner is Unit unit ? unit.FixedAltitude : FixedPoint.ZERO);
        if (isRandom)
            effect.LocalPosition += new Vector3(Stray(), Stray() + 4, 0);

        float Stray() => (random.Next(DAMAGE_EFFECT_RANGE) - DAMAGE_EFFECT_RANGE / 2) * 0.1f;
    }

    private static void PlayDamageSound(FieldElement owner, FieldElement? attacker)
    {
        if (owner is Unit hurt)
        {
            SoundManager.PlayDamagedUnit(hurt);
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
        var material = BuildingData.GetDamageMaterialType(building);
        if (material == BuildingMaterialType.NONE)
            material = BuildingData.GetCrashMaterialType(building);
        SoundManager.PlayDamageByBuildingDamageEffectType(material, unit.Card.Type.Branch);
        SoundManager.PlayUnitSE(unit.Card.Type, UnitSEType.AddDamage, null);
    }
}
