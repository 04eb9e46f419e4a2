/*
 * Connects the events of buildings, traps and obstacles with effects. RegisterBattleEffect is the
 * entry for battles: it creates an EffectActionState, lets the Register methods add their handlers
 * to it and returns it, so that the caller can end them together. The other public methods create
 * effects directly, for finished buildings, obstacles, toggles and skill power. Where a handler is
 * attached by hand with +=, its removal is handed to the state.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Dust and fire of buildings, their shots, and what traps do.</summary>
public partial class BuildingEffectCreater : EffectCreater
{
    /// <summary>
    /// Has no extension, because CreateFinishBuildingEffect appends a suffix for the size and then
    /// ".prefab".
    /// </summary>
    private const string BUILDING_FINISH = "Effects/Building/BUILDING_FINISH/BUILDING_FINISH";
    private const string GEMS_COLLECT = "Effects/Building/GEMS/GEMS.prefab";

    private const int MAX_DAMAGE_FX_COUNT = 3;
    private const float CRASH_SECONDS = 3;
    private const float DAMAGE_SECONDS = 2;
    private const float STOLEN_SECONDS = 2;
    private const float FINISH_SECONDS = 1.5f;
    private const double STOLEN_PAUSE = 0.5;
    private const float BALL_SECONDS = 1.2f;

    // Cells of the largest building that gets such a burst when it is finished.
    private const int SMALL_BUILDING = 4;
    private const int MIDDLE_BUILDING = 36;
    private const int LARGE_BUILDING = 100;

    /// <summary>
    /// Returns null when there is nothing to register, so callers must check. The component needs
    /// its MapElement before this call.
    /// </summary>
    public EffectActionState? RegisterBattleEffect(MapElementComponent comp)
    {
        var owner = comp.MapElement!;
        // Obstacles and decorations are always left out, traps only until they are completed.
        if (owner.MapType is MapType.Obstacle or MapType.Decoration || owner is Trap && !owner.IsCompleted())
            return null;
        var state = RegisterCommonEffect(owner, comp);
        if (owner is Trap trap)
        {
            // Returns early, so traps get neither crash, fire nor shots.
            RegisterTrap(state, trap, comp);
            return state;
        }
        RegisterCrash(state, owner, comp);
        // A building under construction has no fire and can't be robbed, but its crash and shots
        // are registered all the same.
        if (owner.GetBuildingState() != BuildingState.UnderConstruction)
        {
            // The fire exists from the start but stays unseen: Initialize switches the emitters
            // off and lights them only if the building is already damaged.
            var fire = CreateEffect(GetFirePath(owner.MapType), owner, comp.TransCache, 0, ClipWrap.Loop);
            Place(fire, owner.GetCenterPosition(), owner is Wall ? FixedPoint.ONE : FixedPoint.TWO);
            fire.SceneObject.GetOrAddComponent<BuildingDamageEffectComponent>().Initialize(owner);
            if (owner is ResourceBuilding store)
                RegisterTheft(state, store, comp);
        }
        RegisterShots(state, owner, comp);
        return state;
    }

    public void CreateBuildingEffect(MapElementComponent comp)
    {
        if (comp.MapElement is FireArcherTower tower)
            CreateEffect("Effects/Building/FireArcherTower_a/FireArcherTower_Pillar.prefab", tower, comp.TransCache, 0, ClipWrap.Loop);
    }

    public void CreateBuildingBuildEffect(MapElementComponent comp)
    {
        if (comp.MapElement is TrapBomb bomb)
            CreateEffect(TRAP_BOMB_READY, bomb, comp.TransCache, 0, ClipWrap.Loop);
    }

    /// <summary>A new building, or a new level, is ready.</summary>
    public void CreateFinishBuildingEffect(MapElementComponent comp)
    {
        var owner = comp.MapElement!;
        var size = owner.Width * owner.Height;
        // Leaves before the animation too, so these elements show nothing at all when they are
        // finished.
        if (owner is HQ or Obstacle || size > LARGE_BUILDING)
            return;
        // By cells: 2 x 2 is 4 and small, 6 x 6 is 36 and gets the plain template, 7 x 7 is 49 and
        // large. 11 x 11 is 121 and has already left above.
        var suffix = size <= SMALL_BUILDING ? "_SMALL" : size <= MIDDLE_BUILDING ? "" : "_LARGE";
        CreateDestroyEvent($"{BUILDING_FINISH}{suffix}.prefab", owner, comp.TransCache, FINISH_SECONDS);
        comp.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.PlayAnimationFinishBuilding();
    }

    /// <summary>They appear when the obstacle is gone.</summary>
    public EffectActionState CreateCollectGemsFromObstacle(ObstacleComponent comp)
    {
        var (obstacle, parent, state) = (comp.MapElement!, comp.TransCache, new EffectActionState());
        // Kept in a variable, because the removal below needs the same delegate that was added.
        Action onDestroy = () => CreateDestroyEvent(GEMS_COLLECT, obstacle, parent, CRASH_SECONDS);
        obstacle.DestroyObservers += onDestroy;
        state.Register(() => obstacle.DestroyObservers -= onDestroy);
        return state;
    }

    /// <summary>Belongs to who asked for it.</summary>
    public SceneObject CreateToggleEffect(Transform parent, MapElement owner, string path, Vector3 offset)
    {
        var effect = CreateEffect(path, owner, parent, 0, ClipWrap.Loop);
        effect.LocalPosition = offset;
        return effect.SceneObject;
    }

    /// <summary>What a fallen element gives flies to the gauge of skill power.</summary>
    public void CreateGetPowerBallEffect(FieldElementComponent comp)
    {
        // Goes on only for an element that is dead and gives skill power, while the player's power
        // isn't full and the gauge is on screen. The full check comes before GetFirstEmptyGauge is
        // asked.
        if (comp.FieldElement is not { IsAlive: false, HasSkillPower: true, SkillPowerEffectType: not SkillPowerEffectType.None } fallen
            || fallen.Field.BattlePlayer!.IsFullSkillPower
            || GameEnvironment.GetUITarget()?.GetComponentInChildren<SkillPowerGaugeUIViewComponent>() is not { } gauge)
            return;
        // The name of the enum value in upper case is part of the path, so a new value needs a
        // template of that name.
        var size = fallen.SkillPowerEffectType.ToString().ToUpperInvariant();
        SendBall($"Effects/Building/GET_POWER/GET_POWER_BALL_{size}_UI.prefab", comp, gauge.Transform, gauge.GetFirstEmptyGauge().Transform);
    }

    private static void SendBall(string path, FieldElementComponent from, Transform gauge, Transform goal)
    {
        var ball = FXPool.GetInstanceUI(path, ClipWrap.Once, gauge, false);
        // The element and the gauge are seen by different cameras. The position goes through the
        // viewport of the main camera into the world of the UI camera, so the ball starts where
        // the element is seen; Z becomes 0.
        var seen = GameEnvironment.GetMainCamera()!.WorldToViewport(from.TransCache.Position);
        ball.Transform.Position = GameEnvironment.GetNGUICamera()!.ViewportToWorld(seen) with { Z = 0 };
        var start = ball.Transform.Position;
        // The goal is read in each step, so the ball still arrives if the gauge moves. With
        // QuartIn it starts slowly: after half the time it has covered 0.5^4, about 6 % of the
        // way. At the end it returns to the pool.
        ValueTween.Start(ball, 0, 1, BALL_SECONDS, t => ball.Transform.Position = Vector3.Lerp(start, goal.Position, t),
            () => FXPool.ReleaseInstance(ball), Ease.QuartIn);
    }

    private static string GetFirePath(MapType type) => type switch
    {
        MapType.Castle => "Effects/Building/FIRE_CASTLE/FIRE_CASTLE.prefab",
        MapType.Wall => "Effects/Building/FIRE_WALL/FIRE_WALL.prefab",
        _ => "Effects/Building/FIRE_BUILDING/FIRE_BUILDING.prefab",
    };

    /// <summary>
    /// Adds the dust of the fall and, for some materials, the splinters of hits.
    /// </summary>
    private void RegisterCrash(EffectActionState state, MapElement owner, MapElementComponent comp)
    {
        // The material is looked up when the building falls, so its level at that moment counts.
        // NONE gives null and no dust, but a castle that is no longer alive still shakes the
        // field.
        Action onDestroy = () =>
        {
            var crash = BuildingData.GetCrashMaterialType(owner) switch
            {
                BuildingMaterialType.NORMAL => "",
                BuildingMaterialType.STONE => "_STONE",
                BuildingMaterialType.WOOD => "_WOOD",
                BuildingMaterialType.STONE_AND_WOOD => "_WOOD_STONE",
                _ => null,
            };
            if (crash != null)
                CreateDestroyEvent("Effects/Building/BUILDING_CRASH/BUILDING_CRASH" + crash, owner, comp.TransCache, CRASH_SECONDS);
            // The fall that decides a battle is felt.
            if (owner is Castle { IsAlive: false })
                owner.Field.ShakeObservers!.Execute(owner);
        };
        owner.DestroyObservers += onDestroy;
        state.Register(() => owner.DestroyObservers -= onDestroy);

        // Looked up once at registration, unlike the crash. For materials other than STONE and
        // WOOD no handler is added.
        var material = BuildingData.GetDamageMaterialType(owner);
        if (material is not (BuildingMaterialType.STONE or BuildingMaterialType.WOOD))
            return;
        var path = "Effects/Building/BUILDING_DAMEGE/BUILDING_DAMEGE_" + material;
        state.Register(owner.DamagedEffectObservers, (_, _, _) =>
        {
            // With 0, 1 or 2 of these effects on the building a hit adds another; with 3 it shows
            // nothing, so rapid fire doesn't pile them up.
            if (GetStackCount(owner, path) < MAX_DAMAGE_FX_COUNT)
                Place(CreateEffect(path, owner, comp.TransCache, DAMAGE_SECONDS, ClipWrap.Default), owner.CenterPosition3d);
        });
    }

    /// <summary>Not every coin is seen to go.</summary>
    private void RegisterTheft(EffectActionState state, ResourceBuilding store, MapElementComponent comp)
    {
        // Lies before all times, so the first theft is never held back. It is shared by all
        // resource types of this store.
        var last = double.NegativeInfinity;
        state.Register(store.StolenResourceEffectObservers, (type, amount) =>
        {
            // Comes before the check of the amount, so an unknown type throws even when nothing
            // was stolen.
            var path = type switch
            {
                ResourceType.Gold => "Effects/Building/GOLD_COLLECT/GOLD_STOLEN.prefab",
                ResourceType.Wheat => "Effects/Building/WHEAT_COLLECT/WHEAT_STOLEN.prefab",
                ResourceType.Milk => "Effects/Building/MILK_COLLECT/MILK_STOLEN.prefab",
                ResourceType.Mana => "Effects/Building/MANA/MANA_STOLEN.prefab",
                _ => throw new InvalidOperationException("不明な資源タイプ... " + type),
            };
            // Skips only while an effect of the same resource is still there and the pause isn't
            // over. After one at 10.0, a theft at 10.3 is skipped and one at 10.6 is shown;
            // another resource with no effect yet is shown at once.
            if (amount == 0 || GetStackCount(store, path) > 0 && Time.RealNow - last <= STOLEN_PAUSE)
                return;
            last = Time.RealNow;
            Leave(CreateEffect(path, store, comp.TransCache, STOLEN_SECONDS, ClipWrap.Once));
        });
    }
}
