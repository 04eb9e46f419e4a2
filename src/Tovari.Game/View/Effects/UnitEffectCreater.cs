using Tovari.Engine;

namespace Tovari;

/// <summary>Shots, blows, summons and deaths of units, and the states that they are in.</summary>
public class UnitEffectCreater : EffectCreater
{
    private const string HIT_EFFECT = "Effects/Battle/HIT_EFFECT/HIT_EFFECT.prefab";
    private const string UNIT_LINK = "Effects/Battle/UNIT_LINK/UNIT_LINK.prefab";
    private const string FORECAST_ARROW_ELEPHANT = "Effects/Battle/FORECAST/FORECAST_ARROW_ELEPHANT.prefab";
    private const string ASSAULT_SMOKE = "Effects/Battle/ASSAULT/ASSAULT_SMOKE.prefab";
    private const string HEAL = "Effects/Battle/BUF_HEAL/BUF_HEAL.prefab";

    private const float FLASH_SECONDS = 2;
    private const float DEATH_SECONDS = 3;
    private const int BERSERK_FRAMES = 9000;

    // Among the states of one unit the higher is seen.
    private const int STATE_PRIORITY = 9;
    private const int FLASH_PRIORITY = 30;

    /// <summary>What a branch throws, and what is seen where it hits.</summary>
    private static readonly Dictionary<CardBranch, (string? Attack, string Hit)> branchEffects = new()
    {
        [CardBranch.Archer] = ("Effects/Unit/ARCHER/ARCHER.prefab", "Effects/Unit/ARCHER/ARCHER_HIT.prefab"),
        [CardBranch.Catapult] = ("Effects/Unit/CATAPULT/CATAPULT.prefab", "Effects/Unit/CATAPULT/CATAPULT_HIT.prefab"),
        [CardBranch.ArcheryCavalry] = ("Effects/Unit/ARCHERY_CAVALRY/ARCHERY_CAVALRY.prefab", "Effects/Unit/ARCHERY_CAVALRY/ARCHERY_CAVALRY_HIT.prefab"),
        [CardBranch.Ram] = (null, "Effects/Unit/RAM/RAM_HIT.prefab"),
        [CardBranch.WarElephant] = (null, "Effects/Unit/WAR_ELEPHANT/WAR_ELEPHANT_HIT.prefab"),
        [CardBranch.Medic] = ("Effects/Unit/HEALER/HEALER.prefab", "Effects/Unit/HEALER/HEALER_HIT.prefab"),
    };

    public static string? GetAttackPath(CardType type) => branchEffects.GetValueOrDefault(type.Branch).Attack;

    public static string? GetHitPath(CardType type) => branchEffects.GetValueOrDefault(type.Branch).Hit;

    /// <summary>Its shots are seen where they land, and not on who is hit.</summary>
    public static bool HasOwnShellHit(CardType type) =>
        type.ProjectileType != CardProjectileType.None && type.Branch is CardBranch.ArcheryCavalry or CardBranch.Medic or CardBranch.Catapult;

    public static string GetSummonPath(CardType type) => type.Branch is CardBranch.Catapult or CardBranch.Ram or CardBranch.WarElephant
        ? "Effects/Battle/SUMMON/SUMMON_LARGE.prefab"
        : "Effects/Battle/SUMMON/SUMMON.prefab";

    public static string GetDeathPath(CardType type) => type.Branch switch
    {
        CardBranch.Catapult or CardBranch.Ram => "Effects/Battle/UNIT_DEATH/UNIT_DEATH_MACHINE.prefab",
        CardBranch.WarElephant => "Effects/Battle/UNIT_DEATH/UNIT_DEATH_LARGE.prefab",
        _ => "Effects/Battle/UNIT_DEATH/UNIT_DEATH.prefab",
    };

    public EffectActionState? RegisterUnitEffect(Unit owner, UnitComponent comp)
    {
        if (FieldComponent == null)
            return null;
        var (state, parent, type) = (RegisterCommonEffect(owner, comp), comp.TransCache, owner.Card.Type);
        if (GetAttackPath(type) is { } attackPath)
        {
            state.Register(owner.ProjectilePositionObservers, (shell, isMainAbility) => CreateShellEffect(owner, comp, shell, isMainAbility ? attackPath : ""));
            state.Register(owner.AttackEffectObservers, _ =>
            {
                var effect = CreateEffect(attackPath, owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once);
                // Bombers go with their own bang.
                if (owner.IsAlive && type.Role is CardRole.WallBreaker or CardRole.AreaBreaker)
                    Leave(effect);
            });
        }
        RegisterDeath(state, owner, parent);
        RegisterView(state, owner, comp);
        RegisterStates(state, owner, comp);
        if (owner.BattleSide == BattleSide.Attacker)
        {
            var summon = CreateEffect(GetSummonPath(type), owner, parent, FLASH_SECONDS, ClipWrap.Once);
            Place(summon, owner.Position, FixedPoint.ZERO);
            Leave(summon);
        }
        return state;
    }

    private void CreateShellEffect(Unit owner, UnitComponent comp, IShell shell, string path)
    {
        shell.HitObservers += OnHitUnitShell;
        var type = owner.Card.Type;
        var isFollowing = type.ProjectileType != CardProjectileType.None;
        if (isFollowing)
            path = comp.SkillEffectComponent!.GetShellPath(path);
        if (path == "")
            return;
        var effect = CreateEffect(path, owner, comp.TransCache, isFollowing ? 0 : ToSeconds(owner.AbilityWait), isFollowing ? ClipWrap.Loop : ClipWrap.Once);
        if (!isFollowing)
            return;
        if (HasOwnShellHit(type))
            RegisterShellHitEffect(owner, comp.TransCache, shell, GetHitPath(type) ?? HIT_EFFECT, FLASH_SECONDS);
        Follow(effect, shell, default, type.Branch != CardBranch.Catapult);
    }

    private static void OnHitUnitShell(IShell shell)
    {
        shell.HitObservers -= OnHitUnitShell;
        if (shell.MuteSE || shell.OwnerElement is not Unit owner)
            return;
        SoundManager.PlayBranchSE(owner.Card.Type.Branch, BranchSEType.ShellHit, null, null);
        SoundManager.PlayUnitSE(owner.Card.Type, UnitSEType.ShellHit, null);
    }

    private void RegisterDeath(EffectActionState state, Unit owner, Transform parent)
    {
        Action onDestroy = () =>
        {
            if (!owner.IsAlive)
                CreateDestroyEvent(GetDeathPath(owner.Card.Type), owner, parent, DEATH_SECONDS);
        };
        owner.DestroyObservers += onDestroy;
        state.Register(() => owner.DestroyObservers -= onDestroy);
    }

    private void RegisterView(EffectActionState state, Unit owner, UnitComponent comp)
    {
        comp.HealedObservers += OnHealed;
        comp.SelectedObservers += OnSelected;
        state.Register(() =>
        {
            comp.HealedObservers -= OnHealed;
            comp.SelectedObservers -= OnSelected;
        });

        void OnHealed(bool isFromSkill, float delay)
        {
            var name = isFromSkill ? "HealFromSkill" : "Heal";
            var healing = new OtherSkillEffectCondition(FieldElementStatusType.HEAL, name).Add(SkillEffectType.Duration, STATE_PRIORITY, result =>
            {
                if (GetStackCount(owner, HEAL) == 0)
                    CreateEffect(HEAL, owner, comp.TransCache, result.DeleteDelay = delay, ClipWrap.Once);
                comp.PlayHealAnimation(name);
            }, () => RemoveEffect(owner, HEAL));
            comp.SkillEffectComponent!.AddDirectly(healing.CreateParamaters(ToFrames(delay)));
        }

        void OnSelected(bool isOn)
        {
            if (!isOn)
            {
                RemoveEffect(owner, UNIT_LINK);
                RemoveEffect(owner, FORECAST_ARROW_ELEPHANT);
                return;
            }
            if (GetStackCount(owner, UNIT_LINK) > 0)
                return;
            CreateEffect(UNIT_LINK, owner, comp.TransCache, 0, ClipWrap.Loop);
            if (owner.Card.Type.SkillType()?.SkillLogicType == SkillLogicType.AssaultRangeDamage
                && owner.Field.BattlePlayer!.GetSkill(owner.Card) is { IsUsed: false })
                comp.SetArrowEffect(CreateEffect(FORECAST_ARROW_ELEPHANT, owner, comp.TransCache, 0, ClipWrap.Loop));
        }
    }

    private void RegisterStates(EffectActionState state, Unit owner, UnitComponent comp)
    {
        var (parent, skillEffects) = (comp.TransCache, comp.SkillEffectComponent!);
        state.Register(owner.AssaultEffectObservers, isOn =>
        {
            if (isOn)
                CreateEffect(ASSAULT_SMOKE, owner, parent, 0, ClipWrap.Loop);
            else
                RemoveEffect(owner, ASSAULT_SMOKE);
        });

        var berserk = CreateFlash(FieldElementStatusType.BERSERK, "Berserk", STATE_PRIORITY, "Effects/Unit/BERSERKER/BERSERKER.prefab",
                _ => SoundManager.PlayBranchSE(CardBranch.Berserker, BranchSEType.PowerUp, null, null))
            .Add(SkillEffectType.Ability, STATE_PRIORITY, _ => LookAhead(
                CreateEffect("Effects/Unit/BERSERKER/BERSERKER_ATTACK.prefab", owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once), owner, true))
            .CreateParamaters(BERSERK_FRAMES);
        state.Register(owner.BerserkEffectObservers, isOn =>
        {
            if (isOn)
                skillEffects.AddDirectly(berserk);
            else
                skillEffects.RemoveSkillEffect(berserk);
        });

        var charge = CreateFlash(FieldElementStatusType.CAVALAY, "", FLASH_PRIORITY, "Effects/Unit/HEAVY_CAVALRY/HEAVY_CAVALRY_ASSAULT.prefab", effect =>
        {
            LookAhead(effect, owner, false);
            SoundManager.PlayBranchSE(CardBranch.HeavyCavalry, BranchSEType.PowerUp, null, null);
        }).CreateParamaters(0);
        state.Register(owner.StartAssaultAttackerBuffObservers, () => skillEffects.AddDirectly(charge));

        var blow = new OtherSkillEffectCondition(FieldElementStatusType.CAVALAY_SECOND, "").Add(SkillEffectType.AttackHit, STATE_PRIORITY, _ =>
        {
            LookAhead(CreateEffect("Effects/Unit/HEAVY_CAVALRY/HEAVY_CAVALRY_ATTACK.prefab", owner, parent, ToSeconds(owner.AbilityWait), ClipWrap.Once), owner, false);
            SoundManager.PlayBranchSE(CardBranch.HeavyCavalry, BranchSEType.HeavyAttack, null, null);
        }).CreateParamaters(0);
        state.Register(owner.AssaultAttackerBuffAttackObservers, target => SkillEffectComponent.Get(target)?.AddDirectly(blow));

        var loss = CreateFlash(FieldElementStatusType.INVALID_BUFF, "", FLASH_PRIORITY, "Effects/Skill/SKILL_DOWN.prefab", static _ => { }).CreateParamaters(0);
        state.Register(owner.InvalidBuffEffectObservers, () => skillEffects.AddDirectly(loss));
        state.Register(owner.AbilityEffectObservers, _ => skillEffects.StartAbility());

        OtherSkillEffectCondition CreateFlash(FieldElementStatusType status, string animation, int priority, string path, Action<Transform> onCreated) =>
            new OtherSkillEffectCondition(status, animation).Add(SkillEffectType.Append, priority,
                result => onCreated(CreateEffect(path, owner, parent, result.DeleteDelay = FLASH_SECONDS, ClipWrap.Once)), () => RemoveEffect(owner, path));
    }
}
