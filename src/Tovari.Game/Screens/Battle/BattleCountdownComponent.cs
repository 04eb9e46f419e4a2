using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the sound of the countdown. Its animation calls the method once per second.</summary>
public class BattleCountdownComponent : Component
{
    public void PlaySound() => SoundManager.PlayCommonSE(SEClips.BattleCountdown);
}
