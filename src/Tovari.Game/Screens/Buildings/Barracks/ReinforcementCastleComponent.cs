namespace Tovari;

/// <summary>The view of the reinforcement castle. Shows when the player can ask friends for units again, or that the castle is full.</summary>
public class ReinforcementCastleComponent : MapElementHoverButtonComponent
{
    /// <summary>Time of the next possible request for units, in UTC. Set to null when it has passed.</summary>
    private DateTime? availabilityTime;
    private bool isInitializedObservers;

    /// <summary>The displayed price in gems for ending the waiting time; 0 if that time is over, −1 if the label must be updated.</summary>
    private int displayedPrice;

    public ReinforcementCastle ReinforcementCastle => (ReinforcementCastle)MapElement!;

    /// <summary>Whether the waiting time since the last request for units is over.</summary>
    public bool IsReinforcementAvailable => availabilityTime == null || TimeService.UtcNow >= availabilityTime;

    public bool IsNeedShowHoverButton => IsReinforcementAvailable && !ReinforcementCastle.IsFull;

    /// <summary>Whether to show the bubble, which opens the buttons of the castle. The tutorial locks the buildings.</summary>
    private bool NeedsBubble
        => GameEnvironment.CanTouchMapElement && (ReinforcementCastle.IsFull || IsReinforcementAvailable && HasOtherPlayers);

    /// <summary>Whether there are other players to ask, which requires a server.</summary>
    private static bool HasOtherPlayers => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true;

    public override void Initialize(FieldComponent fieldComponent, MapElement mapElement)
    {
        base.Initialize(fieldComponent, mapElement);
        UpdateAvailableTime();
    }

    public void UpdateAvailableTime()
    {
        availabilityTime = ReinforcementCastle.GetAvailableRequestTime();
        RefreshGroupButtons();
    }

    public override void NormalizeGroupButtons()
    {
        if (IsGroupButtonUpToDate() || !ClearAndCheckIfSelectedForGroupButton())
            return;
        OpenGroupButtons(new BuildingGroupButtonUIAction<BuildingGroupButtonUIView>(this));
        GroupButtonView!.UpdateProperty(Visible("RequestUnitsButton", !ReinforcementCastle.IsFull && HasOtherPlayers));
        displayedPrice = -1;
        ShowPrice();
    }

    /// <summary>Shows or hides the bubble. Also called while the player must still wait for the next request.</summary>
    public void OnReinforcementAvailable()
    {
        if (NeedsBubble)
            ShowHoverView();
        else
            HideHoverView();
    }

    public void OnChangeUnit()
    {
        // Replaces the buttons only if the castle is full, because a click is lost if the button is replaced while it is pressed.
        if (ReinforcementCastle.IsFull)
            RefreshGroupButtons();
        // Creates the bubble again, because it looks different when the castle is full.
        hoverView?.DestroyOrConfirm(false);
        hoverView = null;
        if (!NeedsBubble)
        {
            HideHoverView();
            return;
        }
        CloseTimeGauge();
        ShowHoverView();
    }

    private void RefreshGroupButtons()
    {
        if (GroupButtonView == null)
            return;
        forceUpdateGroupButton = true;
        NormalizeGroupButtons();
    }

    protected override void InitializeBuildMode()
    {
        var castle = ReinforcementCastle;
        castle.ChangeUnitObservers += OnChangeUnit;
        castle.RequestReinforcementObservers += UpdateAvailableTime;
        isInitializedObservers = true;
        OnChangeUnit();
        UpdateAvailableTime();
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<BuildingGroupButtonUIView>();

    protected override void UpdateBuildingUI()
    {
        base.UpdateBuildingUI();
        if (!MapElement!.IsCompleted())
            return;
        if (GroupButtonView is { IsCreated: true })
            ShowPrice();
        if (availabilityTime == null)
        {
            CloseTimeGauge();
            return;
        }
        if (IsReinforcementAvailable)
        {
            availabilityTime = null;
            CloseTimeGauge();
        }
        else if (!ReinforcementCastle.IsFull)
            UpdateTimeGauge(ReinforcementCastle.REQUEST_SPAN, availabilityTime.Value - TimeService.UtcNow, TimeGaugeType.TIME_AND_GAUGE);
        OnReinforcementAvailable();
    }

    /// <summary>Shows the price in gems for ending the waiting time before the next request.</summary>
    private void ShowPrice()
    {
        var price = IsReinforcementAvailable ? 0 : ConversionUtils.TimeToGems((int)(availabilityTime!.Value - TimeService.UtcNow).TotalSeconds + 1);
        if (price == displayedPrice)
            return;
        displayedPrice = price;
        GroupButtonView!.UpdateProperty(Text("FinishReloadCostLabel", UIUtils.GetResourceAmountStringForBitMap(ResourceType.Gems, price), price > 0));
    }

    protected override void SetHoverView()
    {
        var action = new BuildingNotificationUIAction(this, ReinforcementCastle.IsFull);
        action.Perform(SceneObject);
        hoverView = action.View;
    }

    protected override void OnDestroy()
    {
        var castle = MapElement as ReinforcementCastle;
        base.OnDestroy();
        if (!isInitializedObservers || castle == null)
            return;
        castle.ChangeUnitObservers -= OnChangeUnit;
        castle.RequestReinforcementObservers -= UpdateAvailableTime;
    }
}
