using System.Collections;

namespace Tovari;

/// <summary>
/// Shows one resource during a battle: what is still to be taken of it, or what the attacker has with what he took. Both are
/// counted to. Each time that it is shown it follows the battle of that moment.
/// </summary>
public class BattleLootComponent : ResourceCounterComponent
{
    public Mode gaugeMode;

    private BaseResource? resource;
    private BaseResource? stolen;
    private int preResourceAmount;
    private bool isStarted;

    public enum Mode
    {
        /// <summary>What the enemy's base still holds for the attacker.</summary>
        StolenResource,

        /// <summary>What the attacker has, up to what his own storages take.</summary>
        BattleResource,
    }

    protected override BaseResource? Resource => gaugeMode == Mode.StolenResource ? stolen : resource;

    protected override void OnStart()
    {
        isStarted = true;
        Activate();
    }

    protected override void OnEnable()
    {
        if (isStarted)
            Activate();
    }

    protected override void OnDisable() => Clear();

    private void Activate()
    {
        if (gaugeMode == Mode.BattleResource && GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type) is { } owned)
        {
            // The wallet itself gets its loot only after the battle.
            resource = new BaseResource(type);
            resource.Initialize(owned.MaxAmount, owned.Amount);
            resource.AddEffectObserver(OnValueChange);
            StartCoroutine(Count(resource));
        }
        stolen = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer?.BattleStatus.GetStolenResourceByType(type);
        stolen?.AddEffectObserver(gaugeMode == Mode.StolenResource ? OnStolenValueChange : OnRobValueChange);
    }

    private void Clear()
    {
        resource?.RemoveEffectObserver(OnValueChange);
        stolen?.RemoveEffectObserver(OnStolenValueChange);
        stolen?.RemoveEffectObserver(OnRobValueChange);
        (resource, stolen) = (null, null);
    }

    private static IEnumerator Count(BaseResource shown)
    {
        while (true)
        {
            for (var left = Sixtieths.InFrame; left > 0; left--)
                shown.LogicUpdate();
            yield return null;
        }
    }

    private void OnValueChange(BaseResource counter) => Show(UIUtils.ToAmount(counter.EffectAmount), counter.MaxAmount, counter.GetEffectCurrentRate());

    private void OnStolenValueChange(BaseResource counter) =>
        Show(UIUtils.ToAmount(counter.MaxAmount - counter.EffectAmount), counter.MaxAmount, counter.GetEffectStolenRate());

    private void OnRobValueChange(BaseResource counter)
    {
        resource?.Add(counter.Amount - preResourceAmount, ResourceChangeReason.UNKNOWN, "", true, -1, "");
        preResourceAmount = counter.Amount;
    }
}
