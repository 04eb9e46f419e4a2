using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Tells in turn which boosts run and for how long.</summary>
public class BoostBattleHeaderComponent : Component
{
    private const float FadeSeconds = 1;
    private const float ShownSeconds = 2;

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
        SceneObject.FindInChildren("Boost1", includeInactive: true)!.SetActive(!isBoosted);
        SceneObject.FindInChildren("Boost2", includeInactive: true)!.SetActive(isBoosted);
        if (!isBoosted)
            yield break;
        var label = SceneObject.GetComponentInNamedChild<Label>("BoostLabel", includeInactive: true)!;
        label.Alpha = 0;
        var (isTreasureShown, isExpShown) = (false, false);
        while (true)
        {
            now = TimeService.UtcNow;
            // Who has seen a boost also sees that it has ended.
            isTreasureShown |= player.IsBoostBattleEvolutionMaterial(now);
            isExpShown |= player.IsBoostBattleExp(now);
            if (isTreasureShown)
                yield return Show(label, BoostBattleType.EvolutionMaterial, player.BoostBattleEvolutionMaterialRate, player.BoostBattleEvolutionMaterialEndTime - now);
            if (isExpShown)
                yield return Show(label, BoostBattleType.Exp, player.BoostBattleExpRate, player.BoostBattleExpEndTime - now);
            // The only boost may have ended before its first turn.
            if (!isTreasureShown && !isExpShown)
                yield return null;
        }
    }

    private static IEnumerator Show(Label label, BoostBattleType type, FixedPoint rate, TimeSpan remaining)
    {
        var time = UIUtils.RemainingTime(remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero, TimeLabelStyle.VeryShort, true, false);
        label.Text = $"{UIUtils.ToDisplayName(type)}{rate.ToFloat():G7}倍 {time}";
        TweenAlpha.Begin(label.SceneObject, FadeSeconds, 1);
        yield return new WaitSeconds(ShownSeconds);
        TweenAlpha.Begin(label.SceneObject, FadeSeconds, 0);
        yield return new WaitSeconds(FadeSeconds);
    }
}
