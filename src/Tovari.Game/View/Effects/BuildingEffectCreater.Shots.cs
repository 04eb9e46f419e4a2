/*
 * Subscribes to the firing events of weapons and shows each shot with its sound. RegisterShots
 * picks the handlers by the type of the owner. Shells go through CreateShellEffect or Strike,
 * which give the effect a ShellComponent and wait for the hit to show an explosion; cones, beams
 * and gas are effects without a shell. Handlers on a weapon are registered with the
 * EffectActionState, but those on a shell or beam remove themselves when it hits or ends.
 * FieldComponent must be set before a shell, cone or beam is shown.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What weapons show: the shot, its smoke, and where it lands.</summary>
public partial class BuildingEffectCreater
{
    private const float SMOKE_SECONDS = 2;
    private const float CONE_SECONDS = 2.4f;
    private const float GAS_SECONDS = 5;
    private const int LEVELS_PER_LOOK = 3;

    /// <summary>Weapons may look otherwise after some levels; without such a template they stay as they were.</summary>
    /// <param name="pattern">{0} stands for the weapon, {1} for its look.</param>
    public static string GetFireFXPrefabPath(MapElement elem, string pattern)
    {
        // A ballista is named after its shell type and other weapons after their class, so
        // renaming a weapon class changes the paths of its templates.
        var name = elem is Ballista ballista ? ballista.ShellType : elem.GetType().Name;
        // Levels 1 to 3 give 'a', 4 to 6 'b' and 7 or more 'c'. Level 0 also gives 'a', because -1
        // / 3 is 0 in whole numbers.
        var look = (char)('a' + Math.Clamp((elem.Level - 1) / LEVELS_PER_LOOK, 0, 2));
        // Steps down until a template is found: level 8 tries 'c', then 'b'. The look 'a' is
        // returned without a check, so it is the one that each weapon needs.
        while (look > 'a' && !World.Current.Module<AssetStore>().Has<Template>(string.Format(pattern, name, look)))
            look--;
        return string.Format(pattern, name, look);
    }

    /// <summary>Plain arrows only stick.</summary>
    public static bool TryGetExplosionPath(MapElement elem, out string path)
    {
        // MapType.Cannon is the only type without an explosion here; ballistas do get a path, and
        // OnHit leaves them out by itself.
        path = elem.MapType == MapType.Cannon ? "" : GetFireFXPrefabPath(elem, "Effects/Building/EXPLOSION/{0}_{1}_Explosion.prefab");
        return path != "";
    }

    /// <summary>Arrows make no smoke.</summary>
    public static bool TryGetSmogEffectPath(MapElement elem, out string path)
    {
        path = elem.MapType is MapType.Cannon or MapType.Ballista or MapType.FireArcherTower or MapType.SpearLauncher
            ? ""
            : GetFireFXPrefabPath(elem, "Effects/Building/{0}_{1}/{0}_{1}.prefab");
        return path != "";
    }

    /// <summary>
    /// Called once for each owner by RegisterBattleEffect. Types that are not listed get no
    /// handlers, so a new weapon stays unseen until it has a case here.
    /// </summary>
    private void RegisterShots(EffectActionState state, MapElement owner, MapElementComponent comp)
    {
        switch (owner)
        {
            case Ballista ballista:
                state.Register(ballista.FireObservers, Shoot);
                // The loop sound follows the attack, not the single shots: it starts with true and
                // has to be stopped with false.
                state.Register(ballista.StartAttackObservers, isOn =>
                {
                    if (isOn)
                        SoundManager.PlayBuildingSE(ballista, BuildingSEType.Loop);
                    else
                        SoundManager.StopLoop(ballista);
                });
                break;
            case Cannon cannon:
                state.Register(cannon.FireObservers, Shoot);
                break;
            case Mortar mortar:
                state.Register(mortar.FireObservers, Shoot);
                break;
            case TovariMortar mortar:
                state.Register(mortar.FireObservers, Shoot);
                break;
            case AirDefenceMissile launcher:
                state.Register(launcher.FireObservers, Shoot);
                break;
            case SpearLauncher launcher:
                // A null shell only plays the attack sound, and a real one only gets its effect.
                // Shoot would not do here, since it needs a shell and plays the sound with each
                // one.
                state.Register(launcher.FireObservers, shell =>
                {
                    if (shell == null)
                        SoundManager.PlayBuildingSE(launcher, BuildingSEType.Attack);
                    else
                        CreateShellEffect(launcher, comp, shell);
                });
                break;
            case TeslaTower tower:
                state.Register(tower.FireObservers, shell => Strike(tower, comp, shell));
                break;
            case AirDefenceTower tower:
                state.Register(tower.FireObservers, cone => Blow(tower, comp, cone));
                break;
            case Railgun railgun:
                // The beam and its charging differ only in template and sound, so both use Shine.
                // They have separate paths, so the end of one doesn't remove the other.
                state.Register(railgun.LaserObservers, beam => Shine(railgun, comp, beam, "Effects/Building/RAILGUN/RAILGUN.prefab", BuildingSEType.Attack));
                state.Register(railgun.ChargeObservers, beam => Shine(railgun, comp, beam, "Effects/Building/RAILGUN/RAILGUN_CHARGE.prefab", BuildingSEType.Loop));
                break;
            case Fountain fountain:
                RegisterGas(state, fountain, comp);
                break;
            case HQ hq:
                // Not tied to an event: the area is created as soon as the HQ is registered.
                CreateAbilityArea(hq, comp);
                break;
        }

        void Shoot(IShell shell)
        {
            CreateShellEffect(owner, comp, shell);
            if (TryGetSmogEffectPath(owner, out var smoke))
                CreateEffect(smoke, owner, comp.TransCache, SMOKE_SECONDS, ClipWrap.Default);
            SoundManager.PlayBuildingSE(owner, BuildingSEType.Attack);
        }
    }

    /// <summary>
    /// Shows the shell in flight and prepares its impact. The effect is created with the owner's
    /// transform as parent, and ShellComponent is then given the shell to show.
    /// </summary>
    private void CreateShellEffect(MapElement owner, MapElementComponent comp, IShell shell)
    {
        var effect = CreateEffect(
            GetFireFXPrefabPath(owner, "Effects/Building/{0}_{1}/{0}_{1}_Shell.prefab"), owner, comp.TransCache, 0, ClipWrap.Loop);
        Leave(effect);
        // Null unless the sprite is a TovariCannonSpriteComponent, the one that can tell where its
        // barrel points now.
        var barrel = (comp.SpriteComponent as TovariCannonSpriteComponent)?.CalculateCurrentBarrelPosition();
        // Shells of the two mortars don't turn; all others do.
        var isTurning = owner.MapType is not (MapType.Mortar or MapType.TovariMortar);
        effect.SceneObject.GetOrAddComponent<ShellComponent>().Initialize(FieldComponent!, shell, barrel, isTurning);
        shell.HitObservers += OnHit;

        void OnHit(IShell landed)
        {
            // Unsubscribes first, so one shell gives one impact. The subscription isn't held by
            // the state, so nothing else here would remove it.
            shell.HitObservers -= OnHit;
            SoundManager.PlayBuildingSE(owner, BuildingSEType.Impact);
            // The sound is played for every shell, the shake only for the two mortars, and both
            // come before the return below that skips the explosion.
            if (owner.MapType is MapType.Mortar or MapType.TovariMortar)
                owner.Field.ShakeObservers.Execute(owner);
            // The hits of ballistas are seen on those that they hit.
            if (owner is Ballista || !TryGetExplosionPath(owner, out var path))
                return;
            // Created at the weapon, then moved to where the shell landed.
            var explosion = CreateEffect(path, owner, comp.TransCache, SMOKE_SECONDS, ClipWrap.Default);
            Place(explosion, landed.Position3d);
            Leave(explosion);
        }
    }

    /// <summary>
    /// Like CreateShellEffect, but with fixed templates for all levels, no barrel position, no
    /// smoke and no sound on impact.
    /// </summary>
    private void Strike(TeslaTower tower, MapElementComponent comp, IShell shell)
    {
        var effect = CreateEffect("Effects/Building/MONUMENT/MONUMENT_Attack.prefab", tower, comp.TransCache, 0, ClipWrap.Loop);
        Leave(effect);
        effect.SceneObject.GetOrAddComponent<ShellComponent>().Initialize(FieldComponent!, shell, null, true);
        shell.HitObservers += OnHit;
        SoundManager.PlayBuildingSE(tower, BuildingSEType.Attack);

        void OnHit(IShell landed)
        {
            shell.HitObservers -= OnHit;
            var explosion = CreateEffect("Effects/Building/MONUMENT/MONUMENT_Explosion.prefab", tower, comp.TransCache, SMOKE_SECONDS, ClipWrap.Once);
            Place(explosion, landed.Position3d);
            Leave(explosion);
        }
    }

    private void Blow(AirDefenceTower tower, MapElementComponent comp, ConeAreaOfEffect cone)
    {
        // The ground has its own template; the look is 'a' at every level.
        var path = $"Effects/Building/AirDefenceTower_a/AirDefenceTower_a{(cone.IsFlying ? "" : "_Ground")}.prefab";
        var effect = CreateEffect(path, tower, comp.TransCache, CONE_SECONDS, ClipWrap.Default);
        Leave(effect);
        // The target takes the height of the effect, so the cone turns sideways but doesn't tilt
        // up or down.
        effect.LookAt(FieldComponent!.GetWorldPositionFromFixedPointPosition(cone.TargetPosition) with { Y = effect.Position.Y });
        SoundManager.PlayBuildingSE(tower, BuildingSEType.Attack);
    }

    /// <summary>The beam says itself when it ends, and can shine again.</summary>
    private void Shine(Railgun railgun, MapElementComponent comp, IRotatingEffect beam, string path, BuildingSEType sound)
    {
        // Created without a duration, since the end comes from the beam's DestroyObservers. The
        // beam must therefore also be an IDestroyable, or the cast below throws.
        var effect = CreateEffect(path, railgun, comp.TransCache, 0, ClipWrap.Loop);
        Leave(effect);
        effect.LookAt(FieldComponent!.GetWorldPositionFromFixedPointPosition(beam.TargetPosition) with { Y = effect.Position.Y });
        SoundManager.PlayBuildingSE(railgun, sound);
        ((IDestroyable)beam).DestroyObservers += OnEnd;

        void OnEnd()
        {
            ((IDestroyable)beam).DestroyObservers -= OnEnd;
            // Names the very object, so that only the effect of this beam is removed and not
            // another one with the same path.
            RemoveEffect(railgun, path, effect.SceneObject);
        }
    }

    private void RegisterGas(EffectActionState state, Fountain fountain, MapElementComponent comp)
    {
        // Worked out once, so start and end use the same path even if the level changes in
        // between. Model level 1 gives POISON_GAS_0.
        var path = $"Effects/Building/POISON_GAS/POISON_GAS_{fountain.GetModelLevel() - 1}.prefab";
        state.Register(fountain.StartObservers, () =>
        {
            SoundManager.PlayBuildingSE(fountain, BuildingSEType.Attack);
            CreateEffect(path, fountain, comp.TransCache, 0, ClipWrap.Loop);
        });
        state.Register(fountain.EndObservers, _ => RemoveEffect(fountain, path));
    }

    /// <summary>Where the general helps those who land.</summary>
    private void CreateAbilityArea(HQ hq, MapElementComponent comp)
    {
        // An ability without a path has no area to show.
        if (HQAbilityEffectComponent.GetPath(hq.HqAbilityType) is not { } path)
            return;
        var area = CreateEffect(path, hq, comp.TransCache, 0, ClipWrap.Loop, false);
        Place(area, hq.GetCenterPosition(), FixedPoint.ZERO);
        // Also searches inactive children. Without the component the area stays as the template
        // made it.
        area.SceneObject.GetComponentInChildren<HQAbilityEffectComponent>(includeInactive: true)?.Initialize(hq.HqAbilityRangeA, hq.HqAbilityRangeB);
    }
}
