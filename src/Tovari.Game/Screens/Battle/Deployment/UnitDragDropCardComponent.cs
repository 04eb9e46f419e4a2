using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Deploys the platoon of a card, which the player drags from the bar or places with a tap. Before the assault, the platoon consists of placeholders
/// that can be moved and returned to the bar. During the assault, its units appear immediately.
/// </summary>
public partial class UnitDragDropCardComponent : UpdatableMonoBehaviour
{
    // Squared distances, in cells, below which a platoon at an invalid position is moved to a valid one after a tap or a drag.
    private const int MAX_DISP_DIST_SQR_TAP = 140;
    private const int MAX_DISP_DIST_SQR_DRAG = 30;

    /// <summary>Squared distance, in cells, within which a touch grabs a platoon.</summary>
    private static readonly FixedPoint touchRange = FixedPoint.Create(9);

    private readonly List<DummyUnit> createdDummyUnits = [];
    private FieldComponent? fieldComp;
    private Field? field;
    private UnitBuilder? unitBuilder;
    private BattleCardComponent? battleCardComponent;
    private Card? card;

    /// <summary>Represents the whole platoon and selects its target. Only its children, <see cref="createdDummyUnits"/>, are displayed.</summary>
    private DummyUnit? parentDummy;

    /// <summary>Lets touches pass through the card. Null until the headquarters have been placed.</summary>
    private IgnoreHit? ignoreHit;
    private VectorFixedPoint2 moveStartPos;
    private VectorFixedPoint2 targetPos;
    private bool isDragging;
    private int touchId = -1;

    /// <summary>Whether a failed drop returns the platoon to the bar. Otherwise it returns to its previous position.</summary>
    private bool isRemoveable;

    public event Action? OnPlaced;

    /// <summary>Positions of the platoons that wait for the assault, by card id.</summary>
    public static Dictionary<long, VectorFixedPoint2> DroppedPoses => World.Current.State<PlacedPlatoons>().Positions;

    /// <summary>Ids of the cards that the tutorial allows; null for all.</summary>
    public static int[]? TutorialEnabledIds
    {
        get => World.Current.State<PlacedPlatoons>().TutorialEnabledIds;
        set => World.Current.State<PlacedPlatoons>().TutorialEnabledIds = value;
    }

    public BattleElementsSubview? BattleElementsSubview { get; set; }

    public int BattleElementsIndex { get; set; }

    private bool IsReady => IsEnabledInScene && this.field!.IsHQPurchased(true) && TutorialEnabledIds?.Contains((int)card!.Id) != false;

    private bool IsPressed => touchId != -1;

    /// <summary>
    /// Whether the player's settings allow deploying with a tap. If so, a platoon at an invalid position also moves to a valid one nearby.
    /// </summary>
    private bool AllowsTapSummon => GameEnvironment.GetCurrentPlayer()!.Settings.AllowTapSummon;

    /// <summary>Checks and finds positions for this platoon, with enough distance to the others that wait for the assault.</summary>
    private PlatoonPlacement Placement
        => new(this.field!, [.. DroppedPoses.Where(platoon => platoon.Key != card!.Id).Select(static platoon => platoon.Value)]);

    public void Initialize(BattleCardComponent owner)
    {
        if (GameEnvironment.GetFieldComponent() is not { } view)
            return;
        (battleCardComponent, card, fieldComp, field) = (owner, owner.Card, view, view.Field);
        TouchSystem.AddBeginTouchObserver(TouchPriority.Highest, OnStartTouch, 0);
        TouchSystem.AddEndTouchObserver(TouchPriority.Highest, OnEndTouch, 0);
        unitBuilder = view.SceneObject.GetComponent<UnitBuilder>();
        if (unitBuilder != null)
            unitBuilder.PutDummyUnitObservers += OnPutDummyUnit;
        parentDummy = new DummyUnit(field, card, BattleSide.Attacker, VectorFixedPoint2.ZERO, null);
        field.HQPlacedObservers += Enable;
        field.OnAssaultSecondObservers += OnAssault;
        field.DestroyObservers += Disable;
        Enabled = false;
    }

    /// <summary>Replaces the placeholders by real units. If the platoon hasn't been placed, its card can still be deployed later.</summary>
    public void OnAssault()
    {
        if (field == null)
            return;
        if (IsPressed)
        {
            TouchSystem.Invalidate(touchId);
            EndDrag();
            CancelElement();
        }
        CreateRealUnits(false);
    }

    public override void FastUpdate()
    {
        if (IsPressed && (!TouchSystem.IsDown(touchId) || !isRemoveable && DeploymentTouch.BelongsToZoom(touchId)))
        {
            TutorialScenes.ShowEffects(true);
            if (isDragging)
                CancelPlacementAndSelectCard();
            EndDrag();
        }
        UpdateDrag();
    }

    private void UpdateDrag()
    {
        if (!IsPressed || !IsReady)
        {
            ClearEffects();
            return;
        }
        if (!CheckDrag())
            return;
        var current = TouchSystem.GetSafeTouchFromId(touchId).position;
        var pos = DeploymentTouch.GetOffsetPosition(touchId);
        if (IsOnMyArea(current) || IsBehindBar(pos))
        {
            RemoveElement();
            ClearEffects();
            return;
        }
        // Selects the first target before the platoon is lined up towards it.
        if (currentTarget == null)
            SelectTarget(pos);
        var isPlaceable = IsOnMap(pos) && Placement.IsPlaceable(pos);
        if (IsOnMap(pos) && !isPlaceable && AllowsTapSummon)
        {
            pos = Placement.Adjust(pos, targetPos, false, MAX_DISP_DIST_SQR_DRAG);
            isPlaceable = Placement.IsPlaceable(pos);
        }
        if (createdDummyUnits.Count == 0)
            unitBuilder?.CreateNewUnitEvent(card!, ClampPos(pos), targetPos, true, parentDummy);
        SetPositionElement(pos, true, isPlaceable && !CancelsDeployment(current));
        ShowEffects(pos);
    }

    /// <returns>Whether the platoon was placed.</returns>
    public bool TryPutUnit(TouchWrapper touch, bool isTap)
    {
        var pos = isTap ? TouchSystem.GetTouchPos(touch.fingerId) : DeploymentTouch.GetOffsetPosition(touch.fingerId);
        if (IsOnMyArea(touch.position) || IsBehindBar(pos))
        {
            if (isRemoveable)
                BattleElementsSubview?.TryUpdateSelectElement(BattleElementsIndex, true);
            isRemoveable = true;
            CancelElement();
            return false;
        }
        var isCanceled = InterfaceTouch.Get(touch.fingerId).IsCanceled || !isTap && CancelsDeployment(touch.position);
        isRemoveable |= field!.IsAssaulted;
        if (IsOnMap(pos) && AllowsTapSummon)
            pos = FindPosition(pos, isTap);
        if (isCanceled || !IsOnMap(pos) || !Placement.IsPlaceable(pos))
        {
            // Only after a drag: after a tap, the bar shows a message itself.
            if (!isTap && !isCanceled)
                new NotificationLabelUIAction(UIStrings.Get(GetPlacementErrorKey(pos)), UIUtils.WARNING_COLOR).Perform(SceneObject);
            CancelPlacementAndSelectCard();
            return false;
        }
        battleCardComponent!.SetSelected(false);
        BattleElementsSubview?.SelectNextElement();
        Deploy(pos);
        return true;
    }

    /// <summary>Called by the tutorial if the player doesn't place the platoon himself.</summary>
    internal void PlaceForTutorial(VectorFixedPoint2 pos)
    {
        if (IsPressed)
        {
            TouchSystem.Invalidate(touchId);
            EndDrag();
        }
        Deploy(FindPosition(pos, isTap: true));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Disable();
    }

    private static VectorFixedPoint2 ClampPos(VectorFixedPoint2 pos)
    {
        var last = FixedPoint.Create(Field.EXPECTED_WIDTH - 1);
        return new(pos.x.Clamp(FixedPoint.ZERO, last), pos.y.Clamp(FixedPoint.ZERO, last));
    }

    /// <summary>Returns the key of the text that explains why the platoon can't be placed at a position.</summary>
    private string GetPlacementErrorKey(VectorFixedPoint2 pos)
    {
        if (!IsOnMap(pos))
            return "CANNOT_SPAWN_OUTSIDE_FIELD";
        if (field!.IsBlockedByTutorial(pos.x.ToInt(), pos.y.ToInt()))
            return "CANNOT_SPAWN_OUTSIDE_GUIDE";
        return field.IsPlaceable(pos.x.ToInt(), pos.y.ToInt()) ? "CANNOT_SPAWN_NEAR_PLATOON" : "CANNOT_SPAWN_NEAR_BUILDING";
    }

    /// <summary>
    /// Whether a touch at a position grabs this platoon. The touch must be close enough, and neither another platoon nor the headquarters may be
    /// closer.
    /// </summary>
    private bool IsGrabbedAt(VectorFixedPoint2 pos)
    {
        var distance = (parentDummy!.Position - pos).SqrMagnitude;
        return distance < touchRange && DroppedPoses.Values.Append(field!.HQ!.Position).All(other => distance <= (other - pos).SqrMagnitude);
    }

    private bool IsOnMap(VectorFixedPoint2 pos) => field!.Map.IsFixedPointOnMap(pos);

    /// <summary>
    /// Searches for a valid position: first from the desired one in the direction away from the target, then in all directions. Returns the desired
    /// position if there is none.
    /// </summary>
    private VectorFixedPoint2 FindPosition(VectorFixedPoint2 desired, bool isTap)
    {
        // While the platoon is in the bar, targetPos isn't kept up to date.
        if (createdDummyUnits.Count == 0)
            SelectTarget(desired);
        var position = Placement.Adjust(desired, targetPos, true, isTap ? MAX_DISP_DIST_SQR_TAP : MAX_DISP_DIST_SQR_DRAG);
        if (Placement.IsPlaceable(position))
            return position;
        // A dragged platoon is red where buildings block it. Dropping it there must not place it somewhere else. If only other platoons are in
        // the way, it is placed beside them.
        return Placement.FindNearest(desired, isTap ? MAX_DISP_DIST_SQR_TAP : 0, MAX_DISP_DIST_SQR_TAP);
    }

    /// <summary>
    /// Whether a position on the screen is on this card. While its platoon is dragged from the bar, the card is lowered, but the area that it covered
    /// before still counts.
    /// </summary>
    private bool IsOnMyArea(Vector2 pixel) => DeploymentTouch.IsOver(
        SceneObject.GetComponentInChildren<Widget>(), pixel, IsPressed && isRemoveable && !battleCardComponent!.IsUpped ? BattleCardComponent.MOVE_OFFSET : 0);

    /// <summary>Whether the bar hides a position. Platoons can't be placed there: dropping one anywhere on the bar returns it to its card.</summary>
    private bool IsBehindBar(VectorFixedPoint2 pos) => BattleElementsSubview?.IsOnBar(GetScreenPosition(pos)) == true;

    /// <summary>
    /// Returns whether dropping the platoon now cancels its deployment: during the assault, if the finger or the platoon is on the bar or another
    /// control, or outside the screen. The player couldn't undo such a deployment.
    /// </summary>
    private bool CancelsDeployment(Vector2 finger)
    {
        return field!.IsAssaulted && (IsCovered(finger) || IsCovered(GetScreenPosition(DeploymentTouch.GetOffsetPosition(touchId))));

        bool IsCovered(Vector2 pixel) => pixel != Vector2.Clamp(pixel, Vector2.Zero, new Vector2(Screen.Width, Screen.Height))
            || BattleElementsSubview?.IsOnBar(pixel) == true || World.Module<InterfaceTouchDispatcher>().Find(pixel) != null;
    }

    private Vector2 GetScreenPosition(VectorFixedPoint2 pos)
    {
        var pixel = GameEnvironment.GetMainCamera()!.WorldToScreen(fieldComp!.GetWorldPositionFromFixedPointPosition(pos));
        return new Vector2(pixel.X, pixel.Y);
    }

    /// <summary>
    /// Lets touches pass through the card to the field until the platoon's real units are created. Doesn't disable the collider for this purpose,
    /// because windows that cover the bar also disable it, and later restore its earlier state.
    /// </summary>
    private void Enable(MapElement hq)
    {
        Enabled = true;
        ignoreHit = SceneObject.AddComponent<IgnoreHit>();
    }

    private void Disable()
    {
        if (field == null)
            return;
        TouchSystem.RemoveBeginTouchObserver(OnStartTouch, 0);
        TouchSystem.RemoveEndTouchObserver(OnEndTouch, 0);
        if (unitBuilder.Exists())
            unitBuilder.PutDummyUnitObservers -= OnPutDummyUnit;
        field.HQPlacedObservers -= Enable;
        field.OnAssaultSecondObservers -= OnAssault;
        field.DestroyObservers -= Disable;
        parentDummy!.Destroy();
        createdDummyUnits.Clear();
        DroppedPoses.Remove(card!.Id);
        ignoreHit?.Enabled = false;
        if (IsPressed)
            EndDrag();
        ClearEffects();
        OnPlaced = null;
        field = null;
        Enabled = false;
    }

    private void OnStartTouch(TouchWrapper touch)
    {
        if (!IsReady || IsPressed || !DeploymentTouch.IsFree(touch))
            return;
        var isPlaced = createdDummyUnits.Count > 0;
        // A touch on the bar doesn't grab a platoon that is hidden behind it.
        var isGrabbed = isPlaced && BattleElementsSubview?.IsOnBar(touch.position) != true && IsGrabbedAt(TouchSystem.GetTouchPos(touch.fingerId));
        if (!isGrabbed && (isPlaced || !IsOnMyArea(touch.position)))
        {
            // Dragging the card must not scroll the map behind it.
            if (IsOnMyArea(touch.position))
                TouchSystem.Invalidate(touch.fingerId);
            return;
        }
        (isRemoveable, isDragging, touchId) = (!isGrabbed, false, touch.fingerId);
        TouchSystem.Lock(this);
        TouchSystem.InvalidateCurrentPhase(touchId);
        if (IsOnMyArea(touch.position))
            BattleElementsSubview?.UpdateDescription(BattleElementsIndex, true);
    }

    private void OnEndTouch(TouchWrapper touch)
    {
        if (!IsReady)
            return;
        if (!IsPressed)
        {
            // If the touch began on this card, its start wasn't handled, for example because a cut-in had paused the touch system. The field must
            // ignore such a touch.
            if (IsOnMyArea(InterfaceTouch.Get(touch.fingerId).Start))
                TouchSystem.Invalidate(touch.fingerId);
            return;
        }
        if (isDragging)
        {
            UpdateDrag();
            TutorialScenes.ShowEffects(true);
            TryPutUnit(touch, false);
        }
        else if (isRemoveable && field!.IsAssaulted)
            // During the assault, taps on the field don't deploy platoons.
            new NotificationLabelUIAction("カードを引いて、戦場へ運んでください。", Color.White).Perform(SceneObject);
        else if (isRemoveable)
            // The touch began on the card, so it selects the card even if the finger has slipped off.
            BattleElementsSubview?.TryUpdateSelectElement(BattleElementsIndex, true);
        else
            BattleElementsSubview?.PressCurrent(touch);
        TouchSystem.Invalidate(touch.fingerId);
        if (IsPressed)
            EndDrag();
    }

    private void EndDrag()
    {
        (isDragging, touchId) = (false, -1);
        TouchSystem.Unlock(this);
        BattleElementsSubview?.UpdateDescription(BattleElementsIndex, false);
    }

    /// <summary>Returns whether the touch is a drag. Starts the drag as soon as the touch can no longer be a tap.</summary>
    private bool CheckDrag()
    {
        if (isDragging || InterfaceTouch.Get(touchId).MayBeTap)
            return isDragging;
        isDragging = true;
        BattleElementsSubview?.UpdateDescription(BattleElementsIndex, false);
        battleCardComponent!.SetSelected(true);
        TutorialScenes.ShowEffects(false);
        return true;
    }

    private void Deploy(VectorFixedPoint2 pos)
    {
        MovePlatoonAndSelectTarget(pos);
        SoundManager.PlayBranchSE(card!.Type.Branch, BranchSEType.DeployPlatoon, null, null);
        OnPlaced?.Invoke();
        if (createdDummyUnits.Count == 0)
            unitBuilder?.CreateNewUnitEvent(card, pos, targetPos, field!.IsAssaulted, parentDummy);
        moveStartPos = pos;
        if (field!.IsAssaulted)
            CreateRealUnits(true);
    }

    private void MovePlatoonAndSelectTarget(VectorFixedPoint2 pos)
    {
        SelectTarget(pos);
        DroppedPoses[card!.Id] = pos;
        SetPositionElement(pos, false, true);
    }

    /// <summary>Selects the target for this position immediately, without the delay that applies during a drag.</summary>
    private void SelectTarget(VectorFixedPoint2 pos)
    {
        // With −1, the direction is calculated later, from the new target.
        parentDummy!.RePosition(pos, -1, true);
        SetTarget(parentDummy.GetTarget());
    }

    private void CancelPlacementAndSelectCard()
    {
        battleCardComponent!.SetSelected(false);
        CancelElement();
        // Selects the same card again, so that the player can retry. If its platoon has returned to its previous position instead, selects the next
        // card.
        if (battleCardComponent.IsUpped)
            BattleElementsSubview?.TryUpdateSelectElement(BattleElementsIndex, false);
        else
            BattleElementsSubview?.SelectNextElement();
    }

    private void CancelElement()
    {
        if (isRemoveable)
            RemoveElement();
        // Without placeholders, the platoon is already in the bar.
        else if (createdDummyUnits.Count > 0)
            MovePlatoonAndSelectTarget(moveStartPos);
        isRemoveable = false;
    }

    /// <summary>Returns the platoon to the bar.</summary>
    private void RemoveElement()
    {
        DroppedPoses.Remove(card!.Id);
        if (createdDummyUnits.Count == 0)
            return;
        createdDummyUnits.ForEach(static dummy => dummy.Destroy());
        createdDummyUnits.Clear();
        field!.BattlePlayer!.AddDummySummonCount(card, 1);
        field.BattlePlayer.AddTotalSummonedCount(-1);
    }

    /// <param name="isIgnorePlaceable">Whether the platoon may be shown at an invalid position, as during a drag.</param>
    private void SetPositionElement(VectorFixedPoint2 pos, bool isIgnorePlaceable, bool isPlaceable)
    {
        parentDummy!.RePosition(pos, -1, true);
        if (createdDummyUnits.Count == 0)
            return;
        var adjust = isIgnorePlaceable && !isPlaceable ? FormationAdjustType.None
            : GameEnvironment.GetCurrentPlayer()!.TutorialData.IsNotOver ? FormationAdjustType.Walkable : FormationAdjustType.Placeable;
        var positions = FormationHelper.GetFormationFixedPositions(card!.Type, field!, pos, parentDummy.GetTargetPosition(), adjust);
        for (var i = 0; i < createdDummyUnits.Count; i++)
            createdDummyUnits[i].RePosition(positions[i], parentDummy.GetDirection(), isPlaceable);
    }

    private void OnPutDummyUnit(DummyUnit dummy)
    {
        if (dummy.Card.Id != card!.Id)
            return;
        dummy.SetDirection(parentDummy!.GetDirection());
        createdDummyUnits.Add(dummy);
    }

    private void CreateRealUnits(bool isAfterAssault)
    {
        if (createdDummyUnits.Count == 0)
            return;
        if (AllowsTapSummon)
            targetPos = parentDummy!.TargetPos;
        unitBuilder!.CreateRealUnits(parentDummy!, targetPos, isAfterAssault);
        Disable();
    }

    private class PlacedPlatoons
    {
        public Dictionary<long, VectorFixedPoint2> Positions { get; } = [];

        public int[]? TutorialEnabledIds { get; set; }
    }
}
