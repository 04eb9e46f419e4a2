using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Dragging what is chosen. Everything moves together, in steps of two cells and within the map, and one command tells the
/// model when it is put down where it may stand.
/// </summary>
public partial class MapElementComponent
{
    private const float LeastStep = 0.001f;

    /// <summary>Makes what is held go to the place nearest to the hand, and not to the one before it.</summary>
    private static readonly VectorFixedPoint2 HalfStep = new(1, 1);

    private int temporaryPos = -1;
    private int beforeMovingPos = -1;
    private VectorFixedPoint2 dragInitialDiff;
    private bool touchedOutside = true;

    /// <summary>A tap would take the choice back, but this touch is none, or the second click of two.</summary>
    private bool staysChosen;
    private int multiMinX;
    private int multiMinY;
    private int multiMaxX;
    private int multiMaxY;

    /// <summary>Where the player holds the element; −1 where it stands.</summary>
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

    private bool IsHeld => TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE && IsSelected();

    private Map Map => FieldComponent!.Field.Map;

    /// <summary>Moves on with the finger; without one the movement ends.</summary>
    /// <param name="manual">Another element of the selection has noticed the end and passes it on.</param>
    /// <param name="valid">Whether all may stand where they are now.</param>
    public void UpdateForMove(bool manual, bool valid)
    {
        // Two fingers zoom the field, though the first may have come down on what is chosen.
        if (!TouchMeaning.IsZooming && TouchSystem.FieldTouchPos != new VectorFixedPoint2(-1, -1))
        {
            FollowFinger();
            return;
        }
        staysChosen |= TouchMeaning.IsZooming;
        var field = FieldComponent!;
        if (!manual)
        {
            // A quick hand lets go in the frame in which it still moves.
            field.SelectedMapElements.ForEach(static view => view.FollowFinger());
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
            // What isn't bought yet stays in the hand, with its own buttons.
            if (MapElement!.IsNotPurchased())
            {
                field.UpdatePlaceTiles(MapElement);
                return;
            }
            EndMovement(isDeselecting: !touchedOutside && !staysChosen);
            if (!touchedOutside)
                return;
        }
        if (!manual)
        {
            if (selectedState == SelectedElementState.Ended)
                SoundManager.PlayCommonSE(SEClips.BuildMoveEnd);
            else if (selectedState == SelectedElementState.Moved)
                SoundManager.PlayCommonSE(SEClips.BuildMoveCancel);
        }
        if (valid)
            SafeUIUtils.SafeShow(GetCurrentGroupButtonView());
    }

    /// <summary>Puts the element down, or back when it can't stay.</summary>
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

    /// <summary>Only at home. What isn't bought yet is moved without a word to the server, who learns of it with the purchase.</summary>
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
        // People find their way around the new places at once.
        FieldComponent.Field.ReachableMap.UpdateMoveForBuildMode([.. selected.Select(static view => view.MapElement!)], command.OldPosition, command.NewPosition);
        if (IsSelectionPurchased())
            Session.ExecutePlayerCommand(command, false);
        else
            command.Execute(Player.Instance!);
    }

    public bool NeedMoveCommand() => FieldComponent!.SelectedMapElements.Exists(static view => !view.ValidPlacement());

    public bool IsSelectionPurchased() => FieldComponent!.SelectedMapElements.TrueForAll(static view => !view.MapElement!.IsNotPurchased());

    /// <summary>The element stands where it is shown.</summary>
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

    /// <summary>Holds the element over another cell; −1 gives it back to its own.</summary>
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

    /// <summary>Brings the picture to the element.</summary>
    public void UpdatePosition(bool playSE)
    {
        if (!FieldComponent.Exists())
            return;
        if (Session.IsBuildMode)
            SpriteComponent?.ForceFront(TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE && IsSelected());
        if (!Show(GetCenterPositionTemporaryOrReal(), playSE))
            return;
        if (temporaryPos < 0)
            FieldComponent.UpdatePlaceTiles(MapElement!);
        TryUpdatePurchaseBuildingHoverButtonState();
    }

    /// <summary>Shows the element at a corner that may lie outside the map.</summary>
    public void SetOutOfBoundsPosition(VectorFixedPoint2 pos, bool playSE)
    {
        if (FieldComponent.Exists() && Show(MapElement!.GetCenterPosition(pos), playSE))
            FieldComponent.UpdatePlaceTiles(MapElement);
    }

    /// <summary>Finds how far the selection reaches beyond each of its elements.</summary>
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
        if (!GameEnvironment.CanTouchMapElement || !SceneObject.ActiveInHierarchy || !IsSelected() || !IsUnderTouch())
            return;
        beforeMovingPos = temporaryPos;
        staysChosen = IsJustChosen;
        TouchSystem.FieldMode = TouchSystem.TFieldMode.MOVE;
        foreach (var view in FieldComponent!.SelectedMapElements)
        {
            view.touchedOutside = view != this;
            view.dragInitialDiff = TouchSystem.FieldTouchPos - view.GetLeftTop() - HalfStep;
            FieldComponent.UpdatePlaceTiles(view.MapElement!);
        }
        TouchSystem.Invalidate(0);
    }

    private void FollowFinger()
    {
        TemporaryMove(ForceWithinMap(TouchSystem.LastTouchPos - dragInitialDiff));
        UpdatePosition(true);
        RefreshBoxes();
        if (touchedOutside || temporaryPos == beforeMovingPos)
            return;
        if (selectedState != SelectedElementState.Moved && TouchSystem.FieldMode == TouchSystem.TFieldMode.MOVE)
            SafeUIUtils.SafeHide(GetCurrentGroupButtonView());
        selectedState = SelectedElementState.Moved;
        beforeMovingPos = -1;
        touchedOutside = true;
        ShowAllDisplayBoxes();
    }

    /// <summary>So that nothing of the selection leaves the map.</summary>
    private VectorFixedPoint2 ForceWithinMap(VectorFixedPoint2 pos) => new(
        pos.x.Clamp(FixedPoint.Create(-multiMinX), FixedPoint.Create(Map.Width - multiMaxX)),
        pos.y.Clamp(FixedPoint.Create(-multiMinY), FixedPoint.Create(Map.Height - multiMaxY)));

    /// <summary>False when the picture is there already.</summary>
    private bool Show(VectorFixedPoint2 center, bool playSE)
    {
        var place = FieldComponent!.GetMapElementWorldPosition(center);
        if ((place - Transform.Position).LengthSquared() <= LeastStep)
            return false;
        Transform.Position = place;
        if (playSE && IsPlayMoveSe())
            SoundManager.PlayCommonSE(GetMoveSe());
        return true;
    }
}
