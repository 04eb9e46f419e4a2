using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Places the attacker's headquarters, which the player drags from the button or places with a tap on the field. During a drag, only their picture
/// moves. Their position in the model changes when the player drops them.
/// </summary>
public class HQDragDropCardComponent : UpdatableMonoBehaviour
{
    /// <summary>Squared distance, in cells, within which a touch grabs the headquarters.</summary>
    private static readonly FixedPoint touchRange = FixedPoint.Create(9);

    private FieldComponent? fieldComp;
    private Field? field;
    private HQMapElementComponent? hqComp;
    private SceneObject? fieldBorder;
    private int touchId = -1;

    /// <summary>Whether the current drag began on the button, not at placed headquarters. If it is cancelled, the headquarters disappear.</summary>
    private bool isRemoveable;

    /// <summary>When the player last placed the headquarters. Used to ignore the second click of a double click.</summary>
    private double placedTime = double.NegativeInfinity;

    public static bool IsDisabledForTutorial
    {
        get => World.Current.State<TutorialState>().IsDisabled;
        set => World.Current.State<TutorialState>().IsDisabled = value;
    }

    private bool IsDragging => touchId != -1;

    private bool IsShown => hqComp.Exists() && hqComp.SceneObject.ActiveSelf;

    /// <summary>Whether the finger touches the button or the headquarters but hasn't dragged them yet.</summary>
    private bool IsTouchedButNotDragged => IsDragging && InterfaceTouch.Get(touchId).MayBeTap;

    private bool IsInTutorial => GameEnvironment.GetCurrentPlayer()!.TutorialData.IsNotOver;

    public void Initialze()
    {
        if (field != null || GameEnvironment.GetFieldComponent() is not { } view)
            return;
        (fieldComp, field) = (view, view.Field);
        fieldBorder = Resources2.LoadAndInstantiatePrefab(GameEnvironment.BattlefieldRimPath);
        // Disables the colliders of the button, so that touches on it reach the field's touch system, which notifies this class.
        SceneObject.GetComponentsInChildren<BoxCollider>(includeInactive: true).ForEach(static collider => collider.Enabled = false);
        TouchSystem.AddBeginTouchObserver(TouchPriority.Highest, OnStartTouch, 0);
        TouchSystem.AddEndTouchObserver(TouchPriority.Highest, OnEndTouch, 0);
        field.OnAssaultFirstObservers += OnAssault;
        field.DestroyObservers += Disable;
    }

    public void OnAssault()
    {
        if (field == null)
            return;
        if (IsDragging)
        {
            TouchSystem.Invalidate(touchId);
            EndDrag();
            CancelElement();
        }
        if (IsShown)
            SendHQCreation(field.BattlePlayer!.Scheduler.GameTime - 1);
    }

    /// <summary>Called by the tutorial if the player doesn't place the headquarters himself.</summary>
    internal void PlaceForTutorial(VectorFixedPoint2 pos)
    {
        if (IsDragging)
        {
            TouchSystem.Invalidate(touchId);
            EndDrag();
        }
        if (hqComp.Exists())
            MoveHQ(ToCell(pos));
        else
            PutHQ(ToCell(pos), true);
    }

    public override void FastUpdate()
    {
        if (field == null)
            return;
        if (IsDragging && (!TouchSystem.IsDown(touchId) || !isRemoveable && DeploymentTouch.BelongsToZoom(touchId)))
        {
            TutorialScenes.ShowEffects(true);
            EndDrag();
            CancelElement();
        }
        if (!IsDragging || IsTouchedButNotDragged || !IsShown && IsOnMyArea(TouchSystem.GetSafeTouchFromId(touchId)))
        {
            ResetHQPosition();
            return;
        }
        var pos = GetTouchPos(touchId, true);
        var cell = ToCell(pos);
        MoveGhostHQ(cell, IsOnMap(pos) && IsPlaceable(cell), IsOnMap(pos) ? null : pos);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Disable();
    }

    /// <summary>Returns the position of a touch, rounded down to even coordinates.</summary>
    /// <param name="enableAdjust">Whether to return the position above the finger at which a dragged object is shown.</param>
    private static VectorFixedPoint2 GetTouchPos(int id, bool enableAdjust)
    {
        var pos = enableAdjust ? DeploymentTouch.GetOffsetPosition(id) : TouchSystem.GetTouchPos(id);
        return new VectorFixedPoint2(pos.x.ToInt() & ~1, pos.y.ToInt() & ~1);
    }

    private bool IsOnMap(VectorFixedPoint2 pos) => field!.Map.IsFixedPointOnMap(pos);

    private bool IsOnMyArea(TouchWrapper touch) => DeploymentTouch.IsOver(SceneObject.GetComponentInChildren<Widget>(), touch.position);

    /// <summary>Returns the cell for headquarters at a position, clamped to the map. Like all buildings, they need even coordinates.</summary>
    private int ToCell(VectorFixedPoint2 pos) => field!.Map.GetEvenPosFromFixedPointPosition(
        new VectorFixedPoint2(pos.x.Clamp(FixedPoint.ZERO, Field.MAX_X), pos.y.Clamp(FixedPoint.ZERO, Field.MAX_Y)));

    private bool IsPlaceable(int cell) => GetPlacementErrorKey(cell) == null;

    /// <summary>Returns the key of the text that explains why the headquarters can't be placed at this cell, or null if they can.</summary>
    private string? GetPlacementErrorKey(int cell)
    {
        // The array has one element for each cell that the headquarters cover.
        var rooms = HQ.GetBaseRooms();
        var (x, y) = field!.Map.GetXY(cell);
        for (var i = 0; i < rooms.GetLength(1); i++)
        {
            for (var j = 0; j < rooms.GetLength(0); j++)
            {
                if (!field.Map.IsOnMap(x + i, y + j))
                    return "CANNOT_SPAWN_OUTSIDE_FIELD";
                if (field.IsBlockedByTutorial(x + i, y + j))
                    return "CANNOT_SPAWN_OUTSIDE_GUIDE";
                if (!field.IsPlaceable(x + i, y + j))
                    return "CANNOT_SPAWN_NEAR_BUILDING";
            }
        }
        return null;
    }

    private void OnStartTouch(TouchWrapper touch)
    {
        if (!IsEnabledInScene || IsDragging || IsDisabledForTutorial || !DeploymentTouch.IsFree(touch))
            return;
        var isGrabbed = IsShown && (hqComp!.MapElement!.Position - TouchSystem.GetTouchPos(touch.fingerId)).SqrMagnitude <= touchRange;
        if (!isGrabbed && (IsShown || !IsOnMyArea(touch)))
            return;
        (isRemoveable, touchId) = (!isGrabbed, touch.fingerId);
        ForceFront(true);
        TutorialScenes.ShowEffects(false);
        TouchSystem.Lock(this);
        TouchSystem.InvalidateCurrentPhase(touchId);
    }

    private void OnEndTouch(TouchWrapper touch)
    {
        if (!IsEnabledInScene)
            return;
        var (wasPressed, wasTapped) = (IsDragging, IsTouchedButNotDragged);
        if (wasPressed)
        {
            EndDrag();
            TutorialScenes.ShowEffects(true);
        }
        else if (!DeploymentTouch.IsTap(touch) || IsShown || IsInTutorial || IsDisabledForTutorial)
            return;
        if (wasTapped && !isRemoveable)
        {
            // A tap near the headquarters may deploy the selected platoon there, unless it hits the headquarters or is the second click of a double
            // click that placed them.
            if (hqComp!.IsUnderTouch() || GestureRecognizer.IsSecondClick(placedTime))
                TouchSystem.Invalidate(touch.fingerId);
            CancelElement();
            return;
        }
        TouchSystem.Invalidate(touch.fingerId);
        if (!isRemoveable && InterfaceTouch.Get(touch.fingerId).IsCanceled)
        {
            CancelElement();
            return;
        }
        var pos = GetTouchPos(touch.fingerId, wasPressed);
        var cell = ToCell(pos);
        // A tap on the button counts even if the finger has slipped off it.
        if (wasTapped || IsOnMyArea(touch) && (!hqComp.Exists() || isRemoveable))
        {
            if (!IsInTutorial)
                new NotificationLabelUIAction("置きたい場所をクリックしてください。", Color.White).Perform(SceneObject);
            CancelElement();
            return;
        }
        if ((IsOnMap(pos) ? GetPlacementErrorKey(cell) : "CANNOT_SPAWN_OUTSIDE_FIELD") is { } obstacle)
        {
            new NotificationLabelUIAction(UIStrings.Get(obstacle), UIUtils.WARNING_COLOR).Perform(SceneObject);
            CancelElement();
            return;
        }
        if (hqComp.Exists())
            MoveHQ(cell);
        else
            PutHQ(cell, true);
        placedTime = Time.ClampedRealNow;
        // Replaces the last registered click. If that click was on a card, dragging the card now would otherwise be ignored as the second click of a
        // double click.
        VKUIElementComponentNGUI.RegisterTap(touch.position, ignoresSecondTap: false);
        if (field!.IsAssaulted)
            SendHQCreation(field.BattlePlayer!.Scheduler.GameTime);
    }

    private void EndDrag()
    {
        touchId = -1;
        ForceFront(false);
        TouchSystem.Unlock(this);
    }

    private void MoveGhostHQ(int cell, bool isPlaceable, VectorFixedPoint2? outside)
    {
        if (!hqComp.Exists())
            PutHQ(cell, false);
        hqComp!.SceneObject.SetActive(true);
        hqComp.TemporaryMove(cell);
        if (outside is { } position)
            hqComp.SetOutOfBoundsPosition(position, true);
        else
            hqComp.UpdatePosition(true);
        hqComp.SetColor(isPlaceable);
        hqComp.ShowMovementArrows(outside);
        hqComp.UpdateMoveDisplaysInner(isPlaceable);
    }

    /// <summary>Moves the picture back to the actual position of the headquarters, or hides it if they can't be placed there.</summary>
    private void ResetHQPosition()
    {
        if (!IsShown || hqComp!.TemporaryPos < 0)
            return;
        hqComp.TemporaryMove(-1);
        hqComp.UpdatePosition(false);
        hqComp.SetColor(true);
        hqComp.HideMovementArrows();
        if (!IsPlaceable(hqComp.MapElement!.MapPosition))
            RemoveElement();
    }

    private void CancelElement()
    {
        if (isRemoveable)
            RemoveElement();
        else
            ResetHQPosition();
        isRemoveable = false;
    }

    private void RemoveElement()
    {
        if (hqComp.Exists())
            hqComp.SceneObject.SetActive(false);
    }

    /// <param name="isReal">Whether the headquarters are placed here. False to create them only for display during the first drag.</param>
    private void PutHQ(int cell, bool isReal)
    {
        if (hqComp.Exists())
            throw new InvalidOperationException("HQ had already created !!");
        var level = field!.BattlePlayer!.AttackerField.Castle!.Level;
        hqComp = fieldComp!.CreateMapElement(cell, MapType.HQ, 0, level, false, false)?.GetComponent<HQMapElementComponent>();
        if (hqComp == null)
            return;
        ((HQ)hqComp.MapElement!).IsDummy = true;
        ForceFront(IsDragging);
        if (isReal)
            Complete("!! 自陣を配置しました。");
    }

    private void MoveHQ(int cell)
    {
        var hq = hqComp!.MapElement!;
        hqComp.SceneObject.SetActive(true);
        hq.Move(field!.Map.GetFixedPointPositionFromMapPosition(cell));
        hqComp.TemporaryMove(-1);
        hqComp.UpdatePosition(false);
        hqComp.SetColor(true);
        Complete("!! 自陣を移動しました。");
    }

    private void Complete(string message)
    {
        var hq = hqComp!.MapElement!;
        if (!hq.IsCompleted())
        {
            hq.ForceChangeState(BuildingState.UnderConstruction);
            hq.InstantlyComplete(true);
        }
        hqComp.HideMovementArrows();
        SoundManager.PlayCommonSE(SEClips.PutHQ);
        DebugLog.Log($"{message}{hq}, IsCompleted={hq.IsCompleted()}, IsEndUpgrade={hq.IsEndUpgrade}, Time: {Time.Now}");
    }

    /// <summary>Makes the position of the headquarters final: the player can't move them any more.</summary>
    private void SendHQCreation(int frame)
    {
        GameEnvironment.GetGameLogicComponent()!.SendAddReplayStep(new HQCreationEvent(hqComp!.MapElement!.MapPosition, frame));
        Disable();
    }

    private void Disable()
    {
        if (field == null)
            return;
        Scene.Destroy(fieldBorder);
        TouchSystem.RemoveBeginTouchObserver(OnStartTouch, 0);
        TouchSystem.RemoveEndTouchObserver(OnEndTouch, 0);
        field.OnAssaultFirstObservers -= OnAssault;
        field.DestroyObservers -= Disable;
        if (IsDragging)
            EndDrag();
        (field, fieldComp, hqComp, fieldBorder) = (null, null, null, null);
    }

    private void ForceFront(bool on)
    {
        if (hqComp.Exists() && hqComp.SpriteComponent is { } sprite)
            sprite.ForceFront(on);
    }

    private class TutorialState
    {
        public bool IsDisabled { get; set; }
    }
}
