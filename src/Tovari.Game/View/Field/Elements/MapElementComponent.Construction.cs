using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Starts, completes and cancels the construction and the upgrades of the element. All of these steps except the start of a construction replace the
/// element with a new one or remove it.
/// </summary>
public partial class MapElementComponent
{
    /// <summary>Raised when the construction of an element or the removal of an obstacle has begun.</summary>
    internal static event Action? ElementBought;

    internal static event Action? FirstCastleUpgradeStarted;

    /// <summary>
    /// Raised when a construction, an upgrade or the removal of an obstacle is complete. Not raised for upgrades of walls, which take no time.
    /// </summary>
    internal static event Action<MapElement>? BuildingCompleted;

    /// <summary>
    /// Starts the upgrades of the elements that can be upgraded. If resources are missing, starts none of them and returns the first missing type,
    /// with the amount that is missing for all of them together.
    /// </summary>
    public static (ResourceType Type, int Amount) ConfirmUpgrade(MapElementComponent[] sources)
    {
        var upgradable = Array.FindAll(sources, static view => view.MapElement!.CanUpgrade());
        var missing = UpgradePrices.GetMissingResource(Player.Instance!, upgradable.Select(static view => view.MapElement!));
        if (missing.Type != ResourceType.None || upgradable.Length == 0)
            return missing;

        Array.ForEach(upgradable, static view => view.StartUpgradeAction());
        var command = new StartMultiUpgradeCommand
        {
            BuildingIds = Array.ConvertAll(upgradable, static view => view.MapElement!.GetId()),
            Positions = Array.ConvertAll(upgradable, static view => view.MapElement!.MapPosition),
            AlertIds = Array.ConvertAll(upgradable, static view => LocalNotificationUtilities.TryRegister(view.MapElement!)),
        };
        command.Verify();
        upgradable[0].Session.ExecutePlayerCommand(command);
        for (var i = 0; i < upgradable.Length; i++)
            upgradable[i].ReplaceByUpgradedElement(command.OutMapElements[i]);
        // Selects all new views together: the loop above may have deselected some, because a new view only joins a selection that is next to it.
        Array.ForEach(upgradable, static view => view.RegisterMapElementComponent(view.FieldComponent!.GetMapElementComponent(view.MapElement!)!, true));
        SoundManager.PlayCommonSE(SEClips.StartBuilding);
        return missing;
    }

    /// <summary>Called when the construction of the element or the removal of an obstacle begins. Sends the build command.</summary>
    public void SendBuildCommand()
    {
        if (MapElement is not { } element)
        {
            DebugLog.LogError("MapElement is Null ... BuildCommand Failed");
            return;
        }
        element.OnPurchaseObservers -= SendBuildCommand;
        if (Session.IsReplayMode)
        {
            DebugLog.Log("In replay mode, not sending command...");
            return;
        }
        if (element.MapType == MapType.HQ)
            return;
        var command = new BuildCommand
        {
            Position = TemporaryOrRealPos,
            SubId = element.GetSubId(),
            Level = element.Level,
            MapType = element.MapType,
            AlertId = LocalNotificationUtilities.TryRegister(element),
        };
        Session.ExecutePlayerCommand(command);
        // The purchase was slightly earlier, but for the server the construction begins at the time of the command.
        element.SetBuildStartTime(command.CommandTime);
        // Buildings without a construction time are complete in this frame, not only after the next logic step.
        TimeService.CommandTime = command.CommandTime;
        ElementBought?.Invoke();
    }

    /// <summary>Called when the construction of the element or the removal of an obstacle begins. Updates the pictures.</summary>
    public void PurchaseAction() => SpriteComponent?.UpdateBuildingStateSprites(BuildingState.UnderConstruction);

    /// <param name="completeTime">Total duration, not the time of the completion.</param>
    public void UpdateTimeGauge(TimeSpan completeTime, TimeSpan remainingTime, TimeGaugeType gaugeType)
    {
        if (buildTimeGaugeUIAction == null)
        {
            buildTimeGaugeUIAction = new FieldTimeGaugeUIAction(Transform, completeTime, gaugeType);
            buildTimeGaugeUIAction.Perform(SceneObject);
        }
        if (buildTimeGaugeUIAction.View.IsCreated)
            buildTimeGaugeUIAction.View.UpdateTime(remainingTime);
    }

    protected virtual void StartUpgradeAction() => SpriteComponent?.UpdateBuildingStateSprites(BuildingState.Upgrading);

    /// <summary>Called after an upgrade has started. <see cref="StartUpgradeAction"/> is called before.</summary>
    protected virtual void StartedUpgradeAction()
    {
        if (MapElement is Castle { Level: 0 })
            FirstCastleUpgradeStarted?.Invoke();
    }

    protected virtual void ShowFinishUpgradeLabel(SceneObject recreatedObj)
        => new CollectResourceLabelUIAction(recreatedObj.Transform, CollectResourceLabelUIAction.MapElementLabelType.BUILD_COMPLETE, "完成").Perform(recreatedObj);

    /// <summary>
    /// Called when the time for a construction, an upgrade or the removal of an obstacle is over. Completes it in the model and shows the result.
    /// </summary>
    protected virtual void FinishUpgradeAction()
    {
        if (MapElement is not { } former || !FieldComponent.Exists())
            return;
        FieldComponent.OnLoadedObservers -= FinishUpgradeAction;
        former.FinishUpgradeObservers -= FinishUpgradeAction;
        former.OnPurchaseObservers -= PurchaseAction;
        var (field, session, wasSelected) = (FieldComponent, Session, selectedState != SelectedElementState.None);
        var command = new CompleteUpgradeCommand { Building = former };
        session.ExecutePlayerCommandIfAllowed(command);
        if (command.OutMapElement is not { } finished)
        {
            DebugLog.Log("Failed to finish upgrading " + former);
            return;
        }
        session.ReplaceInBuildModeUnitQueue(former, finished);
        MapElement = finished;
        var finishedObject = SceneObject;
        var isObstacle = finished.MapType == MapType.Obstacle;
        if (!isObstacle)
        {
            finishedObject = field.CreateMapElement(finished, wasSelected) ?? SceneObject;
            field.UpdatePlaceTiles(finished);
        }
        finishedObject.GetComponent<BaseBuildingSpriteComponent>()?.UpdateBuildingStateSprites(BuildingState.Normal);
        ShowFinishUpgradeLabel(finishedObject);
        forceUpdateGroupButton = true;
        if (!isObstacle)
            SoundManager.PlayCommonSE(SEClips.EndBuilding);
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateFinishBuildingEffect(finishedObject.GetComponent<MapElementComponent>()!);
        DebugLog.Log("完成... " + finished);
        LocalNotificationUtilities.Unregister(former);
        CloseTimeGauge();
        OnCompletedBuildOrUpgrade();
        BuildingCompleted?.Invoke(finished);
    }

    protected virtual void CheckBuildingCompletion()
    {
        MapElement!.CheckCompletion();
        var state = MapElement.GetBuildingState();
        if (state == buildingState)
            return;
        buildingState = state;
        if (IsMainSelected())
            RefreshGroupButtons();
    }

    /// <summary>Shows the gauge of a construction, upgrade or removal, or the buttons of a building that is being placed.</summary>
    protected virtual void UpdateBuildingUI()
    {
        switch (buildingState)
        {
            case BuildingState.NotYetPurchased when purchaseBuildingHoverButton == null:
                BuildModeSelectInternal(true);
                break;
            case BuildingState.UnderConstruction or BuildingState.Upgrading:
                ClosePurchaseBuildingHoverButton();
                UpdateTimeGauge(MapElement!.GetCompleteSpan(), MapElement.GetRemainingBuildTime(), TimeGaugeType.TIME_AND_GAUGE);
                break;
            case BuildingState.Normal or BuildingState.Obstacle:
                ClosePurchaseBuildingHoverButton();
                UpdateComponent();
                break;
        }
    }

    /// <summary>Called when an upgrade has replaced the element with <paramref name="upgraded"/>. Selects the new element's view.</summary>
    private void ReplaceByUpgradedElement(MapElement upgraded)
    {
        var (field, wasSelected) = (FieldComponent!, IsSelected());
        Session.ReplaceInBuildModeUnitQueue(MapElement!, upgraded);
        MapElement = upgraded;
        field.CreateMapElement(upgraded, true);
        if (wasSelected)
        {
            DeregisterMapElementComponent(false);
            CloseGroupButtons();
        }
        StartedUpgradeAction();
    }

    /// <summary>Executes a requested cancellation, which removes the element or, during an upgrade, replaces it.</summary>
    private void RecreateMapElementComponent()
    {
        var (field, session, former) = (FieldComponent!, Session, MapElement!);
        if (former.IsRecreationCancel)
        {
            var command = new CancelConstructionCommand { Building = former };
            if (former.IsNotPurchased() && session.IsBuildMode)
                command.Execute(Player.Instance!);
            else
                session.ExecutePlayerCommandIfAllowed(command);
            LocalNotificationUtilities.Unregister(former);
            session.ReplaceInBuildModeUnitQueue(former, command.OutMapElement);
            MapElement = command.OutMapElement;
        }
        else
            ConfirmUpgrade([this]);
        if (MapElement == null || field.CreateMapElement(MapElement, true) == null || !IsSelected())
            return;
        DeregisterMapElementComponent(false);
        field.SelectedMapElements[0].CloseGroupButtons();
    }
}
