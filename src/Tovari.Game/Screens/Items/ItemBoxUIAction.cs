/*
 * Shows the player's items of given categories and reacts to taps. GetItemBoxUIAction builds a
 * basic state and the action, whose constructor passes the categories to the view. Performing it
 * creates the view, which collects, filters and sorts the items and hands them to an
 * ItemBoxSubview, so the categories must be set before that. A tap looks up the item by its index
 * in the subview, then opens details, toggles a selection or calls the select callback.
 */
using Tovari.Engine;
using Velmora;
using static Velmora.ItemBox;

namespace Tovari;

/// <summary>
/// Opens a window with the items of some categories. A tap on an item opens its details, unless the state has a callback for selections.
/// </summary>
public class ItemBoxUIAction : InventoryUIAction<ItemBoxUIView, Item>
{
    /// <summary>
    /// Runs after the base constructor, which has already called SetState. SetState doesn't cover
    /// these two properties, so they are set here.
    /// </summary>
    public ItemBoxUIAction(InventoryState<Item> stat, CategoryType[] categories) : base(stat)
        => (View.DisplayTypes, View.EmptyLabelText) = (categories, stat.EmptyLabelText ?? "");

    [UIAction(UIActionType.ItemsBoxUIAction, AllowedInNewsPages = true)]
    public static GUIController MakeItemsBox() => GetItemBoxUIAction(null,
        [CategoryType.ConstructionTimeTicket, CategoryType.BoostBattleTicket, CategoryType.ResourceRecoveryItem, CategoryType.StrategyPlanningItem]);

    [UIAction(UIActionType.CardAbilityMaterialBoxUIAction, AllowedInNewsPages = true)]
    public static GUIController MakeCardAbilityMaterialBox() => GetItemBoxUIAction(null, [CategoryType.CardAbilityMaterial]);

    public static ItemBoxUIAction GetItemBoxUIAction(SceneObject? sender, CategoryType[] types) => new(GetBasicState(types), types);

    public static void CreatePerform(SceneObject? sender, CategoryType[] types) => GetItemBoxUIAction(sender, types).Perform(sender);

    /// <summary>Returns a state whose texts depend on the first category.</summary>
    public static InventoryState<Item> GetBasicState(CategoryType[] types)
    {
        // Only the first category counts: EvolutionMaterial followed by BoostBattleTicket gets the
        // evolution texts. The empty array is handled first, because types[0] would throw.
        var (title, empty) = types.Length == 0 ? ("ITEMBOX_TITLE", "ITEMBOX_EMPTY") : types[0] switch
        {
            CategoryType.CardAbilityMaterial => ("CARD_ABILITY_MATERIAL_BOX_TITLE", "CARD_ABILITY_MATERIAL_BOX_EMPTY"),
            CategoryType.EvolutionMaterial => ("EVOLUTION_MATERIAL_BOX", "EVOLUTION_MATERIAL_BOX_EMPTY"),
            _ => ("ITEMBOX_TITLE", "ITEMBOX_EMPTY"),
        };
        return new InventoryState<Item> { Title = UIStrings.Get(title), EmptyLabelText = UIStrings.Get(empty), TouchSE = SEClips.Touch };
    }

    protected override void OnClickCardBoxElement(VKUIElementComponent component)
    {
        if (selectCallback == null)
        {
            // Without a select callback, a tap does the same as a hold.
            OnHoldCardBoxElement(component);
            return;
        }
        var item = View.Subview!.GetCardBoxElementBy(component.Index);
        // A null item is the empty entry. It has no disable level to check and goes on to the
        // select callback, even with multi-selection.
        if (item != null && View.GetDisplayLevel(item) == CardBoxDisableLevel.Disabled)
            return;
        if (item != null && View.IsMultiSelect)
        {
            // With multi-selection, a tap on an item only changes the selection: the select
            // callback isn't called and the window stays open.
            View.Subview.ToggleSelection(item);
            View.RefreshAll();
        }
        else if (selectCallback(item))
        {
            // The callback decides: true closes the window, false leaves it open for another
            // choice.
            View.Back();
        }
    }

    protected override void OnHoldCardBoxElement(VKUIElementComponent component)
    {
        // No details during the tutorial, nor for the empty entry, for which the lookup gives
        // null.
        if (Player.TutorialData.IsNotOver || View.Subview!.GetCardBoxElementBy(component.Index) is not { } item)
            return;
        GUIController info = item switch
        {
            EvolutionMaterial material => new EvolutionMaterialInfoUIAction(material),
            BoostBattleTicket ticket => new BoostBattleTicketInfoUIAction(ticket),
            // Opens the box again after the item was used, to show the reduced amount.
            ResourceRecoveryItem recovery => new ResourceRecoveryItemInfoUIAction(recovery, () => CreatePerform(null, View.DisplayTypes)),
            _ => new ItemInfoUIAction(item),
        };
        info.Perform(View.RootObject);
    }
}

/// <summary>
/// Collects the items to list and holds the settings that the subview receives. SetState fills most
/// of these settings and CreateSubview reads them, so SetState has to run first.
/// </summary>
public class ItemBoxUIView : InventoryBoxUIView<Item>
{
    public ItemBoxUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.ITEM_BOX_SELECT_MENU);
        // Caps only the displayed number: 120000 items appear as 99999, while item.Number stays as
        // it is.
        DefaultLabelFunc = static item => UIUtils.ToCount(Math.Min(item.Number, ItemBoxSubview.DISPLAY_COUNT_MAX));
    }

    public CategoryType[] DisplayTypes { get; set; } = [];

    public string EmptyLabelText { get; set; } = "";

    public override void SetState(InventoryState<Item> stat, bool isMultiSelect)
    {
        base.SetState(stat, isMultiSelect);
        // A missing title becomes an empty text and a missing close callback becomes DoNothing, so
        // neither property is set to null here.
        WindowTitle = stat.Title ?? "";
        (AllowEmpty, IsMultiSelect, MaxSelectionAmount) = (stat.IsAllowEmpty, isMultiSelect, stat.MaxSelectionAmount);
        (IsCheckProtected, CloseCallback, TouchSE) = (stat.IsCheckProtected, stat.CloseCallback ?? DoNothing, stat.TouchSE);
    }

    /// <summary>
    /// Does nothing, so calls to it leave the window's labels unchanged.
    /// </summary>
    public override void UpdateElementNumLabel()
    {
    }

    protected override void CreateSubview()
    {
        // Sorting by TypeId can mix the categories. OrderBy is stable, so items with equal ids
        // keep the order of DisplayTypes. A category that is passed twice would have its items
        // listed twice.
        var items = DisplayTypes.SelectMany(Player.ItemBox.GetItemList).Where(IsListed).OrderBy(static item => item.TypeId).ToList();
        // The text for an empty box depends on the items alone, so it is also shown when
        // AllowEmpty adds the empty entry.
        UpdateProperties(
        [
            Visible("Empty", items.Count == 0),
            Text("EmptyLabel", EmptyLabelText),
        ]);
        Subview = new ItemBoxSubview(new()
        {
            GUIWindowedView = this,
            ParentInterface = this,
            Elements = items,
            CreatedCallback = OnCreatedSubview,
            PrefabPath = GUITemplatePaths.CARD_BOX_SCROLL,
            AllowEmpty = AllowEmpty,
            IsMultiSelect = IsMultiSelect,
            MaxSelectionAmount = MaxSelectionAmount,
            DefaultLabelFuncList = DefaultLabelFuncList,
        });
        Subview.Create();
        // Hides the empty frames, because they would cover the text that says that there are no items.
        if (items.Count == 0 && !AllowEmpty)
            Subview.ContentObject!.FindInChildren("Places")!.SetActive(false);
    }

    /// <summary>Returns whether the box lists an item. Some items are listed elsewhere, others only during their event.</summary>
    private static bool IsListed(Item item) => item.Any && item is not StrategyPlanningItem && (item is not ResourceRecoveryItem recovery || recovery.IsVisible);
}
