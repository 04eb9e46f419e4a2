using Tovari.Engine;

namespace Tovari;

/// <summary>The buttons of several selected walls, which are rotated and upgraded together.</summary>
public class MultiWallGroupButtonUIAction : GUISharedViewAction<MultiWallGroupButtonUIView>
{
    public MultiWallGroupButtonUIAction(MapElementComponent component)
    {
        View.SetGroupButtonUIView(component.MapElement!);
        OnClick("WallRotateButton", () => component.RotateSelection());
        OnClick("UpgradeAllButton", ConfirmUpgrade);
    }

    private void ConfirmUpgrade(SceneObject button) => new MessageBoxUIAction(
        UIStrings.Get("UPGRADE_ALL_WALLS"),
        View.ConfirmUpgradeDialogText,
        () => UpgradeBuildingUIAction.UpgradeSelectedBuildings(button, View.Close, false),
        MessageBoxType.OkCancel).Perform(button);
}

/// <summary>Shows the total price of upgrading the selected walls, and updates it when the selection changes.</summary>
public class MultiWallGroupButtonUIView : ElementGroupButtonUIView
{
    private VKUIButtonComponent? upgradeAllComp;
    private FieldComponent? fieldComp;

    public string ConfirmUpgradeDialogText { get; private set; } = "";

    protected override SceneObject LeftmostButton => FindButton(GUITemplatePaths.GROUP_BUTTONS_UPGRADE_ALL) ?? base.LeftmostButton;

    public void SetGroupButtonUIView(MapElement element)
    {
        enableTweenPosition = false;
        SetElement(element);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_UPGRADE_ALL);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_WALL_ROTATE);
    }

    /// <summary>
    /// Shows the upgrade button only if the player's storages are large enough for the price. Whether he can pay it is checked after the click.
    /// </summary>
    public void RefreshMultiUpgradeButton()
    {
        var (type, amount) = UpgradePrices.GetTotalPrice(fieldComp!.SelectedMapElements.Select(static view => view.MapElement!));
        var isOffered = type != ResourceType.None && Player.Resources.GetResourceByType(type)!.MaxAmount >= amount;
        UpdateProperty(Visible("UpgradeAllButton", isOffered), ignoreEnableProperty: true);
        if (isOffered)
        {
            SetPrice("UpgradeCostLabel", type, amount);
            ConfirmUpgradeDialogText = UIStrings.Get("UPGRADE_WALLS_CONFIRMATION", $"{NameUtils.GetDisplayName(type)} {UIUtils.ToAmount(amount)}");
        }
        Reposition();
    }

    /// <summary>Disables only the upgrade: walls at an invalid position can still be rotated.</summary>
    public override void HideExceptLabel() => SetUpgradeEnabled(false);

    public override void ShowExceptLabel() => SetUpgradeEnabled(true);

    protected override void OnCreated()
    {
        base.OnCreated();
        upgradeAllComp = LeftmostButton.GetComponentInChildren<VKUIButtonComponent>();
        fieldComp = GameEnvironment.GetFieldComponent()!;
        fieldComp.OnChangedSelectedMapElementsObservers += RefreshMultiUpgradeButton;
        RefreshMultiUpgradeButton();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (fieldComp.Exists())
            fieldComp.OnChangedSelectedMapElementsObservers -= RefreshMultiUpgradeButton;
    }

    private void SetUpgradeEnabled(bool isEnabled)
    {
        if (upgradeAllComp.Exists())
            upgradeAllComp.IsEnabled = isEnabled;
    }
}
