using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the server's packs of gems. They can't be bought: a tap only shows a message.</summary>
public class GemShopUIAction : GUISharedViewAction<GemShopUIView>
{
    private Action? closeAllPopupEvent;

    /// <param name="closeAllPopupEvent">Called once, when the shop has closed.</param>
    public GemShopUIAction(Action? closeAllPopupEvent)
        => this.closeAllPopupEvent = closeAllPopupEvent;

    public PurchaseItemLineup? Lineup { get; private set; }

    /// <summary>The gem packs that were on sale when the shop opened, sorted by descending priority.</summary>
    public List<PurchaseItemBaseSetting> Displays { get; private set; } = [];

    [UIAction(UIActionType.GemShopUIAction, AllowedInNewsPages = true)]
    public static GUIController Create() => GetWrapperAction(null);

    /// <summary>
    /// Returns the action that opens the shop. It first asks for the player's birth date if that is unknown and, if he is young, for his parents'
    /// consent. Without a server, it shows a message instead.
    /// </summary>
    public static GUIController GetWrapperAction(Action? closeAllPopupEvent)
    {
        var onClosed = closeAllPopupEvent ?? DoNothing;
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (!session.UseNetwork())
            return new OnlineOnlyUIAction(onClosed);
        if (session.BirthDate is not { } birthDate)
            return new InputBirthDateUIAction(() => GetWrapperAction(onClosed).Perform());
        return AgeUtils.IsYoungman(birthDate, TimeService.UtcNow)
            ? new MessageBoxUIAction(
                UIStrings.Get("PURCHASE_APPROVAL_TITLE"), UIStrings.Get("GEM_PURCHASE_APPROVAL"),
                () => new GemShopUIAction(onClosed).Perform(), onClosed, MessageBoxType.YesNo)
            : new GemShopUIAction(onClosed);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.DestroyedObservers += () =>
        {
            var callback = closeAllPopupEvent;
            closeAllPopupEvent = null;
            callback?.Invoke();
        };
        PurchaseItemCache.Instance.GetLineup(Initialize);
    }

    private static void DoNothing()
    {
    }

    private void Initialize(PurchaseItemLineup lineup)
    {
        if (!View.RootObject.Exists())
            return;
        var now = TimeService.UtcNow;
        Lineup = lineup;
        Displays = [.. lineup.BaseSettings.Values.Where(pack => pack.Type == PurchaseItemType.Gems && pack.IsEnableTimestamp(now))
            .OrderByDescending(static pack => pack.Priority).ThenByDescending(static pack => pack.Id)];
        View.Initialize(this);
        UpdateProperties([new GUIControllerInfo
        {
            Name = GemShopItemSelectorSubview.ElementName,
            ClickEvent = _ => MessageBoxUIAction.CreatePopup(View.WindowTitle, UIStrings.Get("PUCHASING_GEMS")),
        }]);
    }

    /// <summary>Shows a message in place of the shop, which needs a server.</summary>
    private sealed class OnlineOnlyUIAction(Action onClosed) : GUIController
    {
        protected override void OnPerform(SceneObject? sender)
        {
            OnlineFeatures.WarnIfOffline();
            onClosed();
        }
    }
}

public class GemShopUIView : GUIStackableView
{
    public GemShopUIView()
    {
        WindowTitle = UIStrings.Get("GEM");
        TemplatePathList.Add(GUITemplatePaths.RESOURCE_SHOP_MENU);
        Properties.Add(Text("InformationLabel", UIStrings.Get("PUCHASING_GEMS")));
        Properties.Add(Visible("EmptyLabel", false));
    }

    public GemShopItemSelectorSubview? Subview { get; private set; }

    protected override BGMClips? Music => BGMClips.Shop;

    public void Initialize(GemShopUIAction action)
    {
        Subview = new GemShopItemSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, action.Displays);
        Subview.Create();
        UpdateProperty(Visible("EmptyLabel", Subview.IsEmpty));
    }
}

/// <summary>Lists the packs, except those that would raise the player's gems above the maximum.</summary>
public class GemShopItemSelectorSubview(GUIViewNGUI view, SceneObject? parent, List<PurchaseItemBaseSetting> packs) : GUIScrollSubviewPerPage(view, parent)
{
    public const string ElementName = "ShopItem";

    public bool IsEmpty { get; private set; } = true;

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.GEM_SHOP_ITEM);
        var gems = Player.Resources.Gems!;
        for (var i = 0; i < packs.Count; i++)
        {
            if (gems.MaxAmount < (long)gems.Amount + packs[i].Amount)
                continue;
            var itemObject = View.AddChild(ContentObject!, template);
            itemObject.Name = ElementName;
            var element = itemObject.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            SetElement(element, packs[i]);
            AddChild(element);
            IsEmpty = false;
        }
    }

    private static void SetElement(VKUIDragPanelContentComponent element, PurchaseItemBaseSetting pack)
    {
        element.labels[0].Text = UIUtils.DisplayNameForUI(pack);
        element.labels[1].Text = UIUtils.ResourceTypeToFontType(ResourceType.Gems) + pack.Amount;
        element.labels[2].Text = $"￥{UIUtils.ToAmount(pack.Price)}";
        var path = $"UI/Textures/ShopThumbnails/{pack.TextureName}.png";
        element.texture!.Texture = Resources2.Load<Texture>(path, allowNull: true);
        if (element.texture.Texture == null)
        {
            LogService.LogWarning($"!! NotFound Texture [{path}] !!");
            element.SceneObject.SetActive(false);
        }
        if (!pack.HasRemainingPurchaseCount)
        {
            var itemObject = element.SceneObject;
            ResourceShopItemSelectorSubview.SetDisable(
                element, [.. itemObject.GetComponentsInChildren<SpriteWidget>()], [.. itemObject.GetComponentsInChildren<VKUIButtonComponent>()], "");
        }
    }
}

public static class AgeUtils
{
    /// <summary>Players below this age must confirm that their parents agree to a purchase.</summary>
    private const int AdultAge = 21;

    /// <summary>Returns the age by year and month only: it increases in the month after the birthday.</summary>
    public static int GetAge(DateTime birthDate, DateTime today) => today.Year - birthDate.Year - (today.Month <= birthDate.Month ? 1 : 0);

    public static bool IsYoungman(DateTime birthDate, DateTime today) => IsYoungman(GetAge(birthDate, today));

    public static bool IsYoungman(int age) => age < AdultAge;
}
