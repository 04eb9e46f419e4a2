using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Base class for the views of elements on a field. Shows the element's construction and its state in battle, opens its buttons when it is
/// selected, and lets the player move it.
/// </summary>
public partial class MapElementComponent : FieldElementComponent
{
    private bool initialized;
    private BuildingState buildingState;

    /// <summary>Whether the row of buttons must be created again.</summary>
    protected bool forceUpdateGroupButton;

    protected FieldTimeGaugeUIAction? buildTimeGaugeUIAction;

    /// <summary>Raised to show (true) or hide (false) the element's range on the ground.</summary>
    public event Action<bool> SelectedObserver = static _ => { };

    /// <summary>Raised to start or stop the blinking of the pictures.</summary>
    public event Action<bool> BlinkObserver = static _ => { };

    /// <summary>Raised when the view is destroyed.</summary>
    public event Action destroyComponentObservers = static () => { };

    /// <summary>Raised to show whether the selected elements can be placed at their current positions.</summary>
    public event Action<bool> PuttableObserver = static _ => { };

    /// <summary>The element that is shown. An upgrade replaces it with a new one.</summary>
    public MapElement? MapElement { get; set; }

    public override FieldElement? FieldElement
    {
        get => MapElement;
        set => MapElement = value as MapElement;
    }

    public BaseBuildingSpriteComponent? SpriteComponent { get; set; }

    /// <summary>The open row of buttons of the element; null for none.</summary>
    public GUIGroupButtonView? GroupButtonView { get; set; }

    public bool IsInitialized => initialized;

    protected IFieldSession Session => FieldComponent!.GameLogicComponent;

    public virtual void Initialize(FieldComponent fieldComponent, MapElement mapElement)
    {
        base.Initialize(fieldComponent, mapElement);
        ClearObservers();
        initialized = true;
        BlinkObserver += OnBlink;
        if (Session.CanSelectBuildings)
        {
            if (mapElement.CanMove() && !Session.IsAccessLimited)
                TouchSystem.AddBeginTouchObserver(TouchPriority.GameField, OnBeginTouch, 0);
            TouchSystem.AddEndTouchObserver(TouchPriority.GameField, OnEndTouch, 0);
        }
        mapElement.DestroyObservers += Destroy;
        if (mapElement.MapType != MapType.HQ)
            mapElement.Field.StartBattleModeObservers += InitializeBattleContext;
        mapElement.OnPurchaseObservers += SendBuildCommand;
        mapElement.OnSelectObservers += BuildModeSelect;
        mapElement.CancelSEObservers += OnCancelSE;
        if (mapElement is TeslaTower tower)
            tower.OnInitializedBattleContext.Add(InitializeBattleContext);
    }

    /// <summary>Called when the element was destroyed in the model. In battle, most buildings leave rubble. Otherwise, the view is removed.</summary>
    public virtual void Destroy()
    {
        if (MapElement is not { } element || FieldComponent is not { } field)
            return;
        var isBattle = Session.IsBattleMode;
        if (isBattle)
            SoundManager.PlayCrashMapelement(element);
        else
            element.Field.RemovePlacement(element);
        hpGauge?.SetActive(false);
        if (element.BlocksPlacement())
        {
            if (buildingState == BuildingState.NotYetPurchased)
                field.UpdatePlaceTiles(element);
            else if (isBattle)
            {
                // Creates the ground tiles that were omitted because buildings covered them completely.
                field.UpdatePlaceTiles(element);
                SpriteComponent?.SetRubbleSprite();
                SpriteComponent?.Sink();
                return;
            }
        }
        if (IsSelected())
        {
            field.RemoveSelectMapElements(this);
            UpdateMultiSelectionDifferences();
            if (element.BlocksPlacement() && buildingState < BuildingState.Normal)
                field.UpdatePlaceTiles(element);
        }
        destroyComponentObservers();
        Scene.Destroy(SceneObject);
    }

    public sealed override void FastUpdate()
    {
        // A view that an upgrade has replaced is still updated until the end of the frame.
        if (MapElement == null || !initialized || !this.Exists() || !FieldComponent.Exists() || FieldComponent.IsLoadingMapElements || BackgroundMode.IsEnabled)
            return;
        FieldComponent.ResetCachedMovementValid();
        if (Session.CanSelectBuildings && !Loader.IsFullScreen)
            UpdateForBuildMode();
        else if (Session.IsBattleMode)
            UpdateForBattleMode();
    }

    /// <summary>Requests that the row of buttons is created again.</summary>
    public void ForceUpgradeGroupButton() => forceUpdateGroupButton = true;

    /// <summary>Returns the centre of the element at the cell where it is shown, even while the player is moving it.</summary>
    public VectorFixedPoint2 GetCenterPositionTemporaryOrReal()
    {
        var element = MapElement!;
        return temporaryPos < 0 ? element.GetCenterPosition() : element.GetCenterPosition(temporaryPos);
    }

    /// <summary>Overrides subscribe to events of their kind of building. Not called for battles.</summary>
    protected virtual void InitializeBuildMode()
    {
    }

    /// <summary>Called once per frame while the player's own base is visible, except for elements that are being placed, built or upgraded.</summary>
    protected virtual void UpdateComponent()
    {
    }

    protected virtual void OnCompletedBuildOrUpgrade()
    {
    }

    protected virtual void UpdateForBuildMode()
    {
        if (MapElement!.ToBeRecreated)
        {
            RecreateMapElementComponent();
            return;
        }
        // Completes nothing while the client waits for the server's answer: the server handles the request before it completes any construction, and
        // the client must use the same order. Completes nothing during a drag either, because the completion replaces the view.
        if (!Session.IsVisitorMode && !Loader.IsPlayerAwaitingAnswer && !IsBeingDragged)
            CheckBuildingCompletion();
        // The completion may have replaced this view.
        if (!this.Exists())
            return;
        if (Session.IsBuildMode)
            UpdateBuildingUI();
        ToggleMovementArrowsVisible(IsSelected());
        SelectedBuildingAnimation(Time.Delta);
        if (IsBeingDragged)
            UpdateForMove(false, true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!initialized)
        {
            DebugLog.Log("Not initialized " + GetHashCode());
            return;
        }
        var element = MapElement!;
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateBuildingEffect(this);
        // Set in battles, too: with the default value, Destroy would treat the building as not yet purchased.
        buildingState = element.GetBuildingState();
        if (Session.IsPeacefulMode)
        {
            if (Player.Instance is not { TutorialData.IsNotOver: true })
                InitializeBuildMode();
            element.FinishUpgradeObservers += FinishUpgradeAction;
            element.OnPurchaseObservers += PurchaseAction;
            EffectCreaterManager.Instance?.BuildingEffectCreater.CreateBuildingBuildEffect(this);
            if (element.IsEndUpgrade && FieldComponent!.IsLoadingMapElements)
                FieldComponent.OnLoadedObservers += FinishUpgradeAction;
            else if (element.IsEndUpgrade)
                FinishUpgradeAction();
        }
        SpriteComponent?.UpdateBuildingStateSprites(buildingState);
    }

    protected override void OnDestroy()
    {
        var (element, session) = (MapElement, FieldComponent?.GameLogicComponent);
        base.OnDestroy();
        ClearObservers();
        destroyComponentObservers();
        EffectCreaterManager.Instance?.BuildingEffectCreater.Unregister(effectState);
        DestroyMovementUI();
        if (GroupButtonView is { IsDestroying: false } buttons)
            buttons.Close();
        ClosePurchaseBuildingHoverButton();
        CloseTimeGauge();
        if (initialized && session is { CanSelectBuildings: true } && element is { IsAlive: true } && element.IsNotPurchased())
            EndMovement(true);
        GroupButtonView = null;
        FieldComponent = null;
    }

    protected void CloseTimeGauge()
    {
        if (buildTimeGaugeUIAction?.View is { IsCreated: true, IsDestroying: false } gauge)
            gauge.Close();
        buildTimeGaugeUIAction = null;
    }

    private void OnCancelSE(FieldElement element) => SoundManager.CancelSE(element);

    private void OnBlink(bool isActive) => isBlinking = isActive;

    private void ClearObservers()
    {
        TouchSystem.RemoveBeginTouchObserver(OnBeginTouch, 0);
        TouchSystem.RemoveEndTouchObserver(OnEndTouch, 0);
        if (MapElement is not { } element)
            return;
        element.DestroyObservers -= Destroy;
        element.Field.StartBattleModeObservers -= InitializeBattleContext;
        element.OnPurchaseObservers -= SendBuildCommand;
        element.OnPurchaseObservers -= PurchaseAction;
        element.OnSelectObservers -= BuildModeSelect;
        element.CancelSEObservers -= OnCancelSE;
        if (element is TeslaTower tower)
            tower.OnInitializedBattleContext.Remove(InitializeBattleContext);
        element.DamagedObservers -= OnDamaged;
        if (element is ArmyBuilding army)
            army.SortieUnitObservers -= OnSortieUnit;
        element.FinishUpgradeObservers -= FinishUpgradeAction;
    }
}
