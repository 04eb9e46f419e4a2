/*
 * Shows and sounds the effects of a unit by subscribing to its observers. RegisterUnitEffect is
 * the way in: it gathers the subscriptions in one EffectActionState and hands that to the caller.
 * Shots run through CreateShellEffect, which makes the projectile follow the simulated shell and
 * plays the hit sound when the shell lands. States such as berserk or healing go through the
 * unit's SkillEffectComponent with a priority, while smoke, selection marks and deaths are created
 * directly. Lasting effects are found again by owner and prefab path, so the same path must be
 * used to create and to remove one.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the effects of units, for example when they are summoned, shoot or are destroyed.</summary>
public class UnitEffectCreater : EffectCreater
{
    /// <summary>
    /// Shared by summoning, hits at the impact point and short state effects, so a change here
    /// alters all three.
    /// </summary>
    private const float SHORT_EFFECT_SECONDS = 2;
    private const float DEATH_EFFECT_SECONDS = 3;
    private const float HEAL_EFFECT_SECONDS = 1;

    /// <summary>The range for which the circle of a skill was designed, in cells.</summary>
    private const int AREA_TEMPLATE_RANGE = 10;

    // If a unit has several states, only the one with the highest priority is shown.
    private const int STATE_PRIORITY = 9;

    // A short effect isn't shown while another one with a higher priority is visible.
    private const int SHORT_EFFECT_PRIORITY = 30;

    /// <summary>The effects for projectiles and hits, for the branches that have their own.</summary>
    private static readonly Dictionary<CardBranch, (string? Attack, string Hit)> unitsFXDictionary = new()
    {
        [CardBranch.Archer] = (FXPrefabPaths.ARCHER, FXPrefabPaths.ARCHER_HIT),
        [CardBranch.Catapult] = (FXPrefabPaths.CATAPULT, FXPrefabPaths.CATAPULT_HIT),
        [CardBranch.ArcheryCavalry] = (FXPrefabPaths.ARCHERY_CAVALRY, FXPrefabPaths.ARCHERY_CAVALRY_HIT),
        [CardBranch.Ram] = (null, FXPrefabPaths.RAM_HIT),
        [CardBranch.WarElephant] = (null, FXPrefabPaths.WAR_ELEPHANT_HIT),
        [CardBranch.Medic] = (FXPrefabPaths.HEALER, FXPrefabPaths.HEALER_HIT),
        [CardBranch.Mage] = (FXPrefabPaths.MAGE, FXPrefabPaths.ARCHERY_CAVALRY_HIT),
    };

    /// <summary>
    /// Filled on demand by GetUnitEffectPosition. A null value means that the branch has no
    /// settings asset, and is kept so that the asset isn't looked up again for each shot.
    /// </summary>
    private readonly Dictionary<CardBranch, Position?> unitFXPositions = [];

    /// <summary>
    /// Null for a branch that isn't in the table, because the default tuple holds two nulls, and
    /// also for Ram and WarElephant, which have only a hit effect.
    /// </summary>
    public static string? GetAttackEffectPath(CardType type) => unitsFXDictionary.GetValueOrDefault(type.Branch).Attack;

    /// <summary>
    /// Null only for branches outside the table; CreateShellEffect then falls back to the common
    /// hit effect.
    /// </summary>
    public static string? GetHitEffectPath(CardType type) => unitsFXDictionary.GetValueOrDefault(type.Branch).Hit;

    /// <summary>Returns whether hits are shown where the shot lands instead of on the target.</summary>
    public static bool ShowsHitAtImpactPoint(CardType type) =>
        type.ProjectileType != CardProjectileType.None && type.Branch is CardBranch.ArcheryCavalry or CardBranch.Medic or CardBranch.Catapult;

    /// <summary>
    /// WarElephant shares the large summon effect with the machines but has a death effect of its
    /// own, so a new large branch needs an entry here and in GetDeathEffectPath.
    /// </summary>
    public static bool NeedLargeSummon(CardType type) => type.Branch is CardBranch.Catapult or CardBranch.Ram or CardBranch.WarElephant;

    public static string GetDeathEffectPath(CardType type) => type.Branch switch
    {
        CardBranch.Catapult or CardBranch.Ram => FXPrefabPaths.UNIT_DEATH_MACHINE,
        CardBranch.WarElephant => FXPrefabPaths.UNIT_DEATH_LARGE,
        _ => FXPrefabPaths.UNIT_DEATH,
    };

    /// <summary>
    /// Returns null, with nothing registered, when there is no field component. Otherwise the
    /// common effects are registered first, and the returned state carries the registrations made
    /// here.
    /// </summary>
    public EffectActionState? RegisterUnitEffect(Unit owner, UnitComponent comp)
    {
        if (FieldComponent == null)
            return null;
        var (state, parent, type) = (RegisterCommonEffect(owner, comp), comp.TransCache, owner.Card.Type);
        // Without an attack path, neither shells nor attacks are observed, so a Ram also gets no
        // hit sound from OnHitUnitShell.
        if (GetAttackEffectPath(type) is { } attackPath)
        {
            // Secondary abilities still make the call, with an empty path, because a skill may
            // supply its own projectile and the hit sound is needed in either case.
            state.Register(owner.ProjectilePositionObservers, (shell, isMainAbility) => CreateShellEffect(owner, comp, shell, isMainAbility ? attackPath : ""));
            state.Register(owner.AttackEffectObservers, _ =>
            {
                var effect = CreateEffect(attackPath, owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once);
                // Detached, because wall and area breakers are destroyed by their own attack, and the effect must remain visible.
                if (owner.IsAlive && type.Role is CardRole.WallBreaker or CardRole.AreaBreaker)
                    DetachFromOwner(effect);
            });
        }
        RegisterDeath(state, owner, parent);
        RegisterHealingAndSelectionEffects(state, owner, comp);
        RegisterStateEffects(state, owner, comp);
        if (owner.BattleSide == BattleSide.Attacker)
        {
            // Placed at the unit's position and then detached, so that the effect stays where the
            // unit appeared instead of moving along with it.
            var summon = CreateEffect(NeedLargeSummon(type) ? FXPrefabPaths.SUMMON_LARGE : FXPrefabPaths.SUMMON, owner, parent, SHORT_EFFECT_SECONDS, ClipWrap.Once);
            Place(summon, owner.Position, FixedPoint.ZERO);
            DetachFromOwner(summon);
        }
        return state;
    }

    /// <param name="path">The effect of the branch's projectiles; empty for secondary abilities, which show only the effect of a skill.</param>
    private void CreateShellEffect(Unit owner, UnitComponent comp, IShell shell, string path)
    {
        // Comes before the early returns below, so that a shell without a visible effect still
        // makes its hit sound.
        shell.HitObservers += OnHitUnitShell;
        var type = owner.Card.Type;
        var isFollowing = type.ProjectileType != CardProjectileType.None;
        // The skill component may turn even an empty path into a visible one. Types without a
        // projectile skip this, so their secondary abilities end at the next check.
        if (isFollowing)
            path = comp.SkillEffectComponent!.GetShellEffectPath(path);
        if (path == "")
            return;
        // Without a projectile, the effect plays once at the unit for the length of the ability,
        // and no impact effect is registered.
        if (!isFollowing)
        {
            CreateEffect(path, owner, comp.TransCache, ToSeconds(owner.AbilityWait), ClipWrap.Once);
            return;
        }
        var effect = CreateEffect(path, owner, comp.TransCache, LONGEST_FLIGHT_SECONDS, ClipWrap.Loop);
        // Read once, for the direction at launch: a unit that turns later doesn't shift a shot in
        // flight. The impact effect gets the same offset, so it matches the visible shot and not
        // the simulated one.
        var offset = GetUnitEffectPosition(type.Branch, owner.GetDirection());
        if (ShowsHitAtImpactPoint(type))
            RegisterShellHitEffect(owner, comp.TransCache, shell, GetHitEffectPath(type) ?? FXPrefabPaths.HIT_EFFECT, SHORT_EFFECT_SECONDS, offset);
        Follow(effect, shell, offset, type.Branch != CardBranch.Catapult);
    }

    /// <summary>
    /// Returns the offset from a simulated shot to the visible one, for a direction of the unit; zero for branches without settings.
    /// </summary>
    private Vector3 GetUnitEffectPosition(CardBranch branch, int direction)
    {
        if (!unitFXPositions.TryGetValue(branch, out var settings))
            unitFXPositions[branch] = settings = Resources2.Load<Position>($"Effects/UnitEffectSettings/{branch}AttackEffectPosition.asset", allowNull: true);
        // The settings need an entry for each direction that the unit can return, since the index
        // isn't checked.
        return settings?.positions[direction].ToVector3() ?? Vector3.Zero;
    }

    private static void OnHitUnitShell(IShell shell)
    {
        // Removed before the checks, so that muted shells are unsubscribed too and a shell sounds
        // at most once.
        shell.HitObservers -= OnHitUnitShell;
        if (shell.MuteSE || shell.OwnerElement is not Unit owner)
            return;
        SoundManager.PlayBranchSE(owner.Card.Type.Branch, BranchSEType.ShellHit, null, null);
        SoundManager.PlayUnitSE(owner.Card.Type, UnitSEType.ShellHit, null);
    }

    private void RegisterDeath(EffectActionState state, Unit owner, Transform parent) => state.RegisterDestroy(owner, () =>
    {
        // Units can also be removed with hit points left, for example when they blow themselves up.
        if (!owner.IsAlive)
            CreateDestroyEvent(GetDeathEffectPath(owner.Card.Type), owner, parent, DEATH_EFFECT_SECONDS);
    });

    private void RegisterHealingAndSelectionEffects(EffectActionState state, Unit owner, UnitComponent comp)
    {
        // Both conditions share one prefab and differ only in the animation that they play.
        var (healing, healingFromSkill) = (CreateHealingCondition("Heal"), CreateHealingCondition("HealFromSkill"));
        comp.HealedObservers += OnHealed;
        comp.SelectedObservers += OnSelected;
        // These two handlers are added to the component directly, not through the state, so their
        // removal has to be handed to the state separately.
        state.Register(() =>
        {
            comp.HealedObservers -= OnHealed;
            comp.SelectedObservers -= OnSelected;
        });

        void OnHealed(bool isFromSkill, float delay) =>
            comp.SkillEffectComponent!.AddSkillEffectImmediately((isFromSkill ? healingFromSkill : healing).CreateParamaters(ToFrames(delay)));

        OtherSkillEffectCondition CreateHealingCondition(string name) =>
            new OtherSkillEffectCondition(FieldElementStatusType.HEAL, name).Add(SkillEffectType.Duration, STATE_PRIORITY, result =>
            {
                // While a healing effect is visible, another heal only replays the animation. The
                // assignment inside the call gives the effect and the condition the same time, 1
                // second.
                if (GetStackCount(owner, FXPrefabPaths.BUF_HEAL) == 0)
                    CreateEffect(FXPrefabPaths.BUF_HEAL, owner, comp.TransCache, result.DeleteDelay = HEAL_EFFECT_SECONDS, ClipWrap.Once);
                comp.PlayHealAnimation(name);
            }, () => RemoveEffect(owner, FXPrefabPaths.BUF_HEAL));

        // The marks get no end time, so deselecting must remove each of them by path. The circle
        // is scaled from its design range of 10 cells: a range of 15 gives a scale of 1.5.
        void OnSelected(bool isActive)
        {
            if (!isActive)
            {
                RemoveEffect(owner, FXPrefabPaths.UNIT_LINK);
                RemoveEffect(owner, FXPrefabPaths.FORECAST_ARROW_ELEPHANT);
                comp.SetArrowEffect(null);
                RemoveEffect(owner, FXPrefabPaths.UNIT_AREA);
                return;
            }
            // A repeated selection must not stack a second set of marks; the link stands for the
            // whole set, as it is created for every selected unit.
            if (GetStackCount(owner, FXPrefabPaths.UNIT_LINK) > 0)
                return;
            CreateEffect(FXPrefabPaths.UNIT_LINK, owner, comp.TransCache, 0, ClipWrap.Loop);
            // One circle is enough for a platoon.
            if (owner.Field.BattlePlayer?.GetSkill(owner.Card) is { IsUsed: false, Logic.ShownRange: > 0 and var range }
                && owner.Field.Units[BattleSide.Attacker].All.First(unit => unit.Card == owner.Card) == owner)
                CreateEffect(FXPrefabPaths.UNIT_AREA, owner, comp.TransCache, 0, ClipWrap.Loop).LocalScale = new Vector3((float)range / AREA_TEMPLATE_RANGE);
            // Unlike the circle, the arrow isn't limited to one unit of the platoon. The component
            // receives it here and is given null on deselection.
            if (owner.Card.Type.SkillType()?.HasSkillLogicType(SkillLogicType.AssaultRangeDamage) == true
                && owner.Field.BattlePlayer!.GetSkill(owner.Card) is { IsUsed: false })
                comp.SetArrowEffect(CreateEffect(FXPrefabPaths.FORECAST_ARROW_ELEPHANT, owner, comp.TransCache, 0, ClipWrap.Loop));
        }
    }

    private void RegisterStateEffects(EffectActionState state, Unit owner, UnitComponent comp)
    {
        var (parent, skillEffects) = (comp.TransCache, comp.SkillEffectComponent!);
        // The smoke is created without an end time and stays until the observer reports false.
        state.Register(owner.AssaultEffectObservers, isActive =>
        {
            if (isActive)
                CreateEffect(FXPrefabPaths.ASSAULT_SMOKE, owner, parent, 0, ClipWrap.Loop);
            else
                RemoveEffect(owner, FXPrefabPaths.ASSAULT_SMOKE);
        });

        // Built once per unit, because the same object must be passed to add and to remove the
        // state. It combines a 2-second effect with sound at the start, a silent lasting part and
        // an effect for attacks.
        var berserk = CreateShortEffectCondition(FieldElementStatusType.BERSERK, "Berserk", STATE_PRIORITY, FXPrefabPaths.BERSERKER,
                _ => SoundManager.PlayBranchSE(CardBranch.Berserker, BranchSEType.PowerUp, null, null))
            // Creates no lasting effect, but gives the state a priority.
            .Add(SkillEffectType.Duration, STATE_PRIORITY, static _ => { })
            .Add(SkillEffectType.Ability, STATE_PRIORITY, _ => LookAhead(
                CreateEffect(FXPrefabPaths.BERSERKER_ATTACK, owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once), owner, true))
            .CreateParamaters(BattleStatus.MATCH_DURATION);
        state.Register(owner.BerserkEffectObservers, isActive =>
        {
            if (isActive)
                skillEffects.AddSkillEffectImmediately(berserk);
            else
                skillEffects.RemoveSkillEffect(berserk);
        });

        var charge = CreateShortEffectCondition(FieldElementStatusType.CAVALAY, "", SHORT_EFFECT_PRIORITY, FXPrefabPaths.HEAVY_CAVALRY_ASSAULT, effect =>
        {
            LookAhead(effect, owner, false);
            SoundManager.PlayBranchSE(CardBranch.HeavyCavalry, BranchSEType.PowerUp, null, null);
        }).CreateParamaters(0);
        state.Register(owner.StartAssaultAttackerBuffObservers, () => skillEffects.AddSkillEffectImmediately(charge));

        // The condition is added to the target's component, but its callback draws the effect on
        // the attacker. A target without such a component gets none.
        var chargeHit = new OtherSkillEffectCondition(FieldElementStatusType.CAVALAY_SECOND, "").Add(SkillEffectType.AttackHit, STATE_PRIORITY, _ =>
        {
            LookAhead(CreateEffect(FXPrefabPaths.HEAVY_CAVALRY_ATTACK, owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once), owner, false);
            SoundManager.PlayBranchSE(CardBranch.HeavyCavalry, BranchSEType.HeavyAttack, null, null);
        }).CreateParamaters(0);
        state.Register(owner.AssaultAttackerBuffAttackObservers, target => SkillEffectComponent.Get(target)?.AddSkillEffectImmediately(chargeHit));

        var buffLoss = CreateShortEffectCondition(FieldElementStatusType.INVALID_BUFF, "", SHORT_EFFECT_PRIORITY, FXPrefabPaths.SKILL_DOWN, static _ => { }).CreateParamaters(0);
        state.Register(owner.InvalidBuffEffectObservers, () => skillEffects.AddSkillEffectImmediately(buffLoss));
        state.Register(owner.AbilityEffectObservers, _ => skillEffects.StartAbility());

        // Sets the condition's delay and the effect's lifetime to the same 2 seconds in one
        // expression. The last callback removes the effect by its path, so two conditions of one
        // unit shouldn't share a path.
        OtherSkillEffectCondition CreateShortEffectCondition(FieldElementStatusType status, string animation, int priority, string path, Action<Transform> onCreated) =>
            new OtherSkillEffectCondition(status, animation).Add(SkillEffectType.Append, priority,
                result => onCreated(CreateEffect(path, owner, parent, result.DeleteDelay = SHORT_EFFECT_SECONDS, ClipWrap.Once)), () => RemoveEffect(owner, path));
    }
}
