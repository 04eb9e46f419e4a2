/*
 * Registers handlers on a trap's observers that turn its events (touched, shown, exploded, bomb
 * fire) into effects at the trap's position. All handlers go into one EffectActionState, which
 * starts with those of RegisterCommonEffect and is returned for later removal. One-shot effects
 * run through the local Show, while bombs get a further handler in RegisterBombFire for each fire
 * they start.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the effects of traps. Most of them continue when the trap disappears.</summary>
public partial class BuildingEffectCreater
{
    private const float TRAP_EFFECT_SECONDS = 2;

    /// <summary>Frames that are added to the lifetime of a fire's effect, so that the effect can fade out.</summary>
    private const int BOMB_FADE_FRAMES = 300;

    /// <summary>Registers the effects of the trap. Returns null during construction and upgrades, because the trap doesn't work then.</summary>
    private EffectActionState? RegisterTrapBattleEffect(Trap trap, MapElementComponent comp)
    {
        if (!trap.IsCompleted())
            return null;
        var state = RegisterCommonEffect(trap, comp);
        state.Register(trap.TrapTouchedObservers, () => Show(FXPrefabPaths.TRAP_START));
        state.Register(trap.ShowObservers, isBreak =>
        {
            // A broken trap shows the annulled effect and fades out its sprite. Otherwise only a
            // TrapBomb reacts here, with its ready effect.
            if (isBreak)
            {
                Show(FXPrefabPaths.TRAP_ANNULED);
                comp.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.PlayAnimationFadeOut(false);
            }
            else if (trap is TrapBomb)
            {
                SetBuildingMultiEffect(comp, FXPrefabPaths.TRAP_BOMB_READY, BuildingFXPositionType.Decoration);
            }
        });
        state.Register(trap.ExplodeObservers, () =>
        {
            // The looping spike isn't detached, so it still belongs to the trap when
            // RegisterCommonEffect's destroy handler calls RemoveEffects. Types for which
            // GetTrapExplosionPath returns null show nothing here.
            if (trap is TrapBall)
                Place(CreateEffect(FXPrefabPaths.TRAP_SPIKE, trap, comp.TransCache, 0, ClipWrap.Loop), trap.Position3d);
            else if (GetTrapExplosionPath(trap) is { } path)
                Show(path);
        });
        if (trap is TrapBomb bomb)
            RegisterBombFire(state, bomb, comp);
        return state;

        void Show(string path)
        {
            var effect = CreateEffect(path, trap, comp.TransCache, TRAP_EFFECT_SECONDS, ClipWrap.Once);
            Place(effect, trap.Position3d);
            DetachFromOwner(effect);
        }
    }

    private static string? GetTrapExplosionPath(Trap trap) => trap switch
    {
        TrapAmbush => FXPrefabPaths.TRAP_AMBUSH,
        TrapSpring => FXPrefabPaths.TRAP_STEAM,
        AirDefenseTrap => FXPrefabPaths.TRAP_BOMB,
        _ => null,
    };

    private void RegisterBombFire(EffectActionState state, TrapBomb bomb, MapElementComponent comp) => state.Register(bomb.FireObservers, fire =>
    {
        // Lifetimes are counted in frames: with an AliveTime of 200, the burning loop gets 500
        // frames and the one-shot effect below gets 200.
        var burning = Start(FXPrefabPaths.TRAP_BOMB_FIRE, ClipWrap.Loop, fire.AliveTime + BOMB_FADE_FRAMES);
        SetEnabled(burning, true);
        Start(FXPrefabPaths.TRAP_BOMB, ClipWrap.Once, fire.AliveTime);
        // This handler sits on the fire itself and not in the state, so Unregister doesn't remove
        // it and a fire that is already burning is still switched off.
        fire.DestroyObservers += () => SetEnabled(burning, false);

        SceneObject Start(string path, ClipWrap wrapMode, int frames)
        {
            var effect = CreateEffect(path, bomb, comp.TransCache, ToSeconds(frames), wrapMode);
            Place(effect, bomb.Position3d);
            DetachFromOwner(effect);
            return effect.SceneObject;
        }
    });
}
