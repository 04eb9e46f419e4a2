/*
 * Checks that the game's effect templates, skill data and effect components fit together. The
 * constructor fills the world's asset store from the content folder, and the tests then compare
 * paths and skill conditions from the loaded data with the templates there. Tests that need skills
 * or cards go through LoadMasters, which fills static tables from an asset in that store, so the
 * packs must be added first. The remaining tests drive FXPool and single components directly, some
 * of them with a unit or building from a SampleBattle.
 */
using System.Numerics;

namespace Tovari;

/// <summary>
/// xUnit runs the test classes of one collection one after another. This matters because
/// LoadMasters fills static tables that would be shared by tests running in parallel.
/// </summary>
[Collection("Masters")]
public sealed class EffectTests : IDisposable
{
    private readonly World world = new();

    public EffectTests()
    {
        TemplateNames.Register();
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void Every_effect_used_by_the_game_exists()
    {
        var weapons = new MapElement[] { new Mortar(), new TovariMortar(), new AirDefenceMissile(), new Cannon(), new FireArcherTower(), new SpearLauncher(), new Ballista() };
        // The shell's path is derived from the map type alone: an element whose MapType prints as
        // Cannon needs Effects/Building/Cannon_a/Cannon_a_Shell.prefab. Renaming an enum value
        // therefore also changes the path that is looked up.
        var shots = weapons.Select(static weapon => $"Effects/Building/{weapon.MapType}_a/{weapon.MapType}_a_Shell.prefab");
        ErrorList.AssertEmpty(GetEffectPathConstants().Concat(shots).Concat(GetSkillEffectPaths()).Where(path => !world.Module<AssetStore>().Contains<Template>(path)));
    }

    /// <summary>The pool resets the scale of the root object when it reuses an effect, so templates must scale a child instead.</summary>
    [Fact]
    public void Effects_on_the_field_have_no_scale_at_their_root()
    {
        var paths = GetEffectPathConstants().Where(static path => path.StartsWith("Effects/") && !path.StartsWith("Effects/UI/")).Concat(GetSkillEffectPaths());
        // The path is part of both tuples so that a failure names the template and not just a
        // wrong scale.
        Assert.All(paths, static path => Assert.Equal((path, Vector3.One), (path, FXPool.GetInstance(path, null).Transform.LocalScale)));
    }

    [Fact]
    public void Projectiles_of_all_cards_are_visible()
    {
        LoadMasters();
        Assert.All(Master<CardType>.GetList().Where(static type => type.ProjectileType != CardProjectileType.None),
            static type => Assert.True(UnitEffectCreater.GetAttackEffectPath(type) != null, type.Name));
    }

    [Fact]
    public void Area_skills_have_an_effect_that_marks_their_targets()
        => Assert.All(LoadSkillTypes().Where(static skill => skill is { EffectTarget: SkillTargetType.OwnAndOwnAround } or { SkillLogicType: SkillLogicType.RangeDamage }),
            static skill => Assert.True(skill.SecondEffectCondition.HasEffect(SkillEffectType.Append), skill.Name));

    [Fact]
    public void Unit_animations_support_every_state_caused_by_skills()
    {
        var animations = world.Module<AssetStore>().Load<AnimatorDefinition>("FieldElements/Animations/Unit")!;
        var states = LoadSkillTypes().SelectMany(static skill => skill.EffectConditions).Where(static condition => condition.HasDurationState());
        // The state's name doubles as the name of an animator parameter. A negative index means
        // that the animator has no such parameter.
        Assert.All(states, condition => Assert.True(animations.FindParameterIndex(condition.DurationStateName) >= 0, condition.DurationStateName));
    }

    [Fact]
    public void Stealth_effect_has_priority_over_all_other_lasting_effects()
    {
        var lasting = LoadSkillTypes().SelectMany(static skill => skill.EffectConditions
            .Where(static condition => condition.HasEffect(SkillEffectType.Duration))
            .Select(condition => (IsStealth: skill.SkillLogicType == SkillLogicType.Stealth, Priority: condition.GetPriority(SkillEffectType.Duration)))).ToArray();
        // The weakest stealth effect must beat the strongest other one, and equal priorities fail.
        // The test also fails if the skills contain no lasting effect of one of the two kinds.
        Assert.True(lasting.Where(static it => it.IsStealth).Min(static it => it.Priority) > lasting.Where(static it => !it.IsStealth).Max(static it => it.Priority));
    }

    [Fact]
    public void Effect_released_twice_is_reused_only_once()
    {
        const string PATH = "Effects/Battle/HIT_EFFECT/HIT_EFFECT.prefab";
        var (first, second) = (new SceneObject("first").Transform, new SceneObject("second").Transform);
        var effect = FXPool.GetInstance(PATH, first);
        FXPool.ReleaseInstance(effect);
        // The second release must not put the effect into the pool again. Otherwise, two later
        // requests would both get this object, and one effect would be taken away from its first
        // user.
        FXPool.ReleaseInstance(effect);
        Assert.False(effect.ActiveSelf);
        Assert.Same(effect, FXPool.GetInstance(PATH, second));
        Assert.Equal((true, second), (effect.ActiveSelf, effect.Transform.Parent));
        // The effect is in use again, so the pool has to hand out another object.
        Assert.NotSame(effect, FXPool.GetInstance(PATH, second));
        // Releases instances that are still in use too, so the effect becomes inactive without a
        // release of its own.
        FXPool.ReleaseAll();
        Assert.False(effect.ActiveSelf);
    }

    /// <summary>The balls must be in front of the gauges (depth 5 or less in BattleMain) and behind the explanations (depth 8 or more).</summary>
    [Theory]
    [InlineData(FXPrefabPaths.GET_POWER_BALL_SMALL)]
    [InlineData(FXPrefabPaths.GET_POWER_BALL_LARGE)]
    [InlineData(FXPrefabPaths.GET_BONUS_BALL)]
    public void Flying_morale_and_bonus_balls_are_drawn_below_the_texts(string path)
    {
        var panel = new SceneObject("panel").AddComponent<Panel>();
        var ball = FXPool.GetInstanceUI(path, ClipWrap.Loop, panel.Transform, false);
        world.Step(0.1f);
        Assert.All(ball.GetComponentsInChildren<ParticleEmitter>(), it =>
        {
            // Both comparisons are strict: the emitter's key must be below the panel's key for
            // depth 8 and above the one for depth 5.
            Assert.True(it.Key.CompareTo(panel.GetKey(8)) < 0);
            Assert.True(it.Key.CompareTo(panel.GetKey(5)) > 0);
        });
    }

    [Fact]
    public void Fire_on_a_building_grows_with_its_damage()
    {
        var cannon = new SampleBattle(SampleBattle.CreateCard(101)).AddElement(MapType.Cannon, 20, 20);
        var fire = FXPool.GetInstance(FXPrefabPaths.FIRE_BUILDING, new SceneObject("cannon").Transform);
        var flames = fire.GetComponentInNamedChild<ParticleEmitter>("Fire")!;
        // Read before Initialize is called, so that the sizes below are fractions of the
        // template's own flame size.
        var full = flames.StartSize.Max;
        fire.GetComponent<BuildingDamageEffectComponent>()!.Initialize(cannon);
        Assert.False(flames.Emitting);
        var sizes = new List<float>();
        foreach (var lost in new[] { 50, 51, 81 })
        {
            // Brings the total loss to the given percentage, whatever was lost before. With 1000
            // MaxHp, the hits are 500, then 500 - 1000 + 510 = 10, then 490 - 1000 + 810 = 300.
            // Defence is ignored because it would reduce the hits and shift these thresholds.
            cannon.TryAcceptDamage(cannon.Hp - cannon.MaxHp + cannon.MaxHp * lost / 100, null, ignoreDefenceValue: true);
            sizes.Add(flames.StartSize.Max / full);
        }
        Assert.True(flames.Emitting);
        // The losses lie around the steps: 50 % still gives half the size, 51 % already three
        // quarters, and 81 % the full size.
        Assert.Equal([0.5f, 0.75f, 1], sizes);
    }

    [Fact]
    public void Muzzle_position_of_a_cannon_is_looked_up_by_level()
    {
        var cannon = new SampleBattle(SampleBattle.CreateCard(101)).AddElement(MapType.Cannon, 20, 20);
        using var log = new LogCapture();
        new SceneObject("effects").AddComponent<BuildingEffectCreater>().GetBuildingEffectPosition(cannon, BuildingEffectCreater.BuildingFXPositionType.Muzzle);
        // The returned position is ignored; the key is read from the logged message. The space
        // after it makes sure that the key ends there, so a longer key wouldn't match.
        Assert.Contains(log.Messages, static message => message.Contains("key:Cannon01Muzzle "));
    }

    [Fact]
    public void Destroying_an_old_effect_manager_keeps_the_new_one_active()
    {
        var older = new SceneObject("older").AddComponent<EffectCreaterManager>();
        var newer = new SceneObject("newer").AddComponent<EffectCreaterManager>();
        Scene.DestroyNow(older);
        // The older manager may clear the static instance only if it is still the current one,
        // which it isn't after the newer one was added.
        Assert.Same(newer, EffectCreaterManager.Instance);
    }

    [Fact]
    public void Only_the_state_effect_with_the_highest_priority_is_shown()
    {
        var unit = new SampleBattle(SampleBattle.CreateCard(101)).PlaceUnit(SampleBattle.CreateCard(201), 20, 20);
        var component = new SceneObject("unit").AddComponent<SkillEffectComponent>();
        component.Initialize(unit);
        var shown = new List<string>();
        foreach (var type in new[] { SkillEffectType.Duration, SkillEffectType.Append })
        {
            // The component only decides what starts and stops. These observers carry it out
            // through Create and Remove, which run the callbacks given to Add below, and those
            // write to the list.
            component.StartObservers[type] += (start, result) => ((OtherSkillEffectCondition)start.Condition!).Create(type, result);
            component.StopObservers[type] += condition => ((OtherSkillEffectCondition)condition).Remove(type);
        }
        var (weak, strong) = (CreateState(FieldElementStatusType.HEAL, 5), CreateState(FieldElementStatusType.POISON, 9));
        component.AddSkillEffectImmediately(weak);
        component.AddSkillEffectImmediately(strong);
        component.AddSkillEffectImmediately(CreateState(FieldElementStatusType.BERSERK, 1));
        // HEAL (5) gives way to POISON (9), and the old effect is removed before the new one
        // starts. BERSERK (1) is too weak to appear.
        Assert.Equal(["+HEAL", "-HEAL", "+POISON"], shown);
        component.RemoveSkillEffect(strong);
        // HEAL was only hidden, not forgotten, so it returns once the stronger state is gone.
        Assert.Equal("+HEAL", shown[^1]);

        shown.Clear();
        component.AddSkillEffectImmediately(CreateFlash(FieldElementStatusType.STOP, 10));
        component.AddSkillEffectImmediately(CreateFlash(FieldElementStatusType.STEALTH, 5));
        component.AddSkillEffectImmediately(CreateFlash(FieldElementStatusType.UNDYING, 20));
        // STEALTH (5) is weaker than the running STOP (10) and is dropped. UNDYING (20) replaces
        // STOP, but here the new effect starts before the old one is removed, the reverse of the
        // lasting states above.
        Assert.Equal(["+STOP", "+UNDYING", "-STOP"], shown);

        SkillEffectParamaters CreateState(FieldElementStatusType status, int priority) => new OtherSkillEffectCondition(status, "")
            .Add(SkillEffectType.Duration, priority, _ => shown.Add("+" + status), () => shown.Add("-" + status)).CreateParamaters(100);

        SkillEffectParamaters CreateFlash(FieldElementStatusType status, int priority) => new OtherSkillEffectCondition(status, "")
            .Add(SkillEffectType.Append, priority, result =>
            {
                result.DeleteDelay = 2;
                shown.Add("+" + status);
            }, () => shown.Add("-" + status)).CreateParamaters(0);
    }

    /// <summary>Skips constants that are only the beginning of a path or contain a placeholder.</summary>
    private static IEnumerable<string> GetEffectPathConstants() => typeof(FXPrefabPaths).GetFields().Select(static field => (string)field.GetRawConstantValue()!)
        .Where(static path => !path.EndsWith('/') && !path.EndsWith('_') && !path.Contains('{'));

    /// <summary>
    /// Loads the masters as a side effect. Effect IDs that IsNormalEffectId rejects are left out,
    /// so no template is demanded for them.
    /// </summary>
    private IEnumerable<string> GetSkillEffectPaths() => LoadSkillTypes().SelectMany(static skill => skill.EffectConditions)
        .SelectMany(static condition => condition.EffectIds.Values).Where(SkillEffectCondition.IsNormalEffectId).Select(SkillEffectComponent.GetSkillEffectPrefabPath);

    private List<SkillType> LoadSkillTypes()
    {
        LoadMasters();
        return Master<SkillType>.GetList();
    }

    /// <summary>
    /// Replaces the static master tables with those of the content folder. Needs the packs added in
    /// the constructor.
    /// </summary>
    private void LoadMasters() => Masters.LoadAll(new MemoryStream(world.Module<AssetStore>().Load<TextAsset>(GameEnvironment.MasterPath)!.Bytes));
}
