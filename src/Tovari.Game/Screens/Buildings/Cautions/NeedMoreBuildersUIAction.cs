namespace Tovari;

/// <summary>
/// Shown when all builders are busy. The player can finish or shorten the cheapest work, or build another builder's hut if the castle allows one.
/// </summary>
public class NeedMoreBuildersUIAction : GUISharedViewAction<NeedMoreBuildersUIView>
{
    private readonly MapElement? cheapestInstantCompletionElement;
    private Action? closeAction;

    /// <param name="mapElementComponent">The building that the player wanted to build or upgrade, or the obstacle that he wanted to remove.</param>
    /// <param name="closeAction">
    /// Called once when the player clicks a button of the dialog, except the close button in its frame. For a new building, it is also called when
    /// the dialog is closed, because the player would otherwise continue placing it. It isn't called if the dialog closes because a builder
    /// has become free.
    /// </param>
    public NeedMoreBuildersUIAction(MapElementComponent mapElementComponent, Action closeAction)
    {
        this.closeAction = closeAction;
        var target = mapElementComponent.MapElement!;
        if (target.RequiresPurchase())
            View.CloseObservers += CallCloseAction;
        var field = target.Field;
        var capacity = Player.Resources.Builders.MaxAmount;
        View.WindowTitle = "大工が全員仕事中です！";
        cheapestInstantCompletionElement = field.GetCheapestInstantCompletion();
        if (capacity < 1 || cheapestInstantCompletionElement is not { } cheapest)
        {
            ShowBuilderCountError(target, capacity);
            return;
        }
        cheapest.FinishUpgradeObservers += OnFinished;

        var isFinishing = Player.ItemBox.GetConstructionTimeTicket().CanInstantCompete(cheapest, out var tickets) || tickets < 1;
        var key = $"NEED_MORE_BUILDERS_{(target.IsUpgrading() ? "UPGRADE" : "CONSTRUCT")}_{(isFinishing ? "COMPLETE" : "SHORTCUT")}";
        Properties.Add(Text("FinishUpgradeMainLabel", UIStrings.Get(key, NameUtils.GetElementDisplayName(cheapest))));
        OnClick("FinishUpgradeButton", () => ShowFinishDialog(cheapest));
        if (capacity == field.GetBuildingLimit((int)VKBuildingType.BuildersHut))
        {
            View.TemplatePathList.Add(GUITemplatePaths.NEED_MORE_BUILDERS_B);
            return;
        }
        View.WindowType = GUIPopupView.PopupWindowType.Large;
        View.TemplatePathList.Add(GUITemplatePaths.NEED_MORE_BUILDERS_A);
        var (type, price) = MapElement.GetBuildersHutPrice(field);
        Properties.Add(new GUIControllerInfo
        {
            Name = "AddBuildersButton",
            Text = UIUtils.GetResourceAmountStringForBitMap(type, price),
            ClickEvent = _ => StartPlacingHut(),
        });
    }

    /// <summary>
    /// Whether too few builders are free. Checked before the player can buy missing resources, because the work couldn't begin anyway.
    /// </summary>
    public static bool AreBuildersMissing(MapElement target) => !Player.Instance!.Resources.Builders.CanAfford(target.BuilderCost);

    /// <summary>
    /// Shows an error, because the number of builders can't be right: the player has none, or all are busy although no work is in progress.
    /// </summary>
    private void ShowBuilderCountError(MapElement target, int capacity)
    {
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
        View.SetOkButton();
        Properties.Add(Text("MessageDialogLabel", $"Builders が不正\nMax: {capacity}, Amount: {Player.Resources.Builders.Amount}"));
        OnClick("OkButton", () =>
        {
            CloseAndCallCloseAction();
            target.CancelBuild();
        });
    }

    private void ShowFinishDialog(MapElement elementToFinish)
    {
        CloseAndCallCloseAction();
        var load = Loader.StartLoad();
        var isCameraMoving = GameEnvironment.GetFieldComponent()?.SelectBuilding(elementToFinish, () =>
        {
            load.Dispose();
            // The work may have ended while the camera was moving to the building.
            if (!elementToFinish.IsEndUpgrade)
                new FinishUpgradeUIAction(elementToFinish).Perform();
        });
        if (isCameraMoving != true)
            load.Dispose();
    }

    private void StartPlacingHut()
    {
        CloseAndCallCloseAction();
        BuildingShop.StartPlacing(MapElementMasterGetter.Get((int)VKBuildingType.BuildersHut, Player.Field.MapElementMasterType));
    }

    private void CloseAndCallCloseAction()
    {
        View.Close();
        CallCloseAction();
    }

    private void CallCloseAction()
    {
        var callback = closeAction;
        closeAction = null;
        callback?.Invoke();
    }

    private void OnFinished()
    {
        cheapestInstantCompletionElement!.FinishUpgradeObservers -= OnFinished;
        // If the dialog is already closing, closeAction must still be called.
        if (View.IsDestroying)
            return;
        closeAction = null;
        Close();
    }
}

public class NeedMoreBuildersUIView : GUIPopupView;
