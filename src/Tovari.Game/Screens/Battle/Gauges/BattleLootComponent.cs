using System.Collections;

namespace Tovari;

/// <summary>
/// Shows an animated counter for a resource during a battle: either what the attacker can still steal, or what he owns including his loot. It
/// subscribes to the current battle whenever it is enabled.
/// </summary>
public class BattleLootComponent : ResourceCounterComponent
{
    public Mode gaugeMode;

    private BaseResource? resource;
    private BaseResource? stolen;
    private int preResourceAmount;

    public enum Mode
    {
        /// <summary>Amount that the attacker can still steal.</summary>
        StolenResource,

        /// <summary>Amount that the attacker owns including his loot, up to the capacity of his storages.</summary>
        BattleResource,
    }

    protected override BaseResource? Resource => gaugeMode == Mode.StolenResource ? stolen : resource;

    protected override void OnEnable()
    {
        if (gaugeMode == Mode.BattleResource && GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type) is { } owned)
        {
            // A copy, because the loot is added to the player's own resources only after the battle.
            resource = new BaseResource(type);
            resource.Initialize(owned.MaxAmount, owned.Amount);
            resource.AddEffectObserver(OnValueChange);
            StartCoroutine(AnimateAmount(resource));
        }
        stolen = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer?.BattleStatus.GetStolenResourceByType(type);
        stolen?.AddEffectObserver(gaugeMode == Mode.StolenResource ? OnStolenValueChange : OnRobValueChange);
    }

    protected override void OnDisable()
    {
        resource?.RemoveEffectObserver(OnValueChange);
        stolen?.RemoveEffectObserver(OnStolenValueChange);
        stolen?.RemoveEffectObserver(OnRobValueChange);
        (resource, stolen) = (null, null);
    }

    private static IEnumerator AnimateAmount(BaseResource displayed)
    {
        while (true)
        {
            for (var remainingSteps = FixedRateSteps.CountInFrame; remainingSteps > 0; remainingSteps--)
                displayed.LogicUpdate();
            yield return null;
        }
    }

    private void OnValueChange(BaseResource counter) => Show(UIUtils.ToAmount(counter.EffectAmount), counter.MaxAmount, counter.GetEffectCurrentRate());

    private void OnStolenValueChange(BaseResource counter) =>
        Show(UIUtils.ToAmount(counter.MaxAmount - counter.EffectAmount), counter.MaxAmount, counter.GetEffectStolenRate());

    /// <summary>Adds the new loot to the displayed amount that the attacker owns.</summary>
    private void OnRobValueChange(BaseResource counter)
    {
        resource?.Add(counter.Amount - preResourceAmount, ResourceChangeReason.UNKNOWN);
        preResourceAmount = counter.Amount;
    }
}
