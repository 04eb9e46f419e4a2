using Velmora;

namespace Tovari;

/// <summary>Shows what a refill costs, and the event's resource before and after it.</summary>
public class UseResourceRecoveryPopupUIView : GUIPopupView
{
    private const int CHALLENGE_RESOURCE_VALUE_ICON_MAX = 5;

    public UseResourceRecoveryPopupUIView() => TemplatePathList.Add(GUITemplatePaths.USE_RESOUCE_RECOVERY_ITEM_PUPUP);

    /// <param name="useResource">The resource to pay with.</param>
    /// <param name="description">Continues the sentence that begins with the icon of that resource.</param>
    /// <param name="recoveryValue">The amount that is refilled.</param>
    public void UpdateInfo(
        BaseResource useResource, int cost, string description, string caution, ResourceType recoveryResourceType, int recoveryValue, IEventPlayer? eventPlayer)
    {
        var remaining = useResource.Amount - cost;
        Show(
            remaining >= 0 ? $"{UIUtils.ToAmount(useResource.Amount)}個→{UIUtils.ToAmount(remaining)}個" : ColorAsWarning($"{-remaining}個不足しています！"), description, caution,
            UIUtils.GetFontIconName(useResource.Type), NameUtils.GetDisplayName(useResource.Type));
        SetRecoveryResourceArea(recoveryResourceType, eventPlayer, recoveryValue);
    }

    /// <summary>Shows the cost and the effect of a refill that is paid with an item.</summary>
    public void UpdateInfo(ResourceRecoveryItem item, IEventPlayer? eventPlayer)
    {
        Show(
            item.Number > 0 ? $"{item.Number}個→{item.Number - 1}個" : ColorAsWarning("所持していません！"), UIUtils.ToUseDescription(item),
            UIUtils.ToUseCaution(item), UIUtils.GetFontIconName(item), item.DisplayName);
        SetRecoveryResourceArea(item.Type.ResourceType, eventPlayer, item.Type.Value);
    }

    private static string ColorAsWarning(string text) => UIUtils.SetLabelColor(text, UIUtils.ColorCodeToColor(UIUtils.OVER_COLOR_STRING));

    private void Show(string count, string description, string caution, string icon, string name) => UpdateProperties([
        Text("CountLabel", count),
        Text("DescriptionLabel_1", description),
        // ShowScoreEventResource shows the caution if the refill would exceed the maximum.
        Text("CautionLabel", caution, isVisible: false),
        Picture("ItemIcon", icon),
        Text("ResourceAreaLabel", name),
    ]);

    private void SetRecoveryResourceArea(ResourceType type, IEventPlayer? eventPlayer, int recoveryValue) =>
        ShowScoreEventResource(eventPlayer, recoveryValue, type switch
        {
            ResourceType.ScoreEventResource => ScoreEventPlayer.RESOURCE_MAX,
            ResourceType.RaidBossEventResource => CHALLENGE_RESOURCE_VALUE_ICON_MAX,
            _ => throw new NotImplementedException("動作が未定義です!!"),
        });

    /// <summary>Shows a score event's or raid's resource before and after a refill. Disables the button if the refill exceeds the maximum.</summary>
    /// <param name="resourceMax">Used as both the maximum and the current amount if the player's data for the event isn't available.</param>
    private void ShowScoreEventResource(IEventPlayer? eventPlayer, int recoveryValue, int resourceMax)
    {
        var max = eventPlayer?.ChallengeResource.MaxAmount ?? resourceMax;
        var current = eventPlayer?.ChallengeResource.Amount ?? resourceMax;
        var after = current + recoveryValue;
        if (after > max)
            UpdateProperty(new GUIControllerInfo { Name = "OkButton", Enabled = false });
        UpdateProperties([
            Visible("CautionLabel", after > max),
            Visible("ChallengeResourceArea", true),
        ]);
        for (var i = 1; i <= CHALLENGE_RESOURCE_VALUE_ICON_MAX; i++)
        {
            UpdateIcon("From", i, current, max);
            UpdateIcon("To", i, after, max);
        }
    }

    /// <summary>Shows one unit of the resource as full or empty, or hides it if it exceeds the maximum.</summary>
    /// <param name="side">"From" for the gauge before the refill, "To" for the one after it.</param>
    private void UpdateIcon(string side, int number, int amount, int max) => UpdateProperties([
        Visible($"ChallengeResource{side}_Value{number}_Foreground", number <= max && amount >= number),
        Visible($"ChallengeResource{side}_Value{number}_Background", number <= max),
    ]);
}
