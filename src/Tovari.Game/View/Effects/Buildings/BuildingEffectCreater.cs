/*
 * Connects the battle events of a map element to visual effects. RegisterBattleEffect sends traps
 * to their own method and everything else to RegisterBuildingBattleEffect, which adds the common
 * effects first and then crash, damage, fire and theft handlers. The handlers are collected in one
 * EffectActionState, and calling its Unregister removes them together. A null result means that
 * nothing was registered. Handlers keep what they need, such as the sum of stolen resources, in
 * captured variables, so this state is separate for each registration.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the effects on buildings, such as hits, fire, dust and stolen resources.</summary>
public partial class BuildingEffectCreater : EffectCreater
{
    /// <summary>
    /// A hit adds no damage effect while GetStackCount already reports this many for the same path
    /// on the building.
    /// </summary>
    private const int MAX_DAMAGE_FX_COUNT = 3;
    private const float CRASH_EFFECT_SECONDS = 3;

    /// <summary>Width of the building for which the dust effect was designed, in cells.</summary>
    private const float CRASH_EFFECT_BUILDING_WIDTH = 6;

    /// <summary>
    /// Multiplied by the position in CASTLE_CRASH_OFFSETS plus one, so the three later clouds come
    /// 9, 18 and 27 frames after the collapse.
    /// </summary>
    private const int CASTLE_CRASH_INTERVAL_FRAMES = 9;
    private const float DAMAGE_EFFECT_SECONDS = 2;
    private const float STOLEN_EFFECT_SECONDS = 2;

    /// <summary>Positions of the dust clouds that follow the first one when the castle collapses: offsets from its centre, in world units.</summary>
    private static readonly Vector3[] CASTLE_CRASH_OFFSETS = [new(-6, 0, 4), new(6, 0, -4), new(1, 4, 1)];

    /// <summary>Minimum time between two effects for stolen resources on the same building, in seconds.</summary>
    private const double STOLEN_EFFECT_INTERVAL = 0.5;

    public static string GetFirePath(MapElement element) => BuildingData.GetOrDefault(element).Fire;

    public EffectActionState? RegisterBattleEffect(MapElementComponent comp) =>
        comp.MapElement is Trap trap ? RegisterTrapBattleEffect(trap, comp) : RegisterBuildingBattleEffect(comp);

    private static bool HasBattleEffect(MapElement owner) => owner.MapType is not (MapType.Obstacle or MapType.Decoration);

    /// <summary>
    /// Each resource type that can be stolen needs a case here, because any other value throws when
    /// the theft is reported.
    /// </summary>
    internal static string GetResourceEffectPath(ResourceType type) => type switch
    {
        ResourceType.Gold => FXPrefabPaths.GOLD_STOLEN,
        ResourceType.Wheat => FXPrefabPaths.WHEAT_STOLEN,
        ResourceType.Milk => FXPrefabPaths.MILK_STOLEN,
        ResourceType.Mana => FXPrefabPaths.MANA_STOLEN,
        _ => throw new InvalidOperationException("不明な資源タイプ... " + type),
    };

    private EffectActionState? RegisterBuildingBattleEffect(MapElementComponent comp)
    {
        // The component must already have its MapElement, since the next check reads its MapType.
        var owner = comp.MapElement!;
        if (!HasBattleEffect(owner))
            return null;
        var state = RegisterCommonEffect(owner, comp);
        RegisterCrash(state, owner, comp);
        RegisterDamage(state, owner, comp);
        // A building under construction still reacts to damage and destruction, but gets neither
        // fire nor theft effects.
        if (owner.GetBuildingState() != BuildingState.UnderConstruction)
        {
            CreateFire(state, owner, comp);
            if (owner is ResourceBuilding store)
                RegisterStolenResources(state, store, comp);
        }
        RegisterTypeSpecificEffects(state, owner, comp);
        return state;
    }

    private void RegisterCrash(EffectActionState state, MapElement owner, MapElementComponent comp) => state.RegisterDestroy(owner, () =>
    {
        // The path is looked up at the moment of destruction. Without one, the handler ends here,
        // so even a castle neither shakes the field nor raises dust.
        if (BuildingDamageEffectTypeExtension.GetCrashEffectPath(BuildingDamageEffectTypeExtension.GetCrashEffectType(owner)) is not { Length: > 0 } path)
            return;
        CreateCrash(path, owner, comp, Vector3.Zero);
        if (owner is not Castle { IsAlive: false })
            return;
        owner.Field.ShakeObservers.Execute(owner);
        for (var i = 0; i < CASTLE_CRASH_OFFSETS.Length; i++)
        {
            // The variable is declared inside the loop so that each delayed task keeps its own
            // offset. Reading the array by i inside the lambda would use the final value 3, which
            // is past its end.
            var offset = CASTLE_CRASH_OFFSETS[i];
            Scheduler.AddTask(0, () => CreateCrash(path, owner, comp, offset), (i + 1) * CASTLE_CRASH_INTERVAL_FRAMES);
        }
    });

    private void CreateCrash(string path, MapElement owner, MapElementComponent comp, Vector3 offset)
    {
        var effect = CreateDestroyEvent(path, owner, comp.TransCache, CRASH_EFFECT_SECONDS);
        Place(effect, owner.Position3d);
        // The offset is added after Place has set the position. It is in world units and isn't
        // scaled with the building.
        effect.Position += offset;
        // A building 3 cells wide gets half the designed size on all axes, and one 6 cells wide
        // gets the full size.
        effect.LocalScale = new Vector3(owner.Width / CRASH_EFFECT_BUILDING_WIDTH);
    }

    private void RegisterDamage(EffectActionState state, MapElement owner, MapElementComponent comp)
    {
        // Unlike the crash path, this one is looked up once, at registration. Without a path no
        // handler is added, and only the hit effects from RegisterCommonEffect remain.
        if (BuildingDamageEffectTypeExtension.GetDamageEffectPath(BuildingDamageEffectTypeExtension.GetDamageEffectType(owner)) is not { Length: > 0 } path)
            return;
        state.Register(owner.DamagedEffectObservers, (_, _, _) =>
        {
            if (GetStackCount(owner, path) < MAX_DAMAGE_FX_COUNT)
                Place(CreateEffect(path, owner, comp.TransCache, DAMAGE_EFFECT_SECONDS, ClipWrap.Default), owner.CenterPosition3d);
        });
    }

    /// <summary>Creates the fire on the building. The fire stays invisible until the building is damaged.</summary>
    private void CreateFire(EffectActionState state, MapElement owner, MapElementComponent comp)
    {
        var path = GetFirePath(owner);
        var fire = CreateEffect(path, owner, comp.TransCache, 0, ClipWrap.Loop);
        fire.SceneObject.GetComponent<BuildingDamageEffectComponent>()?.Initialize(owner);
        var offset = GetBuildingEffectPosition(owner, BuildingFXPositionType.Fire);
        AddPosition(fire, offset.X, offset.Z);
        state.RegisterDestroy(owner, () => RemoveEffect(owner, path, fire.SceneObject));
    }

    /// <summary>Shows stolen resources. Amounts that are stolen shortly after an effect are added to the next one.</summary>
    private void RegisterStolenResources(EffectActionState state, ResourceBuilding store, MapElementComponent comp)
    {
        // Both variables are captured by the handler and live as long as it does. Negative
        // infinity makes the elapsed time infinite, so the first theft is never held back.
        var (stolenAmount, lastEffectTime) = (0, double.NegativeInfinity);
        state.Register(store.StolenResourceEffectObservers, (type, amount) =>
        {
            var path = GetResourceEffectPath(type);
            stolenAmount += amount;
            // An effect is held back only if one with this path is still counted and the interval
            // hasn't passed. For example, 100 at 0 s is shown, 40 at 0.2 s is only added up, and
            // 60 at 0.6 s shows 100.
            if (GetStackCount(store, path) > 0 && Time.RealNow - lastEffectTime <= STOLEN_EFFECT_INTERVAL)
                return;
            if (amount != 0)
            {
                lastEffectTime = Time.RealNow;
                var effect = CreateEffect(path, store, comp.TransCache, STOLEN_EFFECT_SECONDS, ClipWrap.Once);
                Place(effect, store.CenterPosition3d);
                DetachFromOwner(effect);
                // The cast keeps the fraction: 250 stolen with a MaxAmount of 1000 gives 0.25.
                // StartEffect limits the share itself.
                effect.SceneObject.GetComponent<CollectEffectComponent>()?.StartEffect((float)stolenAmount / store.StoredResources[0].MaxAmount);
            }
            stolenAmount = 0;
        });
    }
}
