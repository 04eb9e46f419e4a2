using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Creates permanent effects on buildings, effects for finished buildings and removed obstacles, and balls that fly to a gauge.
/// </summary>
public partial class BuildingEffectCreater
{
    private const float FINISH_EFFECT_SECONDS = 1.5f;
    private const float BALL_FLIGHT_SECONDS = 1.2f;
    private const float RESOURCE_FLIGHT_SECONDS = 0.8f;

    // The effect for finished buildings has three sizes. These are the maximum areas of a building for each size, in cells.
    private const int SMALL_EFFECT_MAX_CELLS = 4;
    private const int MIDDLE_EFFECT_MAX_CELLS = 36;
    private const int LARGE_EFFECT_MAX_CELLS = 100;

    public static bool TryGetPowerBallPath(SkillPowerEffectType type, out string path)
    {
        path = type switch
        {
            SkillPowerEffectType.Small => FXPrefabPaths.GET_POWER_BALL_SMALL,
            SkillPowerEffectType.Middle => FXPrefabPaths.GET_POWER_BALL_MIDDLE,
            SkillPowerEffectType.Large => FXPrefabPaths.GET_POWER_BALL_LARGE,
            _ => "",
        };
        return path != "";
    }

    /// <summary>Creates the permanent effect of the building, if there is one.</summary>
    public void CreateBuildingEffect(MapElementComponent comp)
    {
        if (BuildingData.GetOrDefault(comp.MapElement!).Ornament is { Length: > 0 } ornament)
            SetBuildingMultiEffect(comp, ornament, BuildingFXPositionType.Decoration);
    }

    /// <summary>Shows embers on a bomb trap. Called outside battles.</summary>
    public void CreateBuildingBuildEffect(MapElementComponent comp)
    {
        if (comp.MapElement is TrapBomb)
            SetBuildingMultiEffect(comp, FXPrefabPaths.TRAP_BOMB_READY, BuildingFXPositionType.Decoration);
    }

    /// <summary>Shows that a new building or an upgrade is complete.</summary>
    public void CreateFinishBuildingEffect(MapElementComponent comp)
    {
        var owner = comp.MapElement!;
        var size = owner.Width * owner.Height;
        if (owner is HQ or Obstacle || size > LARGE_EFFECT_MAX_CELLS)
            return;
        var path = size <= SMALL_EFFECT_MAX_CELLS ? FXPrefabPaths.FINISHI_BUILDING_SMALL
            : size <= MIDDLE_EFFECT_MAX_CELLS ? FXPrefabPaths.FINISHI_BUILDING_MEDIUM
            : FXPrefabPaths.FINISHI_BUILDING_LARGE;
        Place(CreateDestroyEvent(path, owner, comp.TransCache, FINISH_EFFECT_SECONDS), owner.Position3d);
        comp.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.PlayAnimationFinishBuilding();
    }

    /// <summary>Shows gems when the obstacle is removed.</summary>
    public EffectActionState CreateCollectGemsFromObstacle(MapElementComponent comp)
    {
        var (obstacle, parent, state) = (comp.MapElement!, comp.TransCache, new EffectActionState());
        state.RegisterDestroy(obstacle, () =>
        {
            var gems = CreateDestroyEvent(FXPrefabPaths.GEMS_COLLECT, obstacle, parent, CRASH_EFFECT_SECONDS);
            Place(gems, obstacle.Position3d);
            gems.SceneObject.GetComponent<CollectEffectComponent>()?.StartEffect(0);
        });
        return state;
    }

    /// <summary>Creates an effect that stays until the caller removes it or the owner is destroyed.</summary>
    public SceneObject CreateToggleEffect(Transform parent, MapElement owner, string path, Vector3 offset)
    {
        var effect = CreateEffect(path, owner, parent, 0, ClipWrap.Loop);
        effect.LocalPosition = offset;
        return effect.SceneObject;
    }

    /// <summary>Shows the skill power of a destroyed element as a ball that flies to the gauge.</summary>
    public void CreateGetPowerBallEffect(FieldElementComponent comp)
    {
        if (comp.FieldElement is not { IsAlive: false, HasSkillPower: true } destroyedElement
            || destroyedElement.Field.BattlePlayer!.IsFullSkillPower
            || !TryGetPowerBallPath(destroyedElement.SkillPowerEffectType, out var path)
            || GameEnvironment.GetUITarget()?.GetComponentInChildren<IPowerBallTarget>() is not { } gauge)
            return;
        SendBall(path, comp, gauge.Transform, gauge.GetFirstEmptyGauge().Transform);
    }

    /// <summary>Shows the score bonus for a destroyed building as a ball that flies to the gauge.</summary>
    public void CreateGetBonusBallEffect(MapElementComponent comp, int gameTime)
    {
        var building = comp.MapElement!;
        if (GameEnvironment.GetUITarget()?.GetComponentInChildren<IBonusBallTarget>() is not { } gauge)
            return;
        gauge.OnStartBonusBall(building, gameTime);
        SendBall(FXPrefabPaths.GET_BONUS_BALL, comp, gauge.Transform, gauge.BallTarget, () => gauge.OnReachedBonusBall(building, gameTime));
    }

    /// <summary>Shows icons of collected resources that fly from the building to the display of the player's resources.</summary>
    public static void CreateCollectedResourceEffect(FieldElementComponent from, ResourceType type)
    {
        var displays = GameEnvironment.GetUITarget()?.GetComponentsInChildren<ResourceAmountComponent>();
        if (displays?.Find(display => display.type == type) is { } display)
            SendBall(string.Format(FXPrefabPaths.COLLECTED_RESOURCE, type), from, display.Transform, display.Transform, seconds: RESOURCE_FLIGHT_SECONDS);
    }

    /// <summary>Creates an effect that flies from an element on the field to a target in the user interface.</summary>
    private static void SendBall(
        string path, FieldElementComponent from, Transform parent, Transform target, Action? arrived = null, float seconds = BALL_FLIGHT_SECONDS)
    {
        var ball = FXPool.GetInstanceUI(path, ClipWrap.Loop, parent, false);
        var viewportPosition = GameEnvironment.GetMainCamera()!.WorldToViewport(from.TransCache.Position);
        var start = ball.Transform.Position = GameEnvironment.GetNGUICamera()!.ViewportToWorld(viewportPosition) with { Z = 0 };
        ValueTween.Start(ball, 0, 1, seconds, t => ball.Transform.Position = Vector3.Lerp(start, target.Position, t),
            () =>
            {
                FXPool.ReleaseInstance(ball);
                arrived?.Invoke();
            }, Ease.QuartIn);
    }

    /// <summary>Places copies of an effect on a building at the positions in the settings. They stay until the building is destroyed.</summary>
    private void SetBuildingMultiEffect(MapElementComponent comp, string path, BuildingFXPositionType type)
    {
        var owner = comp.MapElement!;
        foreach (var settings in GetBuildingEffectMultiScalePosition(owner, type))
        {
            if (settings.Hide)
                continue;
            var copy = CreateEffect(path, owner, comp.TransCache, 0, ClipWrap.Loop);
            AddPosition(copy, settings.X, settings.Z);
            if (settings.Scale != 0)
                copy.LocalScale = new Vector3(settings.Scale);
            copy.SceneObject.GetOrAddComponent<ParticleEnablePlayComponent>();
            owner.DestroyObservers += Remove;
            // Removes the handler when the view is destroyed: the player's own buildings outlive their views, and would keep them in memory.
            comp.destroyComponentObservers += Unsubscribe;

            void Remove()
            {
                Unsubscribe();
                RemoveEffect(owner, path, copy.SceneObject);
            }

            void Unsubscribe() => owner.DestroyObservers -= Remove;
        }
    }
}
