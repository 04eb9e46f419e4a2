using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The buttons for buying or cancelling an element that is being placed.</summary>
public interface IPurchaseButtons
{
    void Perform(SceneObject? sender = null);

    void ActivePurchaseButton(bool active);

    void Close();
}

/// <summary>Marks a selected element with arrows, with tiles on its ground, and with a short animation of its size.</summary>
public partial class MapElementComponent
{
    private const float SELECTED_ANIM_BLINK_START = 0.05f;
    private const float SELECTED_ANIM_DURATION = 0.18f;
    private const float SELECTED_ANIM_MAX_SIZE = 1.23f;

    /// <summary>Share of the animation in which the element grows.</summary>
    private const float GrowingPart = 0.625f;

    private SceneObject? arrowsDisplay;
    private SceneObject? boxDisplay;
    private int lastArrowsDisplayCount = -1;

    /// <summary>The value last passed to <see cref="PuttableObserver"/> during this selection; null for none.</summary>
    private bool? isShownAsPlaceable;

    private IPurchaseButtons? purchaseBuildingHoverButton;
    private float selectedAnimTime;
    private float previousAnimTimeEstimate;
    private int selectedAnimWaitFrames;
    private bool selectedAnimActive;
    private bool isBlinking;

    /// <summary>Set by <c>ScreenBinding</c>, because this layer can't reference screens.</summary>
    internal static Func<MapElementComponent, IPurchaseButtons> CreatePurchaseButtons { get; set; } = null!;

    /// <summary>Updates the marks and buttons to match the selection. <see cref="UpdateForBuildMode"/> calls this in every frame.</summary>
    public void ToggleMovementArrowsVisible(bool isSelected, VectorFixedPoint2? outOfBoundsPos = null)
    {
        if (MapElement is not { } element)
            return;
        var isMain = isSelected && IsMainSelected();
        var isShown = !Session.IsAccessLimited || element.MapType == MapType.HQ;
        if (buildingState != BuildingState.NotYetPurchased)
            RefreshGroupButtons();
        if (isBlinking && !isSelected)
            BlinkObserver(false);
        if (isShown && element.CanMove())
            UpdateArrows(isMain);
        var isHighlighted = isMain && (isShown || Session.IsScoutMode);
        if (isHighlighted != isSelectionInitialized)
        {
            isSelectionInitialized = isHighlighted;
            SelectedObserver(isHighlighted);
        }
        if (isSelected && boxDisplay == null)
        {
            GenerateBoxes(outOfBoundsPos);
            // Elements that can't be moved have no arrows, so the ground shows that they are selected.
            boxDisplay!.SetActive(!element.CanMove());
            CheckAndUpdateMoveDisplays();
        }
        if (isSelected)
            return;
        DestroyBoxes();
        selectedState = SelectedElementState.None;
    }

    public void ShowAllDisplayBoxes() => FieldComponent!.SelectedMapElements.ForEach(static view => view.boxDisplay?.SetActive(true));

    /// <summary>Colours the ground according to whether the selection can be placed there.</summary>
    public void RefreshBoxes()
    {
        if (boxDisplay != null)
            CheckAndUpdateMoveDisplays();
    }

    public void UpdateMoveDisplaysInner(bool canPuttable)
    {
        isShownAsPlaceable = canPuttable;
        PuttableObserver(canPuttable);
    }

    public void DestroyMovementUI()
    {
        DestroyBoxes();
        DestroyArrows();
    }

    public void StartAnimation()
    {
        BlinkObserver(false);
        (selectedAnimActive, selectedAnimTime, previousAnimTimeEstimate, selectedAnimWaitFrames) = (true, 0, 0, 1);
    }

    /// <summary>Opens the buttons for buying or cancelling a new element, or the row of buttons of an existing one.</summary>
    protected virtual void CreateHoverButton()
    {
        if (MapElement!.RequiresPurchase())
        {
            purchaseBuildingHoverButton = CreatePurchaseButtons(this);
            purchaseBuildingHoverButton.Perform(SceneObject);
        }
        else if (buildingState != BuildingState.NotYetPurchased)
            RefreshGroupButtons();
    }

    protected void ClosePurchaseBuildingHoverButton()
    {
        purchaseBuildingHoverButton?.Close();
        purchaseBuildingHoverButton = null;
    }

    /// <summary>Returns the scale of the element during the animation.</summary>
    /// <param name="time">Progress of the animation, 0 to 1.</param>
    internal static float GetSelectionAnimationScale(float time)
    {
        // Uses only the second half of the smooth step: the element starts with half of the growth, then grows more and more slowly.
        var smoothStepTime = time / GrowingPart * 0.5f + 0.5f;
        var growth = time <= GrowingPart ? InterpolateUtils.SmoothStepBase(smoothStepTime) : 1 - (time - GrowingPart) / (1 - GrowingPart);
        return 1 + (SELECTED_ANIM_MAX_SIZE - 1) * growth;
    }

    private void SelectedBuildingAnimation(float deltaTime)
    {
        if (!selectedAnimActive || selectedAnimWaitFrames-- > 0)
            return;
        if (previousAnimTimeEstimate > 0)
            selectedAnimTime += deltaTime;
        var from = MathF.Min(selectedAnimTime, previousAnimTimeEstimate);
        previousAnimTimeEstimate = selectedAnimTime + MathF.Max(GameEnvironment.AverageDeltaTime, 0);
        if (selectedAnimTime >= SELECTED_ANIM_BLINK_START && !isBlinking && IsSelected())
            BlinkObserver(true);
        if (previousAnimTimeEstimate > SELECTED_ANIM_DURATION)
        {
            Transform.LocalScale = Vector3.One;
            selectedAnimActive = false;
            return;
        }
        // Uses the average scale over the frame, because the whole animation lasts only a few frames.
        var (start, end) = (from / SELECTED_ANIM_DURATION, previousAnimTimeEstimate / SELECTED_ANIM_DURATION);
        Transform.LocalScale = new Vector3(end - start < 0.001f
            ? GetSelectionAnimationScale(end)
            : InterpolateUtils.ApproximateIntegral(GetSelectionAnimationScale, start, end) / (end - start));
    }

    private void UpdateArrows(bool isMain)
    {
        if (!isMain)
        {
            DestroyArrows();
            return;
        }
        var selected = FieldComponent!.SelectedMapElements;
        if (arrowsDisplay != null && lastArrowsDisplayCount == selected.Count)
            return;
        arrowsDisplay ??= Resources2.LoadAndInstantiatePrefab(GameEnvironment.ArrowsPath, Transform);
        var middle = selected.Aggregate(Vector3.Zero, static (sum, view) => sum + view.Transform.Position) / selected.Count;
        // Sets the local position: a world position would be wrong after the element has finished growing or shrinking.
        arrowsDisplay.Transform.LocalPosition = middle - Transform.Position + new Vector3(0, 3.5f, 0);
        arrowsDisplay.Transform.LocalScale = new Vector3(2.5f);
        arrowsDisplay.GetComponent<ArrowsSpriteComponent>()!.PlaceArrows(
            Math.Max(multiMaxX - multiMinX, MapElement!.Width), Math.Max(multiMaxY - multiMinY, MapElement.Height));
        lastArrowsDisplayCount = selected.Count;
    }

    private void DestroyArrows()
    {
        if (arrowsDisplay == null)
            return;
        Scene.Destroy(arrowsDisplay);
        (arrowsDisplay, lastArrowsDisplayCount) = (null, -1);
    }

    private void GenerateBoxes(VectorFixedPoint2? outOfBoundsPos)
    {
        var field = FieldComponent!;
        boxDisplay = Resources2.LoadAndInstantiatePrefab(GameEnvironment.DummyPrefabPath, Transform);
        var template = Resources2.LoadPrefab(GameEnvironment.GridPlanePath, allowNull: false)!;
        var (left, top) = outOfBoundsPos is { } outside ? (outside.x.ToInt(), outside.y.ToInt()) : ToTuple(Map.GetXY(TemporaryOrRealPos));
        foreach (var (x, y) in MapElement!.GetAllEncompassedPositions(left, top))
            Scene.Instantiate(template, field.GetWorldCenterPositionFromXY(x + 1, y + 1), Quaternion.Identity, boxDisplay.Transform);
    }

    private void DestroyBoxes()
    {
        Scene.Destroy(boxDisplay);
        (boxDisplay, isShownAsPlaceable) = (null, null);
    }

    private void CheckAndUpdateMoveDisplays()
    {
        var isValid = FieldComponent!.IsMovementValid();
        if (isValid != isShownAsPlaceable)
            FieldComponent.SelectedMapElements.ForEach(view => view.UpdateMoveDisplaysInner(isValid));
    }

    /// <summary>Enables the buy button only if the building can be placed at its current position.</summary>
    private void TryUpdatePurchaseBuildingHoverButtonState()
    {
        if (buildingState == BuildingState.NotYetPurchased)
            purchaseBuildingHoverButton?.ActivePurchaseButton(IsTemporaryPositionValid() && FieldComponent!.IsMovementValid());
    }
}
