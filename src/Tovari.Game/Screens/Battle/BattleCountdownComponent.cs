using Tovari.Engine;

namespace Tovari;

/// <summary>The sound of the countdown's animation.</summary>
public class BattleCountdownComponent : Component
{
    public void PlaySound() => SoundManager.PlayCommonSE(SEClips.BattleCountdown);
}
