using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how much of a resource the player has now, and how full his storages are. New amounts are counted up to.</summary>
public class ResourceAmountComponent : ResourceCounterComponent
{
    private (int Amount, int Capacity) shown = (-1, -1);

    /// <summary>Writes how much he could have behind it.</summary>
    public bool showsCapacity;

    protected override BaseResource? Resource => GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type);

    protected override void OnUpdate()
    {
        var resource = Resource;
        var now = (resource?.EffectAmount ?? 0, resource?.MaxAmount ?? 0);
        if (now == shown)
            return;
        shown = now;
        if (slider.Exists())
            slider.SceneObject.SetActive(type != ResourceType.Gems);
        Show(showsCapacity ? $"{shown.Amount}/{shown.Capacity}" : shown.Amount.ToString("N0"), shown.Capacity, resource?.GetEffectCurrentRate() ?? 0);
    }
}
