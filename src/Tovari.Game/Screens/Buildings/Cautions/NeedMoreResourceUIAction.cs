using Tovari.Engine;

namespace Tovari;

/// <summary>Offers to buy the missing amount of a resource for gems, then continues with the player's action.</summary>
public class NeedMoreResourceUIAction : GUISharedViewAction<NeedMoreResourceUIView>
{
    private static readonly Action DoNothing = static () => { };

    /// <summary>The full price of the player's action, not only the missing part.</summary>
    private readonly int needAmount;

    /// <summary>Whether the dialog has already raised its events. If not, closing it counts as a cancellation.</summary>
    private bool closed;

    public NeedMoreResourceUIAction(ResourceType resourceType, int requiredAmount, int haveAmount)
        : this(resourceType, requiredAmount, haveAmount, "", UIUtils.IconType.None, null)
    {
    }

    /// <param name="message">Format string of the question; empty for the default question, null for none.</param>
    public NeedMoreResourceUIAction(
        ResourceType resourceType, int requiredAmount, int haveAmount, string? message, UIUtils.IconType requiredIcon, string? requiredText)
    {
        needAmount = requiredAmount;
        View.Initialize(resourceType, requiredAmount, haveAmount, message, requiredIcon, requiredText);
        Properties.Add(new GUIControllerInfo
        {
            Name = "OkButton", ClickEvent = View.IsForSale ? button => closed = TryBuy(button.SceneObject) : static _ => { },
        });
        // This handler is added to the view and not to the button, because the button's handlers are removed when the view starts to close.
        if (View.IsForSale)
            View.ElementDestroyEvent += _ => OnViewDestroyed();
    }

    /// <summary>Raised when the missing amount has been bought.</summary>
    public event Action CallNextActionEvent = DoNothing;

    /// <summary>Raised when nothing was bought.</summary>
    public event Action CallCancelActionEvent = DoNothing;

    /// <summary>Raised when nothing was bought and all dialogs about the purchase have closed.</summary>
    public event Action CallCloseAllPopupEvent = DoNothing;

    public static void Create(Player player, ResourceType type, int cost, Action callback, SceneObject? sender)
        => Create(player, type, cost, callback, "", UIUtils.IconType.None, null, sender, null);

    public static void Create(
        Player player, ResourceType type, int cost, Action callback, string? message, UIUtils.IconType requiredIcon, string? requiredText,
        SceneObject? sender, Action? closeAllPopupEvent)
    {
        var action = new NeedMoreResourceUIAction(type, cost, player.Resources.GetResourceAmountByType(type), message, requiredIcon, requiredText);
        action.CallNextActionEvent += callback;
        action.CallCloseAllPopupEvent += closeAllPopupEvent;
        action.Perform(sender);
    }

    /// <summary>Buys the missing amount if the player has enough gems and storage.</summary>
    /// <returns>Whether an event was raised. If not, <see cref="OnViewDestroyed"/> raises the events for a cancellation.</returns>
    private bool TryBuy(SceneObject button)
    {
        View.Close();
        var (type, resources) = (View.ResourceType, Player.Resources);
        if (resources.GetResourceByType(type)!.MaxAmount < needAmount)
        {
            // The player can't buy more than his storages hold.
            var text = UIStrings.Get("PLEASE_UPGRADE", NameUtils.GetResourceStorageDisplayName(type));
            new NotificationLabelUIAction(text, UIUtils.WARNING_COLOR).Perform();
            GUIView.CloseByType<GUIPopupView>(false);
            return false;
        }
        var price = ConversionUtils.ResourceToGems(type, View.LackAmount);
        if (resources.Gems!.CanAfford(price))
        {
            GameLogicComponent.ExecutePlayerCommand(new BuyResourceCommand(type, View.LackAmount));
            CallNextActionEvent();
        }
        else
        {
            new NotEnoughGemsUIAction(price - resources.Gems.Amount, CallCloseAllPopupEvent).Perform(button);
            CallCancelActionEvent();
        }
        return true;
    }

    private void OnViewDestroyed()
    {
        if (!closed)
        {
            CallCancelActionEvent();
            CallCloseAllPopupEvent();
        }
        CallNextActionEvent = CallCancelActionEvent = CallCloseAllPopupEvent = DoNothing;
    }
}

public class NeedMoreResourceUIView : GUIPopupView
{
    private const string QuestionFormat = "不足分の{0} {1} を\n{2} {3} 個で買いますか？";
    private const string OtherSourcesFormat = "{0}や戦でも手に入ります。";

    public ResourceType ResourceType { get; private set; }

    public int LackAmount { get; private set; }

    public int HaveAmount { get; private set; }

    public int RequiredAmount { get; private set; }

    public bool IsForSale => UserResources.STORAGE_RESOURCE_TYPES.Contains(ResourceType);

    public void Initialize(ResourceType type, int required, int have, string? message, UIUtils.IconType requiredIcon, string? requiredText)
    {
        (ResourceType, RequiredAmount, HaveAmount, LackAmount) = (type, required, have, required - have);
        TemplatePathList.Add(GUITemplatePaths.REQUEST_GEMS_DIALOG);
        var name = NameUtils.GetDisplayName(type);
        WindowTitle = name + "が不足しています";
        if (!IsForSale)
        {
            Properties.Add(Text("MainLabel", "エラー: 予期しないRequestResourceType " + type));
            return;
        }
        var (lack, gems) = (UIUtils.ToAmount(LackAmount), UIUtils.ToAmount(ConversionUtils.ResourceToGems(type, LackAmount)));
        var (fontIcon, gemFontIcon) = (UIUtils.ResourceTypeToFontType(type), UIUtils.ResourceTypeToFontType(ResourceType.Gems));
        var icon = UIUtils.ResourceTypeToSpriteName(type);
        var format = message?.Length == 0 ? QuestionFormat : message ?? "";
        Properties.AddRange([
            Text("CostMessage", string.Format(format, name, lack, NameUtils.GetDisplayName(ResourceType.Gems), gems)),
            Text("SourceLabel", string.Format(OtherSourcesFormat, NameUtils.GetDisplayName(ResourceKind.Find(type)!.Producer!.Value))),
            Text("RequiredValueLabel", UIUtils.ToAmount(RequiredAmount)),
            Text("HaveValueLabel", UIUtils.ToAmount(HaveAmount)),
            Text("RequiredTextLabel", requiredText ?? "必要" + name),
            Text("HaveTextLabel", "所持" + name),
            Text("RequiredGemsLabel", $"{gemFontIcon}{gems}で{fontIcon}{lack}を購入する"),
            Text("BuyResourceLabel", fontIcon + lack),
            Picture("RequiredIconSprite", requiredIcon == UIUtils.IconType.None ? icon : UIUtils.IconTypeToSpriteName(requiredIcon)),
            Picture("HaveIconSprite", icon),
        ]);
    }
}
