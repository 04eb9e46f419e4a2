using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how much of a resource the player has now, and how full his storages are. New amounts are counted up to.</summary>
public class ResourceAmountComponent : Component
{
    private (int Amount, int Capacity) shown = (-1, -1);

    public ResourceType type;
    public Label? label;
    public ProgressBar? slider;

    /// <summary>Writes how much he could have behind it.</summary>
    public bool showsCapacity;

    protected override void OnUpdate()
    {
        var resource = GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type);
        var now = (resource?.EffectAmount ?? 0, resource?.MaxAmount ?? 0);
        if (now == shown || !label.Exists())
            return;
        shown = now;
        label.Text = showsCapacity ? $"{shown.Amount}/{shown.Capacity}" : shown.Amount.ToString("N0");
        if (!slider.Exists())
            return;
        slider.SceneObject.SetActive(type != ResourceType.Gems);
        slider.Value = resource?.GetEffectCurrentRate() ?? 0;
    }
}
