/*
 * Shows what a trap does when it is touched, revealed, disarmed or set off. RegisterTrap adds its
 * handlers to the state that RegisterBattleEffect has created, and that method passes only
 * completed traps. Short effects go through the local function Show, which plays them once for two
 * seconds.
 */
using Tovari.Engine;

namespace Tovari;

public partial class BuildingEffectCreater
{
    private const string TRAP_BOMB_READY = "Effects/Battle/TRAP_BOMB/TRAP_BOMB_READY.prefab";
    private const string TRAP_BOMB = "Effects/Battle/TRAP_BOMB/TRAP_BOMB.prefab";
    private const string TRAP_BOMB_FIRE = "Effects/Building/TRAP_BOMB_FIRE/TRAP_BOMB_FIRE.prefab";

    private const float TRAP_SECONDS = 2;

    private void RegisterTrap(EffectActionState state, Trap trap, MapElementComponent comp)
    {
        state.Register(trap.TrapTouchedObservers, () => Show("Effects/Battle/TRAP_START/TRAP_START.prefab"));
        // True means that the trap is annulled: its sprite fades out as well. Otherwise only a
        // bomb shows something.
        state.Register(trap.ShowObservers, isBreak =>
        {
            if (isBreak)
            {
                Show("Effects/Battle/TRAP_ANNULED/TRAP_ANNULED.prefab");
                comp.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.PlayAnimationFadeOut(false);
            }
            else if (trap is TrapBomb)
            {
                Show(TRAP_BOMB_READY);
            }
        });
        state.Register(trap.ExplodeObservers, () =>
        {
            // A bomb gets null here and so shows nothing on this event; its explosion comes with
            // FireObservers below.
            var path = trap switch
            {
                TrapAmbush => "Effects/Battle/TRAP_AMBUSH/TRAP_AMBUSH.prefab",
                TrapSpring => "Effects/Battle/TRAP_STEAM/TRAP_STEAM.prefab",
                AirDefenseTrap => TRAP_BOMB,
                _ => null,
            };
            // The spikes loop without a duration and are not passed to Leave, unlike the other
            // explosions.
            if (trap is TrapBall)
                CreateEffect("Effects/Battle/TRAP_SPIKE/TRAP_SPIKE.prefab", trap, comp.TransCache, 0, ClipWrap.Loop);
            else if (path != null)
                Leave(Show(path));
        });
        if (trap is TrapBomb bomb)
        {
            // The fire outlives the bomb.
            state.Register(bomb.FireObservers, fire =>
            {
                // The effect burns as long as the fire itself lives, so the duration comes from
                // the fire and not from a constant.
                var seconds = ToSeconds(fire.AliveTime);
                Leave(Show(TRAP_BOMB));
                Leave(CreateEffect(TRAP_BOMB_FIRE, bomb, comp.TransCache, seconds, ClipWrap.Loop));
            });
        }

        Transform Show(string path) => CreateEffect(path, trap, comp.TransCache, TRAP_SECONDS, ClipWrap.Once);
    }
}
