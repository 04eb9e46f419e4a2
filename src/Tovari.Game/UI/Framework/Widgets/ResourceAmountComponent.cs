using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how much of a resource the player has now.</summary>
public class ResourceAmountComponent : Component
{
    private int shown = -1;

    public ResourceType type;
    public Label? label;

    protected override void OnUpdate()
    {
        var amount = GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type)?.Amount ?? 0;
        if (amount == shown || !label.Exists())
            return;
        shown = amount;
        label.Text = amount.ToString("N0");
    }
}
