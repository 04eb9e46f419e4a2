using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Lists the gems and items with which the player can refill an event's resource.</summary>
public class ScoreEventSelectUseItemPopupAction : GUISharedViewAction<ScoreEventSelectUseItemPopupView>
{
    public ScoreEventSelectUseItemPopupAction(IEventPlayer eventPlayer, Action? onRecovery, Action? nextAction)
    {
        (View.EventPlayer, View.OnRecoveryAction, View.NextAction) = (eventPlayer, onRecovery, nextAction);
        OnClick("CloseButton", View.Close);
    }

    /// <param name="onRecovery">Called after every refill.</param>
    /// <param name="nextAction">The action that the player couldn't pay for, or null. Called after the first refill.</param>
    public static void CreateAndPerform(IEventPlayer eventPlayer, Action? onRecovery, Action? nextAction) =>
        new ScoreEventSelectUseItemPopupAction(eventPlayer, onRecovery, nextAction).Perform();
}

public class ScoreEventSelectUseItemPopupView : GUIPopupView
{
    private readonly List<ScoreEventSelectUseItemInfoComponent> listItems = [];

    public ScoreEventSelectUseItemPopupView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_SELECT_USE_ITEM_POPUP);
    }

    public IEventPlayer EventPlayer { get; set; } = null!;

    public Action? OnRecoveryAction { get; set; }

    public Action? NextAction { get; set; }

    private TimedResource Resource => EventPlayer.ChallengeResource;

    private string ResourceName => NameUtils.GetDisplayName(Resource.Type);

    protected override SceneObject[] CreateInternal()
    {
        WindowTitle = ResourceName + (NextAction != null ? "が不足しています" : "を回復");
        return base.CreateInternal();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var items = Player.ItemBox.GetItemList(ItemBox.CategoryType.ResourceRecoveryItem).Cast<ResourceRecoveryItem>()
            .Where(item => item.Type.ResourceType == Resource.Type && item.Type.IntParam1 == EventPlayer.EventId)
            .OrderByDescending(static item => item.Type.Priority).ToList();
        var payment = NameUtils.GetDisplayName(ResourceType.Gems) + (items.Count > 0 ? "またはアイテム" : "");
        UpdateProperty(Text("Constant", $"{payment}を使用して{ResourceName}を回復します"));
        GenerateElements(items);
        EventEndComponent.CloseOnEnd(this, EventPlayer);
    }

    private void GenerateElements(List<ResourceRecoveryItem> items)
    {
        var grid = RootObject!.GetComponentInNamedChild<Grid>("Items_Grid", includeInactive: true)!;
        UIUtils.Clear(grid);
        listItems.Clear();
        var (cost, gems) = (EventPlayer.ChallengeResourceInfo.RecoveryGemCost, Player.Resources.Gems!.Amount);
        // The row for gems is enabled even if the player has too few of them, because a later dialog explains how to get more.
        var gemRow = AddRow(grid, new RewardResource(ResourceType.Gems, gems));
        gemRow.Initialize(
            NameUtils.GetDisplayName(ResourceType.Gems), $"{cost}個消費して{ResourceName}を最大まで回復します。", gems, cost, Resource.MaxAmount, Resource.MaxAmount,
            () => ScoreEventRecoverCostPopupAction.CreateAndPerform(EventPlayer, () => OnUsedItem(gemRow), OnCompletedPopup), ignoreHavingCount: true);
        foreach (var item in items)
        {
            var row = AddRow(grid, item);
            row.Initialize(
                item.DisplayName, $"1個消費して{ResourceName}を{item.Type.Value}回復します。", item.Number, 1, item.Type.Value, Resource.MaxAmount,
                () => UseResourceRecoveryPopupUIAction.CreateAndPerform(item, () => OnUsedItem(row), OnCompletedPopup), ignoreHavingCount: false);
        }
        SetButtonsEnable();
        grid.Reposition();
    }

    private ScoreEventSelectUseItemInfoComponent AddRow(Grid grid, ICardBoxElement elem)
    {
        var row = UIUtils.AddCardBoxElement(grid, elem, GUITemplatePaths.SCORE_EVENT_SCROLL_ITEM_SELECT_USE_ITEM, "")
            .GetComponentInChildren<ScoreEventSelectUseItemInfoComponent>(includeInactive: true)!;
        listItems.Add(row);
        return row;
    }

    private void SetButtonsEnable() => listItems.ForEach(row => row.SetEnabled(Resource.Amount));

    private void OnUsedItem(ScoreEventSelectUseItemInfoComponent row)
    {
        row.SubtructUsedCount();
        SetButtonsEnable();
        OnRecoveryAction?.Invoke();
    }

    /// <summary>Called after a refill.</summary>
    private void OnCompletedPopup()
    {
        if (NextAction != null || Resource.IsMax())
            Close();
        NextAction?.Invoke();
    }
}

/// <summary>A row of the list: gems or an item, with the amount that the player owns.</summary>
public class ScoreEventSelectUseItemInfoComponent : Component
{
    private int havingCount;
    private int needCount;
    private int recoveryValue;
    private int maxValue;
    private bool ignoreHavingCount;

    [TemplateField] private Label nameLabel;
    [TemplateField] private Label descriptionLabel;
    [TemplateField] private Label countLabel;
    [TemplateField] private VKUIButtonComponent buttonComp;

    private bool HasEnoughOrIgnoresCount => ignoreHavingCount || havingCount >= needCount;

    /// <param name="needCount">The amount that one refill costs.</param>
    /// <param name="ignoreHavingCount">Whether the button is enabled even if the player can't pay for a refill.</param>
    public void Initialize(
        string name, string description, int count, int needCount, int recoveryValue, int maxValue, Action onClick, bool ignoreHavingCount)
    {
        (nameLabel.Text, descriptionLabel.Text) = (name, description);
        (havingCount, this.needCount, this.recoveryValue, this.maxValue) = (count, needCount, recoveryValue, maxValue);
        this.ignoreHavingCount = ignoreHavingCount;
        buttonComp.ClickEvent += _ => StartRefillOrShowError(onClick);
        UpdateCount();
    }

    /// <param name="current">Amount of the event's resource before the refill.</param>
    public void SetEnabled(int current) =>
        (buttonComp.IsEnabled, buttonComp.CallDisableButtonEvent) = (HasEnoughOrIgnoresCount && maxValue >= current + recoveryValue, HasEnoughOrIgnoresCount);

    public void SubtructUsedCount()
    {
        havingCount -= needCount;
        UpdateCount();
    }

    /// <summary>Opens the refill dialog. If the button is disabled because the refill would exceed the maximum, shows a message instead.</summary>
    private void StartRefillOrShowError(Action onClick)
    {
        if (buttonComp.IsEnabled)
            onClick();
        else
            new NotificationLabelUIAction(UIStrings.Get("REFILL_WOULD_OVERFLOW"), UIUtils.WARNING_COLOR).Perform();
    }

    private void UpdateCount() => countLabel.Text = UIUtils.ToAmount(havingCount) + "個 所持";
}
