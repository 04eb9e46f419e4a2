/*
 * Links the upgrade window to the steps that start an upgrade. The constructor gives the view its
 * element and the button a click handler, which calls a static method. That method reads the
 * current selection, asks for confirmation where needed, and then either starts the upgrade or
 * opens a dialog or message about what is missing. The boost and shortage dialogs call the same
 * method again, so its checks run anew on the selection of that moment.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks whether to upgrade the selected element, then starts the upgrade.</summary>
public class UpgradeBuildingUIAction : GUISharedViewAction<UpgradeBuildingUIView>
{
    public UpgradeBuildingUIAction(MapElementComponent component)
    {
        View.Initialize(component.MapElement!);
        // Sets the button's state once, when the window is made; UpgradeBuildingUIView sets it
        // again under the same name after a castle change.
        Properties.Add(new GUIControllerInfo
        {
            Name = "UpgradeButton",
            Enabled = component.MapElement!.CanUpgrade(),
            ClickEvent = button => UpgradeSelectedBuildings(button.SceneObject, View.Close, false),
        });
    }

    /// <param name="closeViewAction">Closes the caller's view, for example when the upgrade starts.</param>
    /// <param name="confirmedBoost">Whether the player has confirmed that the upgrade ends a boost.</param>
    public static void UpgradeSelectedBuildings(SceneObject? sender, Action closeViewAction, bool confirmedBoost)
    {
        if (GameEnvironment.GetFieldComponent() is not { SelectedMapElements: { Count: > 0 } selectedViews })
        {
            ShowNotification(UIStrings.Get("NO_UPGRADE_TARGET"), sender);
            return;
        }
        // Copies the selection, so that the steps below work on the same elements even if the
        // selection changes.
        MapElementComponent[] selected = [.. selectedViews];
        // Examines only the first selected element. The confirmed call passes true and so gets
        // past this question.
        if (!confirmedBoost && selected[0].MapElement is ResourceProduceBuilding { IsBoosted: true })
        {
            new MessageBoxUIAction("確認", UIStrings.Get("STOP_BOOST_CONFIRMATION"),
                () => UpgradeSelectedBuildings(sender, closeViewAction, true), MessageBoxType.OkCancel).Perform(sender);
            return;
        }
        var (missing, amount) = MapElementComponent.ConfirmUpgrade(selected);
        switch (missing)
        {
            case ResourceType.None:
                closeViewAction();
                DebugLog.Log("アップグレード開始しました。" + selected[0]);
                Array.ForEach(selected, static view => view.EndMovement(false));
                if (selected[0].MapElement is Wall)
                    NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
                break;
            case ResourceType.Builders:
            // The guard belongs to this label alone: Builders goes straight to the builder dialog,
            // but a lack of gold does so only if builders are missing too. Otherwise the next case
            // handles the gold.
            case ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk when NeedMoreBuildersUIAction.AreBuildersMissing(selected[0].MapElement!):
                new NeedMoreBuildersUIAction(selected[0], closeViewAction).Perform(sender);
                break;
            case ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk:
                // The price covers all selected elements together, not just the first.
                var (type, price) = UpgradePrices.GetTotalPrice(selected.Select(static view => view.MapElement!));
                var shortage = new NeedMoreResourceUIAction(type, price, Tovari.Player.Instance!.Resources.GetResourceAmountByType(type));
                shortage.CallNextActionEvent += () => UpgradeSelectedBuildings(sender, closeViewAction, false);
                shortage.Perform(sender);
                break;
            case ResourceType.CastleLevel:
                ShowNotification(UIUtils.GetNeedCastleUpgradeMessage(amount), sender);
                break;
            case ResourceType.Story:
                ShowNotification(UIUtils.GetLockedUpgradeByStoryMessage(amount), sender);
                break;
            default:
                closeViewAction();
                DebugLog.LogError(missing + " の処理は定義されていません。");
                break;
        }
    }

    private static void ShowNotification(string text, SceneObject? sender) => new NotificationLabelUIAction(text, Color.White).Perform(sender);
}
