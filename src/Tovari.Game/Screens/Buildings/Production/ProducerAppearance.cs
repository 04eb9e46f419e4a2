namespace Tovari;

/// <summary>The templates and sprites that differ between the producers of gold, wheat and milk.</summary>
/// <param name="CollectButton">Template of the button for collecting. The button's object has the same name as the template.</param>
/// <param name="BubbleSprite">Sprite of the bubble. The name of the variant for full storages ends with "_full".</param>
public sealed record ProducerAppearance(string CollectButton, string BubbleTemplate, string BubbleSprite, string CollectEffect)
{
    private static readonly Dictionary<ResourceType, ProducerAppearance> appearances = new()
    {
        [ResourceType.Gold] = new(
            GUITemplatePaths.GROUP_BUTTONS_COLLECT_GOLD, GUITemplatePaths.COLLECT_GOLD_HOVER_BUTTON, "icon_collect_gold",
            "Effects/Building/GOLD_COLLECT/GOLD_COLLECT"),
        [ResourceType.Wheat] = new(
            GUITemplatePaths.GROUP_BUTTONS_COLLECT_WHEAT, GUITemplatePaths.COLLECT_WHEAT_HOVER_BUTTON, "icon_collect_wheat",
            "Effects/Building/WHEAT_COLLECT/WHEAT_COLLECT"),
        [ResourceType.Milk] = new(
            GUITemplatePaths.GROUP_BUTTONS_COLLECT_MILK, GUITemplatePaths.COLLECT_MILK_HOVER_BUTTON, "icon_collect_milk",
            "Effects/Building/MILK_COLLECT/MILK_COLLECT"),
    };

    public string CollectButtonName => UIUtils.GetObjectNameFromTemplateName(CollectButton);

    public static ProducerAppearance Get(ResourceType type) => appearances.GetValueOrDefault(type) ?? throw new VokCommonException("不明な資源タイプ:" + type);
}
