using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how much of a resource the player has. The first amount appears immediately. Later changes are animated.</summary>
public class ResourceAmountComponent : ResourceCounterComponent
{
    /// <summary>The displayed values; -1 before the first update.</summary>
    private (int Amount, int Capacity) displayedValues = (-1, -1);

    /// <summary>
    /// The resource whose changes are animated. If <see cref="Resource"/> returns a new object, the label shows the new object's amount without an
    /// animation until its <see cref="BaseResource.EffectAmount"/> is equal.
    /// </summary>
    private BaseResource? animatedResource;

    /// <summary>Whether to add the capacity after the amount.</summary>
    [TemplateField] private bool showsCapacity;

    protected override BaseResource? Resource => GameEnvironment.GetCurrentPlayer()?.Resources?.GetResourceByType(type);

    /// <summary>Updates the amount immediately, because a window that opens late in a frame is drawn once before its first update.</summary>
    protected override void OnEnable() => OnUpdate();

    protected override void OnUpdate()
    {
        var resource = Resource;
        if (resource?.EffectAmount == resource?.Amount)
            animatedResource = resource;
        var isAnimated = resource == animatedResource;
        var newValues = ((isAnimated ? resource?.EffectAmount : resource?.Amount) ?? 0, resource?.MaxAmount ?? 0);
        if (newValues == displayedValues)
            return;
        displayedValues = newValues;
        if (slider.Exists())
            slider.SceneObject.SetActive(type != ResourceType.Gems);
        var rate = isAnimated ? resource?.GetEffectCurrentRate() ?? 0 : displayedValues.Capacity == 0 ? 1 : Math.Min(1, (float)displayedValues.Amount / displayedValues.Capacity);
        Show(showsCapacity ? $"{UIUtils.ToAmount(displayedValues.Amount)}/{UIUtils.ToAmount(displayedValues.Capacity)}" : UIUtils.ToAmount(displayedValues.Amount), displayedValues.Capacity, rate);
    }
}
