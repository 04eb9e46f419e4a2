/*
 * Offers the plans of a raid event as a list and reports the chosen one through a callback. The
 * action gives the view the event id and the callback, and the view builds one row per plan once
 * it is created. A click on a row asks for confirmation; only then does the row call
 * CloseAndCreateMap, which closes the popup and passes the plan on. Nothing here consumes the
 * item, as the count is only displayed and checked.
 */
using Tovari.Engine;
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Asks which plan the player wants to use for a new map.</summary>
public class RaidBossEventStrategyPlanningItemsPopupUIAction : GUISharedViewAction<RaidBossEventStrategyPlanningItemsPopupUIView>
{
    /// <summary>
    /// Both view properties are set before Perform, because OnCreated needs the event id to build
    /// the rows.
    /// </summary>
    public RaidBossEventStrategyPlanningItemsPopupUIAction(int eventId, Action<StrategyPlanningItemType> createEventMapCallback)
    {
        View.EventId = eventId;
        View.CreateEventMapCallback = createEventMapCallback;
        OnClick("InfoButton", static it => new GUIWebViewAction(URLType.RaidBossEvent_Strategy).Perform(it));
    }

    public static void CreateAndPerform(int eventId, Action<StrategyPlanningItemType> createEventMapCallback) =>
        new RaidBossEventStrategyPlanningItemsPopupUIAction(eventId, createEventMapCallback).Perform();
}

public class RaidBossEventStrategyPlanningItemsPopupUIView : GUIPopupView
{
    public RaidBossEventStrategyPlanningItemsPopupUIView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "作戦立案");
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_STRATEGY_PLANNING_ITEMS_POPUP);
    }

    public int EventId { get; set; }

    /// <summary>
    /// Does nothing by default, so it can be invoked without a null check.
    /// </summary>
    public Action<StrategyPlanningItemType> CreateEventMapCallback { get; set; } = static _ => { };

    protected override void OnCreated()
    {
        base.OnCreated();
        SetStrategyPlanningItems();
    }

    private void SetStrategyPlanningItems()
    {
        var grid = RootObject!.GetComponentInNamedChild<Grid>("StrategyPlanningItem_Grid", includeInactive: true)!;
        // Empties the grid first, so that the rows don't join elements already in it.
        UIUtils.Clear(grid);
        foreach (var plan in StrategyPlanningItemType.GetList(EventId))
        {
            // The count is read once per row and doesn't change while the popup is open.
            var count = Player.ItemBox.GetItemCount(ItemBox.CategoryType.StrategyPlanningItem, plan.Id);
            UIUtils.AddCardBoxElement(grid, new StrategyPlanningItem(plan.Id, count), GUITemplatePaths.RAIDBOSS_EVENT_STRATEGY_PLANNING_ITEM_SCROLL, "")
                .GetComponentInChildren<RaidBossEventStrategyPlanningItemInfoComponent>(includeInactive: true)!.Initialize(plan, count, CloseAndCreateMap);
        }
        // Runs after the loop, so that the layout takes in all the new rows.
        grid.Reposition();
    }

    private void CloseAndCreateMap(StrategyPlanningItemType plan)
    {
        // Closes first, so that the callback starts with this popup already dismissed.
        Close();
        CreateEventMapCallback(plan);
    }
}

/// <summary>A plan in the list, or the option to use none.</summary>
public class RaidBossEventStrategyPlanningItemInfoComponent : Component
{
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label countLabel;
    [TemplateField] private Label mapEventNameLabel;
    [TemplateField] private Label flavorLabel;
    [TemplateField] private Label difficultyLabel;
    [TemplateField] private VKUIButtonComponent detailButton;

    /// <summary>
    /// Call this once per row, because each call adds another click handler.
    /// </summary>
    public void Initialize(StrategyPlanningItemType itemType, int itemCount, Action<StrategyPlanningItemType> createEventMapCallback)
    {
        // Only plans of type Normal are paid for with an item. The others show no count or map
        // name and can be chosen freely.
        var needsItem = itemType.SettingType == StrategyPlanningSettingType.Normal;
        nameLabel.Text = itemType.Name ?? "";
        countLabel.Text = needsItem ? itemCount + "個所持" : "";
        // The map is looked up just for plans that need an item, so EventMapId isn't used for the
        // others.
        mapEventNameLabel.Text = needsItem ? "作戦:" + Master<RaidBossEventMapType>.Get(itemType.EventMapId).Name : "";
        // The plan's own text moves between two labels. With an item, this label completes the
        // sentence begun by the map name and the text goes to difficultyLabel; without one, the
        // text goes here.
        flavorLabel.Text = needsItem ? "を立案します。" : itemType.Flavor ?? "";
        difficultyLabel.Text = needsItem ? itemType.Flavor ?? "" : "";
        // A Normal plan with 0 items is disabled and with 1 enabled, while a plan without an item
        // is enabled even at 0.
        detailButton.IsEnabled = !needsItem || itemCount > 0;
        detailButton.ClickEvent += _ =>
            MessageBoxUIAction.CreatePopup("使用確認", UIUtils.GetIsUseMessage(itemType), () => createEventMapCallback(itemType), MessageBoxType.OkCancel);
    }
}
