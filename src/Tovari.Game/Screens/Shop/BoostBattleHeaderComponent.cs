using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the active boosts in turn, with their remaining time.</summary>
public class BoostBattleHeaderComponent : Component
{
    private const float FadeSeconds = 1;

    /// <summary>Time from the start of the fade-in to the start of the fade-out.</summary>
    private const float VisibleSeconds = 2;

    protected override void OnEnable()
    {
        StopAllCoroutines();
        StartCoroutine(ShowBoosts());
    }

    protected override void OnDisable() => StopAllCoroutines();

    private IEnumerator ShowBoosts()
    {
        var player = Player.Instance!;
        var now = TimeService.UtcNow;
        var isBoosted = player.IsBoostBattleEvolutionMaterial(now) || player.IsBoostBattleExp(now);
        // Boost1 invites the player to use a ticket. Boost2 contains the label for active boosts.
        SceneObject.FindInChildren("Boost1", includeInactive: true)!.SetActive(!isBoosted);
        SceneObject.FindInChildren("Boost2", includeInactive: true)!.SetActive(isBoosted);
        if (!isBoosted)
            yield break;
        var label = SceneObject.GetComponentInNamedChild<Label>("BoostLabel", includeInactive: true)!;
        label.Alpha = 0;
        var (includesTreasure, includesExp) = (false, false);
        while (true)
        {
            now = TimeService.UtcNow;
            // A boost that ends while the header is open is still shown, with a remaining time of 0.
            includesTreasure |= player.IsBoostBattleEvolutionMaterial(now);
            includesExp |= player.IsBoostBattleExp(now);
            if (includesTreasure)
                yield return ShowBoost(label, BoostBattleType.EvolutionMaterial, player.BoostBattleEvolutionMaterialRate, player.BoostBattleEvolutionMaterialEndTime - now);
            if (includesExp)
                yield return ShowBoost(label, BoostBattleType.Exp, player.BoostBattleExpRate, player.BoostBattleExpEndTime - now);
            // The only boost may have ended before it could be shown. Without a pause, the loop would then freeze the game.
            if (!includesTreasure && !includesExp)
                yield return null;
        }
    }

    private static IEnumerator ShowBoost(Label label, BoostBattleType type, FixedPoint rate, TimeSpan remaining)
    {
        var time = UIUtils.RemainingTime(remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero, TimeLabelStyle.VeryShort);
        label.Text = $"{UIUtils.ToDisplayName(type)}{rate.ToFloat():G7}倍 {time}";
        TweenAlpha.Begin(label.SceneObject, FadeSeconds, 1);
        yield return new WaitSeconds(VisibleSeconds);
        TweenAlpha.Begin(label.SceneObject, FadeSeconds, 0);
        yield return new WaitSeconds(FadeSeconds);
    }
}
