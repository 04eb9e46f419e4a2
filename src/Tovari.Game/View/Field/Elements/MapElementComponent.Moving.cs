using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Lets the player drag the selected elements. They move together in steps of two cells, within the map. If they are dropped at a valid
/// position, one command moves them in the model.
/// </summary>
public partial class MapElementComponent
{
    /// <summary>Square of the distance up to which the view isn't moved, in world units.</summary>
    private const float MinSquaredDistance = 0.001f;

    /// <summary>Added to positions before they are rounded down, so that a dragged element snaps to the nearest step.</summary>
    private static readonly VectorFixedPoint2 HalfStep = new(1, 1);

    private int temporaryPos = -1;
    private int beforeMovingPos = -1;
    private VectorFixedPoint2 dragInitialDiff;

    /// <summary>
    /// False for the touched element until it is dragged to another cell. While this is false, the end of the touch can deselect the element, see
    /// <see cref="keepsSelection"/>.
    /// </summary>
    private bool touchedOutside = true;

    /// <summary>Whether the touch must not deselect the element, for example because it is part of a zoom or a double click.</summary>
    private bool keepsSelection;
    private int multiMinX;
    private int multiMinY;
    private int multiMaxX;
    private int multiMaxY;

    /// <summary>The cell to which the player has dragged or rotated the element; −1 for none. It can equal the position in the model.</summary>
    public int TemporaryPos
    {
        get => temporaryPos;
        private set
        {
            temporaryPos = value;
            MapElement!.IsBeingMoved = value >= 0;
        }
    }

    public int TemporaryOrRealPos => temporaryPos >= 0 ? temporaryPos : MapElement!.MapPosition;

    private bool IsBeingDragged => TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE && IsSelected();

    private Map Map => FieldComponent!.Field.Map;

    /// <summary>Moves the element with the finger, or ends the movement, for example when the finger is lifted.</summary>
    /// <param name="manual">Whether the view of another selected element has detected the end of the movement and calls this method.</param>
    /// <param name="valid">If <paramref name="manual"/> is set, whether all selected elements can be placed where they are now.</param>
    public void UpdateForMove(bool manual, bool valid)
    {
        // Two fingers zoom the field, even if the first one was put down on a selected element.
        if (!GestureRecognizer.IsZooming && TouchSystem.FieldTouchPos != new VectorFixedPoint2(-1, -1))
        {
            FollowFinger();
            return;
        }
        // While the game waits for the server, a touch has no position although the finger is still down. Such a touch must not deselect the element.
        keepsSelection |= GestureRecognizer.IsZooming || TouchSystem.IsDown(0);
        var (field, wasMoved) = (FieldComponent!, false);
        if (!manual)
        {
            // The finger may have moved in the same frame in which it was lifted.
            field.SelectedMapElements.ForEach(static view => view.FollowFinger());
            // Checks all elements: only the touched one gets the state Moved, but the view of another one may be the first to detect the release.
            wasMoved = field.SelectedMapElements.Exists(static view => view.selectedState == SelectedElementState.Moved);
            field.ResetCachedMovementValid();
            valid = field.IsCachedMovementValid();
            if (valid)
                TryToSendMoveCommand(GetMoveCommand());
            foreach (var view in field.SelectedMapElements.ToArray())
            {
                if (view != this)
                    view.UpdateForMove(true, valid);
            }
            TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
        }
        if (valid)
        {
            // An element that isn't bought yet stays selected, with its own buttons.
            if (MapElement!.IsNotPurchased())
            {
                field.UpdatePlaceTiles(MapElement);
                return;
            }
            EndMovement(isDeselecting: !touchedOutside && !keepsSelection);
            if (!touchedOutside)
                return;
        }
        if (wasMoved)
            SoundManager.PlayCommonSE(valid ? SEClips.BuildMoveEnd : SEClips.BuildMoveCancel);
        if (valid)
            SafeUIUtils.SafeShow(GetCurrentGroupButtonView());
    }

    /// <summary>
    /// Places the element, or returns it to its old position if it can't be placed. Removes a building that the player hasn't bought yet.
    /// </summary>
    public void EndMovement(bool isDeselecting)
    {
        if (!this.Exists() || !FieldComponent.Exists() || MapElement is not { } element)
            return;
        var isValid = FieldComponent.IsCachedMovementValid();
        var staysSelected = false;
        if (IsSelected())
        {
            DeregisterMapElementComponent(isDeselecting);
            selectedState = SelectedElementState.Ended;
            staysSelected = !isDeselecting;
            if (staysSelected)
                StartAnimation();
        }
        if (!element.IsNotPurchased())
        {
            if (isValid && ValidPlacement())
            {
                boxDisplay?.SetActive(false);
                FieldComponent.UpdatePlaceTiles(element);
                ToggleMovementArrowsVisible(staysSelected);
                OnPlacedComplete();
                UpdatePosition(true);
                TemporaryMove(-1);
            }
            else
            {
                TemporaryMove(-1);
                UpdatePosition(true);
                RefreshBoxes();
            }
        }
        else if (element.RequiresPurchase())
        {
            DebugLog.LogWarning($"建物状態が不定なので消去: {element}, {element.GetBuildingState()}, {Time.RealNow}");
            element.Destroy();
        }
    }

    public MoveCommand GetMoveCommand()
    {
        var (command, field) = (new MoveCommand(), FieldComponent!);
        foreach (var view in field.SelectedMapElements)
        {
            command.BuildingId.Add(view.MapElement!.GetId());
            command.OldPosition.Add(view.MapElement.MapPosition);
            command.NewPosition.Add(view.TemporaryOrRealPos);
        }
        return command;
    }

    /// <summary>Moves the selected elements in the model, only at home. The server isn't notified of elements that aren't bought yet.</summary>
    public void TryToSendMoveCommand(MoveCommand command)
    {
        if (!Session.IsBuildMode)
            return;
        var selected = FieldComponent!.SelectedMapElements;
        if (selected.TrueForAll(static view => view.MapElement is HQ))
        {
            selected.ForEach(static view => view.MapElement!.MoveFirstHalf(view.GetLeftTop()));
            selected.ForEach(static view => view.MapElement!.MoveSecondHalf(view.GetLeftTop()));
            return;
        }
        if (!NeedMoveCommand())
            return;
        // Makes units avoid the elements at their new positions immediately.
        FieldComponent.Field.ReachableMap.UpdateMoveForBuildMode([.. selected.Select(static view => view.MapElement!)], command.OldPosition, command.NewPosition);
        if (IsSelectionPurchased())
            Session.ExecutePlayerCommand(command);
        else
            command.Execute(Player.Instance!);
    }

    public bool NeedMoveCommand() => FieldComponent!.SelectedMapElements.Exists(static view => !view.ValidPlacement());

    public bool IsSelectionPurchased() => FieldComponent!.SelectedMapElements.TrueForAll(static view => !view.MapElement!.IsNotPurchased());

    /// <summary>Returns whether the element is shown at its position in the model.</summary>
    public bool ValidPlacement() => TemporaryOrRealPos == MapElement!.MapPosition;

    public bool IsTemporaryPositionValid() => FieldComponent.Exists() && IsPositionAvailable(TemporaryOrRealPos);

    public bool IsPositionAvailable(int pos)
    {
        var (element, field) = (MapElement!, FieldComponent!.Field);
        var (left, top) = Map.GetXY(pos);
        var (right, bottom) = (left + element.Width - 1, top + element.Height - 1);
        var isHQ = element.MapType == MapType.HQ;
        if (isHQ
            ? !Map.IsOnMap(left, top) || !Map.IsOnMap(right, bottom)
            : !Map.IsOnBuildableMap(left, top) || !Map.IsOnBuildableMap(right, bottom))
            return false;
        for (var y = top; y <= bottom; y++)
        {
            for (var x = left; x <= right; x++)
            {
                if (element.MustLimitPlacement() && FieldComponent.IsBlockedIncludingTemporary(x, y))
                    return false;
                if (field.GetMapElement(Map.GetPosFromXY(x, y)) is { } other && other != element && !IsSelected(other)
                    && !(isHQ && MapElementExtensions.IsTrap(other)))
                    return false;
            }
        }
        return true;
    }

    public void TemporaryMove(VectorFixedPoint2 pos) => TemporaryMove(Map.GetEvenPosFromFixedPointPosition(pos));

    /// <summary>
    /// Sets the cell at which the element is shown; −1 for its cell in the model. Call <see cref="UpdatePosition"/> to move the view.
    /// </summary>
    public void TemporaryMove(int pos)
    {
        if (pos == TemporaryOrRealPos)
            return;
        var from = TemporaryOrRealPos;
        if (pos != temporaryPos)
        {
            TemporaryPos = pos;
            if (pos < 0)
                MapElement!.Field.PutMapElementRoomData(MapElement);
            else
                MapElement!.Field.EraseMapElementRoomData(MapElement);
        }
        if (SpriteComponent.Exists() && FieldComponent.Exists())
            SpriteComponent.Move(FieldComponent.PotentialOverlapMap, from, TemporaryOrRealPos);
    }

    /// <summary>Moves the view to the current position of the element.</summary>
    public void UpdatePosition(bool playSE)
    {
        if (!FieldComponent.Exists())
            return;
        if (Session.IsBuildMode)
            SpriteComponent?.ForceFront(TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE && IsSelected());
        if (!MoveView(GetCenterPositionTemporaryOrReal(), playSE))
            return;
        if (temporaryPos < 0)
            FieldComponent.UpdatePlaceTiles(MapElement!);
        TryUpdatePurchaseBuildingHoverButtonState();
    }

    /// <summary>Shows the element at a position that may be outside the map.</summary>
    public void SetOutOfBoundsPosition(VectorFixedPoint2 pos, bool playSE)
    {
        if (FieldComponent.Exists() && MoveView(MapElement!.GetCenterPosition(pos), playSE))
            FieldComponent.UpdatePlaceTiles(MapElement);
    }

    /// <summary>For each selected element, updates the extent of the whole selection relative to the element's position, in cells.</summary>
    public void UpdateMultiSelectionDifferences()
    {
        var selected = FieldComponent!.SelectedMapElements;
        var (minX, minY, maxX, maxY) = (int.MaxValue, int.MaxValue, -1, -1);
        foreach (var view in selected)
        {
            var (x, y) = Map.GetXY(view.TemporaryOrRealPos);
            (minX, minY) = (Math.Min(minX, x), Math.Min(minY, y));
            (maxX, maxY) = (Math.Max(maxX, x + view.MapElement!.Width), Math.Max(maxY, y + view.MapElement.Height));
        }
        foreach (var view in selected)
        {
            var (x, y) = Map.GetXY(view.TemporaryOrRealPos);
            (view.multiMinX, view.multiMinY, view.multiMaxX, view.multiMaxY) = (minX - x, minY - y, maxX - x, maxY - y);
        }
    }

    protected virtual void OnPlacedComplete()
    {
    }

    protected virtual SEClips GetMoveSe() => SEClips.BuildMove;

    protected virtual bool IsPlayMoveSe() => IsMainSelected();

    private VectorFixedPoint2 GetLeftTop() => Map.GetLeftTopFixedPointPositionFromMapPosition(TemporaryOrRealPos);

    private void OnBeginTouch(TouchWrapper touch)
    {
        if (!GameEnvironment.CanTouchMapElement || !SceneObject.ActiveInHierarchy || !IsSelected() || !IsGrabbed())
            return;
        beforeMovingPos = temporaryPos;
        keepsSelection = WasJustSelected;
        TouchSystem.FieldMode = TouchSystem.TFieldMode.MOVE;
        foreach (var view in FieldComponent!.SelectedMapElements)
        {
            view.touchedOutside = view != this;
            view.dragInitialDiff = TouchSystem.FieldTouchPos - view.GetLeftTop() - HalfStep;
            FieldComponent.UpdatePlaceTiles(view.MapElement!);
        }
        TouchSystem.Invalidate(0);
    }

    /// <summary>
    /// Returns whether the touch is on the element. A touch on another element in front of it doesn't count, unless the player is still looking for a
    /// place for this one.
    /// </summary>
    private bool IsGrabbed() => temporaryPos >= 0 || MapElement!.IsNotPurchased() ? IsUnderTouch() : IsFrontmostUnderTouch();

    private void FollowFinger()
    {
        TemporaryMove(ForceWithinMap(TouchSystem.LastTouchPos - dragInitialDiff));
        UpdatePosition(true);
        RefreshBoxes();
        // The rest is done only once per drag, when the touched element reaches another cell.
        if (touchedOutside || temporaryPos == beforeMovingPos)
            return;
        if (selectedState != SelectedElementState.Moved && TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE)
            SafeUIUtils.SafeHide(GetCurrentGroupButtonView());
        selectedState = SelectedElementState.Moved;
        beforeMovingPos = -1;
        touchedOutside = true;
        ShowAllDisplayBoxes();
    }

    /// <summary>Limits the position so that the whole selection stays on the map.</summary>
    private VectorFixedPoint2 ForceWithinMap(VectorFixedPoint2 pos) => new(
        pos.x.Clamp(FixedPoint.Create(-multiMinX), FixedPoint.Create(Map.Width - multiMaxX)),
        pos.y.Clamp(FixedPoint.Create(-multiMinY), FixedPoint.Create(Map.Height - multiMaxY)));

    /// <summary>Moves the view to the position for an element with that centre. Returns false if the view is already there.</summary>
    private bool MoveView(VectorFixedPoint2 center, bool playSE)
    {
        var position = FieldComponent!.GetMapElementWorldPosition(center);
        if ((position - Transform.Position).LengthSquared() <= MinSquaredDistance)
            return false;
        Transform.Position = position;
        if (playSE && IsPlayMoveSe())
            SoundManager.PlayCommonSE(GetMoveSe());
        return true;
    }
}
