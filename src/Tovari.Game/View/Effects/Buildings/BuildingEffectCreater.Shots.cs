using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the effects of weapons, such as shots and impacts, and the area of a general's ability.</summary>
public partial class BuildingEffectCreater
{
    private const float SMOKE_AND_IMPACT_SECONDS = 2;
    private const float FLASH_SECONDS = 1;

    /// <summary>Frames from the destruction of a fountain to the removal of its gas, which fades out first.</summary>
    private const int GAS_REMOVAL_FRAMES = 250;

    private const int LEVELS_PER_LOOK = 3;

    /// <summary>Returns the path of a weapon's effect. The look changes every few levels, if there is a template for the new look.</summary>
    /// <param name="basePath">A path in which {0} stands for the weapon and {1} for its look, a letter from a to c.</param>
    public static string GetFireFXPrefabPath(MapElement elem, string basePath)
    {
        var name = elem is Ballista ballista ? ballista.ShellType : elem.GetType().Name;
        var look = (char)('a' + Math.Clamp((elem.Level - 1) / LEVELS_PER_LOOK, 0, 2));
        while (look > 'a' && !World.Current.Module<AssetStore>().Contains<Template>(string.Format(basePath, name, look)))
            look--;
        return string.Format(basePath, name, look);
    }

    /// <summary>Gets the path of the impact effect. Returns false if <see cref="BuildingData.Explosions"/> is 0 for the weapon.</summary>
    public static bool TryGetExplosionPath(MapElement elem, out string path)
    {
        path = BuildingData.GetOrDefault(elem).Explosions == 0 ? "" : GetFireFXPrefabPath(elem, FXPrefabPaths.FIRE_EXPLOSION);
        return path != "";
    }

    /// <summary>Gets the path of the smoke at the barrel. Returns false for weapons without smoke, such as those that shoot arrows.</summary>
    public static bool TryGetSmogEffectPath(MapElement elem, out string path)
    {
        path = BuildingData.GetOrDefault(elem).Smoke == 0 ? "" : GetFireFXPrefabPath(elem, FXPrefabPaths.FIRE_SMOG);
        return path != "";
    }

    private void RegisterTypeSpecificEffects(EffectActionState state, MapElement owner, MapElementComponent comp)
    {
        switch (owner)
        {
            case Ballista ballista:
                state.Register(ballista.FireObservers, Shoot);
                state.Register(ballista.StartAttackObservers, isActive =>
                {
                    if (isActive)
                        SoundManager.PlayBuildingSE(ballista, BuildingSEType.Loop);
                    else
                        SoundManager.StopLoop(ballista);
                });
                break;
            case SpearLauncher launcher:
                state.Register(launcher.FireObservers, shell =>
                {
                    // The event is raised with each spear and then once with null. This last call shows one flash and plays one sound for all spears.
                    if (shell is SpearLauncherArrow)
                        CreateShellEffect(launcher, comp, shell);
                    else
                        CreateShotFlash(launcher, comp);
                });
                break;
            case TeslaTower tower:
                RegisterTeslaShots(state, tower, comp);
                break;
            case AirDefenceTower tower:
                RegisterGusts(state, tower, comp);
                break;
            case Railgun railgun:
                RegisterBeams(state, railgun, comp);
                break;
            case Fountain fountain:
                RegisterFountainFX(state, fountain, comp);
                break;
            case HQ hq:
                CreateAbilityArea(hq, comp);
                break;
            case FireObservable weapon:
                state.Register(weapon.FireObservers, Shoot);
                break;
        }

        void Shoot(IShell shell)
        {
            CreateShellEffect(owner, comp, shell);
            SoundManager.PlayBuildingSE(owner, BuildingSEType.Attack);
        }
    }

    private void CreateShellEffect(MapElement owner, MapElementComponent comp, IShell shell)
    {
        var path = GetFireFXPrefabPath(owner, FXPrefabPaths.FIRE_SHELL);
        // Missiles keep the sorting layers of their template.
        var effect = CreateEffect(path, owner, comp.TransCache, LONGEST_FLIGHT_SECONDS, ClipWrap.Loop, owner.MapType != MapType.AirDefenceMissile);
        DetachFromOwner(effect);
        // Offsets from the projectile to the effect. The first one is constant; the second one decreases to zero during the flight.
        var (offset, diffPosition) = (Vector3.Zero, Vector3.Zero);
        var start = FieldComponent!.GetWorldPositionFromFixedPointPosition(shell.Position3d);
        if (owner is SpearLauncher launcher)
            offset = GetBuildingEffectPosition(owner, BuildingFXPositionType.Shell, launcher.GetDirection8()).ToVector3();
        else if (comp.SpriteComponent is TovariCannonSpriteComponent sprite)
            diffPosition = sprite.CalculateCurrentBarrelPosition() - start;
        else if (owner is TovariMortar)
            // Starts the visible stone at the centre of the mortar: the simulated one starts two cells away, often on the side away from the target.
            diffPosition = FieldComponent!.GetWorldPositionFromFixedPointPosition(owner.CenterPosition3d) - start;
        var shellComp = effect.SceneObject.GetOrAddComponent<ShellComponent>();
        shellComp.Initialize(FieldComponent, comp, shell, offset, diffPosition);
        RegisterSmogEffect(owner, comp.TransCache);

        shell.HitObservers += OnHit;

        void OnHit(IShell landed)
        {
            shell.HitObservers -= OnHit;
            if (owner.MapType is MapType.Mortar or MapType.TovariMortar)
                owner.Field.ShakeObservers.Execute(owner);
            // The hits of ballistas are shown on their targets instead.
            if (owner is Ballista)
                return;
            if (TryGetExplosionPath(owner, out var explosion) && !shellComp.IsDestroyed)
                CreateFireHitEffect(owner, comp.TransCache, shellComp, explosion);
            RemoveEffect(owner, path, effect.SceneObject);
        }
    }

    private void RegisterSmogEffect(MapElement owner, Transform parent)
    {
        if (!TryGetSmogEffectPath(owner, out var path))
            return;
        var offset = GetBuildingEffectPosition(owner, BuildingFXPositionType.Muzzle, MapElement.GetDirectionNumber(FixedPoint.ZERO));
        AddPosition(CreateEffect(path, owner, parent, SMOKE_AND_IMPACT_SECONDS, ClipWrap.Default), offset.X, offset.Z);
    }

    private void CreateFireHitEffect(MapElement owner, Transform parent, ShellComponent shellComp, string fxPath)
    {
        var effect = CreateEffect(fxPath, owner, parent, SMOKE_AND_IMPACT_SECONDS, ClipWrap.Default);
        effect.Position = shellComp.Position;
        DetachFromOwner(effect);
        if (owner is SpearLauncher && shellComp.Shell is { } shell)
            effect.LookAt(FieldComponent!.GetWorldPositionFromFixedPointPosition(shell.Position3d + shell.Velocity) + shellComp.Offset);
    }

    private void CreateShotFlash(RotatingDefenceBuilding owner, MapElementComponent comp)
    {
        var effect = CreateEffect(GetFireFXPrefabPath(owner, FXPrefabPaths.FIRE_SHOT), owner, comp.TransCache, FLASH_SECONDS, ClipWrap.Default);
        Place(effect, owner.CenterPosition3d);
        DetachFromOwner(effect);
        effect.LookAt(effect.Position + new Vector3(FixedPoint.Cos(owner.Angle).ToFloat(), 0, FixedPoint.Sin(owner.Angle).ToFloat()));
        SoundManager.PlayBuildingSE(owner, BuildingSEType.Attack);
    }

    private void RegisterTeslaShots(EffectActionState state, TeslaTower tower, MapElementComponent comp)
    {
        var offset = GetBuildingEffectPosition(tower, BuildingFXPositionType.Fire).ToVector3();
        state.Register(tower.FireObservers, shell =>
        {
            var effect = CreateEffect(FXPrefabPaths.MONUMENT_ATTACK, tower, comp.TransCache, ToSeconds(tower.FireSpanFrame), ClipWrap.Loop);
            DetachFromOwner(effect);
            effect.SceneObject.GetOrAddComponent<ShellComponent>().Initialize(FieldComponent!, comp, shell, Vector3.Zero, offset);
            shell.HitObservers += OnHit;
            SoundManager.PlayBuildingSE(tower, BuildingSEType.Attack);

            void OnHit(IShell landed)
            {
                shell.HitObservers -= OnHit;
                var explosion = CreateEffect(FXPrefabPaths.MONUMENT_EXPLOSION, tower, comp.TransCache, SMOKE_AND_IMPACT_SECONDS, ClipWrap.Once);
                Place(explosion, landed.Position3d);
                DetachFromOwner(explosion);
            }
        });
    }

    /// <summary>Shows each gust of the tower until it ends in the simulation.</summary>
    private void RegisterGusts(EffectActionState state, AirDefenceTower tower, MapElementComponent comp)
    {
        var roof = GetBuildingEffectPosition(tower, BuildingFXPositionType.Fire).ToVector3();
        state.Register(tower.FireObservers, cone =>
        {
            var path = FXPrefabPaths.AIRDEFENCETOWER + (cone.IsFlying ? "" : "_Ground") + ".prefab";
            var effect = CreateEffect(path, tower, comp.TransCache, 0, ClipWrap.Loop);
            // X and Z already move the effect up to the roof on the screen, so the height of the simulated cone is subtracted.
            Follow(effect, cone, roof with { Y = -cone.Position3d.y.ToFloat() }, true);
            // The template is ten units long. Replaces the scale from Follow, which uses the inexact length of FixedPoint.Vector3Magnitude.
            effect.LocalScale = new Vector3(tower.MaxRange * FieldComponent.TILE_W * 0.1f);
            SoundManager.PlayBuildingSE(tower, BuildingSEType.Attack);
        });
    }

    private void RegisterBeams(EffectActionState state, Railgun railgun, MapElementComponent comp)
    {
        var (fireOffset, muzzleOffset) = (GetBuildingEffectPosition(railgun, BuildingFXPositionType.Fire), GetBuildingEffectPosition(railgun, BuildingFXPositionType.Muzzle));
        state.Register(railgun.LaserObservers, beam =>
        {
            CreateRailgunRotatingEffect(railgun, comp, beam, fireOffset, FXPrefabPaths.RAILGUN);
            SoundManager.PlayBuildingSE(railgun, BuildingSEType.Attack);
        });
        state.Register(railgun.ChargeObservers, beam =>
        {
            CreateRailgunRotatingEffect(railgun, comp, beam, muzzleOffset, FXPrefabPaths.RAILGUN_CHARGE);
            PlayChargeSound(railgun, (IDestroyable)beam);
        });
    }

    /// <summary>Plays a sound until the charge ends or the weapon is destroyed.</summary>
    private static void PlayChargeSound(Railgun railgun, IDestroyable charge)
    {
        SoundManager.PlayBuildingSE(railgun, BuildingSEType.Loop);
        charge.DestroyObservers += Stop;
        railgun.DestroyObservers += Stop;

        void Stop()
        {
            charge.DestroyObservers -= Stop;
            railgun.DestroyObservers -= Stop;
            SoundManager.StopLoop(railgun);
        }
    }

    private void CreateRailgunRotatingEffect(Railgun railgun, MapElementComponent comp, IRotatingEffect targetPos, PositionInfo offset, string path)
    {
        var effect = CreateEffect(path, railgun, comp.TransCache, 0, ClipWrap.Loop);
        DetachFromOwner(effect);
        Place(effect, targetPos.Position3d);
        effect.Position += offset.ToVector3();
        effect.LookAt(FieldComponent!.GetWorldPositionFromFixedPointPosition(targetPos.TargetPosition) + offset.ToVector3());
        effect.SceneObject.GetOrAddComponent<RailgunEffectComponent>().Initialize((IDestroyable)targetPos);
    }

    /// <summary>Shows gas while the fountain is active. The gas fades out when the fountain is destroyed.</summary>
    private void RegisterFountainFX(EffectActionState state, Fountain fountain, MapElementComponent comp)
    {
        var path = string.Format(FXPrefabPaths.POISON_GAS, fountain.GetModelLevel() - 1);
        SceneObject? gas = null;
        state.Register(fountain.StartObservers, () =>
        {
            SoundManager.PlayBuildingSE(fountain, BuildingSEType.Attack);
            if (!gas.Exists())
            {
                gas = FXPool.GetInstance(path, ClipWrap.Loop, FieldComponent!.TransCache, true);
                Place(gas.Transform, fountain.Position3d);
            }
            SetEnabled(gas, true);
        });
        state.Register(fountain.EndObservers, _ => SetEnabled(gas, false));
        state.RegisterDestroy(fountain, () =>
        {
            SetEnabled(gas, false);
            if (gas.Exists())
                Scheduler.AddTask(0, () => FXPool.ReleaseInstance(gas), GAS_REMOVAL_FRAMES);
        });
    }

    private static void SetEnabled(SceneObject? effect, bool isEnabled)
    {
        if (effect.Exists())
            effect!.GetComponentInChildren<Animator>()?.SetBool("IsEnabled", isEnabled);
    }

    /// <summary>Shows the area in which the general's ability works.</summary>
    private void CreateAbilityArea(HQ hq, MapElementComponent comp)
    {
        var path = FXPrefabPathsExtention.GetAbilityEffectPath(hq);
        if (path == "")
            return;
        // A strip starts at the position of its grandparent, so it is attached to a child of the headquarters' view.
        var isStrip = hq.HqAbilityType!.GeometryType == HqAbilityGeometryType.Line;
        var parent = isStrip ? comp.SceneObject.FindInChildren("Depth")!.Transform : comp.TransCache;
        var area = CreateEffect(path, hq, parent, 0, ClipWrap.Loop, false);
        area.SceneObject.GetComponentInChildren<HQAbilityEffectComponent>(includeInactive: true)?.Initialize(hq.HqAbilityRangeA, hq.HqAbilityRangeB);
    }
}
