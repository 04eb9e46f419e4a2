using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The view of one element of a base: it follows the element's construction, opens the row of buttons for the one that is
/// chosen, lets the player move it, and shows what happens to it in battle. Kinds that differ have classes below this one.
/// </summary>
public partial class MapElementComponent : FieldElementComponent
{
    private bool initialized;
    private BuildingState buildingState;

    /// <summary>The element is shown or marked anew while this is set.</summary>
    protected bool forceUpdateGroupButton;

    protected FieldTimeGaugeUIAction? buildTimeGaugeUIAction;

    /// <summary>Set when the element is chosen before all others, and when that ends.</summary>
    public event Action<bool> SelectedObserver = static _ => { };

    /// <summary>Asks the pictures to blink.</summary>
    public event Action<bool> BlinkObserver = static _ => { };

    /// <summary>The view goes, and all that belongs to it.</summary>
    public event Action destroyComponentObservers = static () => { };

    /// <summary>Whether the element may stand where the player holds it.</summary>
    public event Action<bool> PuttableObserver = static _ => { };

    /// <summary>An upgrade puts a new element in its place.</summary>
    public MapElement? MapElement { get; set; }

    public override FieldElement? FieldElement
    {
        get => MapElement;
        set => MapElement = value as MapElement;
    }

    public BaseBuildingSpriteComponent? SpriteComponent { get; set; }

    /// <summary>The row of buttons that is open for it.</summary>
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

    /// <summary>The model has destroyed the element. In battle its rubble stays.</summary>
    public virtual void Destroy()
    {
        if (MapElement is not { } element || FieldComponent is not { } field)
            return;
        var isBattle = Session.IsBattleMode;
        if (isBattle)
            SoundManager.PlayCrashMapelement(element);
        if (!isBattle || element.IsAlive)
            element.Field.RemovePlacement(element);
        hpGauge?.SetActive(false);
        if (element.BlocksPlacement())
        {
            if (buildingState == BuildingState.NotYetPurchased)
                field.UpdatePlaceTiles(element);
            else if (isBattle)
            {
                // The ground under it was never laid.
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
        // A view that gave way to the next level lasts until the end of the frame.
        if (MapElement == null || !initialized || !this.Exists() || !FieldComponent.Exists() || FieldComponent.IsLoadingMapElements || BackgroundMode.IsEnabled)
            return;
        FieldComponent.ResetCachedMovementValid();
        if (Session.CanSelectBuildings && !Loader.IsFullScreen)
            UpdateForBuildMode();
        else if (Session.IsBattleMode)
            UpdateForBattleMode();
    }

    public void ForceUpgradeGroupButton() => forceUpdateGroupButton = true;

    /// <summary>The middle of the element where the player holds it.</summary>
    public VectorFixedPoint2 GetCenterPositionTemporaryOrReal()
    {
        var element = MapElement!;
        return temporaryPos < 0 ? element.GetCenterPosition() : element.GetCenterPosition(temporaryPos);
    }

    /// <summary>Sets up what the kind of building shows at home.</summary>
    protected virtual void InitializeBuildMode()
    {
    }

    /// <summary>Runs in every frame at home while nothing is built here.</summary>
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
        // What the player waits for, the server has done by now: it changes the record before the end of any work does.
        // What the player drags is finished when he has put it down, and not torn from his hand.
        if (!Session.IsVisitorMode && !Loader.IsAwaitingAnswer && !IsHeld)
            CheckBuildingCompletion();
        // The finished building has a view of its own.
        if (!this.Exists())
            return;
        if (Session.IsBuildMode)
            UpdateBuildingUI();
        ToggleMovementArrowsVisible(IsSelected());
        SelectedBuildingAnimation(Time.Delta);
        if (IsHeld)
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
        // Also in battles, where a copy that never changes would take a fallen building for one that wasn't bought.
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

    private void OnBlink(bool on) => isBlinking = on;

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
