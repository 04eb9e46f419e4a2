using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows how much of a resource the player has, and how full his storage buildings are. The first amount appears immediately. Later changes are
/// animated.
/// </summary>
public class ResourceAmountComponent : ResourceCounterComponent
{
    private (int Amount, int Capacity) shown = (-1, -1);

    /// <summary>The resource whose animated amount has already reached the real one. Only changes after that are animated.</summary>
    private BaseResource? settled;

    /// <summary>Whether to add the capacity after the amount.</summary>
    [TemplateField] private bool showsCapacity;

    protected override BaseResource? Resource => GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type);

    /// <summary>Updates the amount immediately, because a window that opens late in a frame is drawn once before its first update.</summary>
    protected override void OnEnable() => OnUpdate();

    protected override void OnUpdate()
    {
        var resource = Resource;
        if (resource?.EffectAmount == resource?.Amount)
            settled = resource;
        var isCounting = resource == settled;
        var now = ((isCounting ? resource?.EffectAmount : resource?.Amount) ?? 0, resource?.MaxAmount ?? 0);
        if (now == shown)
            return;
        shown = now;
        if (slider.Exists())
            slider.SceneObject.SetActive(type != ResourceType.Gems);
        var rate = isCounting ? resource?.GetEffectCurrentRate() ?? 0 : shown.Capacity == 0 ? 1 : Math.Min(1, (float)shown.Amount / shown.Capacity);
        Show(showsCapacity ? $"{UIUtils.ToAmount(shown.Amount)}/{UIUtils.ToAmount(shown.Capacity)}" : UIUtils.ToAmount(shown.Amount), shown.Capacity, rate);
    }
}
