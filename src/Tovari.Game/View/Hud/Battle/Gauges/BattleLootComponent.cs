using Tovari.Engine;

namespace Tovari;

/// <summary>What the attacker has taken of one resource, and what there is to take.</summary>
public class BattleLootComponent : Component
{
    public ResourceType type;
    public Label? label;

    private BaseResource? stolen;

    protected override void OnStart()
    {
        stolen = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer?.BattleStatus.GetStolenResourceByType(type);
        stolen?.AddEffectObserver(Show);
    }

    protected override void OnDestroy() => stolen?.RemoveEffectObserver(Show);

    private void Show(BaseResource resource) => label!.Text = resource.EffectAmount > 0 ? $"{resource.EffectAmount}/{resource.MaxAmount}" : resource.MaxAmount.ToString();
}
