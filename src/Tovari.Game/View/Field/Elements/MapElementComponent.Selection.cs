using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Selects elements when they are tapped, and opens the row of buttons of the main selected one. Several walls can be selected together.
/// </summary>
public partial class MapElementComponent
{
    private bool isSelectionInitialized;
    protected bool disableTouchFlag;
    private double selectionTime = double.NegativeInfinity;

    public SelectedElementState selectedState { get; private set; }

    /// <summary>The state of the element's selection: not selected, selected, dragged or placed.</summary>
    public enum SelectedElementState
    {
        None,
        Began,
        Moved,
        Ended,
    }

    /// <summary>Set by <c>ScreenBinding</c>, because this layer can't reference screens.</summary>
    internal static Action<MapElementComponent> OpenVisitorButtons { get; set; } = null!;

    /// <summary>Whether a click now may be the second one of a double click, which must not end the selection.</summary>
    private bool WasJustSelected => GestureRecognizer.IsSecondClick(selectionTime);

    public bool IsSelected() => FieldComponent.Exists() && FieldComponent.SelectedMapElements.Contains(this);

    public bool IsSelected(MapElement target) => FieldComponent.Exists() && FieldComponent.SelectedMapElements.Exists(view => view.MapElement == target);

    /// <summary>Returns whether the element was selected first, so that its buttons are shown.</summary>
    public bool IsMainSelected() => FieldComponent.Exists() && FieldComponent.SelectedMapElements is [var first, ..] && first == this;

    /// <summary>Returns whether the element can be selected together with others. Only bought walls can.</summary>
    public bool IsMultiSelectable() => MapElement is { MapType: MapType.Wall } wall && !wall.IsNotPurchased();

    public void BuildModeSelect() => BuildModeSelectInternal(true);

    /// <summary>Selects the element and shows its buttons, not only in build mode.</summary>
    public void BuildModeSelectInternal(bool playSound)
    {
        // Until the end of the frame, taps still reach a view that an upgrade has replaced.
        if (!this.Exists() || MapElement is not { } element || !FieldComponent.Exists() || disableTouchFlag || Session.IsDetailsOnly && element.MapType != MapType.HQ)
            return;
        // The same touch must not select another element.
        TouchSystem.TouchAvailable = false;
        selectionTime = Time.ClampedRealNow;
        RegisterMapElementComponent(this, false);
        CreateHoverButton();
        TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
        selectedState = SelectedElementState.Began;
        TouchSystem.Invalidate(0);
        FieldComponent.SelectedMapElements.ForEach(static view => view.StartAnimation());
        TemporaryMove(element.GetLeftTopPosition());
        // Not only in the next update: the view of a building that was just completed is drawn before.
        ToggleMovementArrowsVisible(true);
        if (playSound)
            SoundManager.PlayBuildingSE(element, BuildingSEType.Touch);
    }

    /// <summary>Selects an element. Deselects the others if they can't be selected together with it.</summary>
    /// <param name="multiSelectable">Whether to add the element to the selection even if it isn't next to a selected one.</param>
    public void RegisterMapElementComponent(MapElementComponent mapElementComponent, bool multiSelectable)
    {
        var selected = FieldComponent!.SelectedMapElements;
        if (mapElementComponent.IsSelected())
            return;
        var canJoinSelection = mapElementComponent.IsMultiSelectable() && !Session.IsAccessLimited
            && (multiSelectable || mapElementComponent.IsAdjoiningSelectableElement())
            && selected.TrueForAll(view => mapElementComponent.CanJoin(view));
        if (!canJoinSelection)
            FieldComponent.Deselect();
        FieldComponent.AddSelectMapElements(mapElementComponent);
        UpdateMultiSelectionDifferences();
    }

    /// <summary>Ends the dragging of elements. Deselects this element only if <paramref name="isDeselecting"/> is set.</summary>
    public void DeregisterMapElementComponent(bool isDeselecting)
    {
        if (isDeselecting)
        {
            FieldComponent!.RemoveSelectMapElements(this);
            UpdateMultiSelectionDifferences();
            ToggleMovementArrowsVisible(false);
        }
        TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
    }

    /// <summary>Returns whether the touch is on the ground of the element, at the position where it is shown.</summary>
    public bool IsCoordWithinBase()
    {
        if (!TouchSystem.IsFieldTouchInside(0))
            return false;
        if (MapElement is not { } element)
        {
            DebugLog.LogError("Called IsCoordWithinBase when MapElement == null");
            return false;
        }
        var (touch, from) = (TouchSystem.FieldTouchPos, GetLeftTop());
        return touch.x >= from.x && touch.y >= from.y && touch.x <= from.x + element.Width && touch.y <= from.y + element.Height;
    }

    /// <summary>Returns whether the touch is on the ground or the picture of the element, even if another element is in front of it.</summary>
    internal bool IsUnderTouch() => IsCoordWithinBase()
        || SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.VisiblePicture is { } picture && picture.IsVisibleAt(TouchSystem.TargetPixel);

    /// <summary>Returns whether the element is the frontmost one under the touch. Pictures of high buildings can hide the ground of others.</summary>
    protected bool IsFrontmostUnderTouch() => IsUnderTouch()
        && FieldComponent!.Field.MapElements.TrueForAll(other => other.Component is not MapElementComponent view || !view.IsInFrontOf(this) || !view.IsUnderTouch());

    /// <summary>Returns the open row of buttons of the selection, even if another selected element has opened it.</summary>
    public GUIGroupButtonView? GetCurrentGroupButtonView()
        => GroupButtonView ?? (FieldComponent!.SelectedMapElements is { Count: > 1 } all
            ? all.Find(static view => view.GroupButtonView != null)?.GroupButtonView : null);

    /// <summary>Returns whether to show the buttons of the element. If not, closes open ones.</summary>
    public bool ClearAndCheckIfSelectedForGroupButton()
    {
        if (ShouldDisplayGroupButton())
            return true;
        CloseGroupButtons();
        return false;
    }

    /// <summary>
    /// Where access is limited, for example on the field of another player, shows only an information button for the selected element. Returns
    /// whether access is limited.
    /// </summary>
    public bool NormalizeVisitorGroupButtons()
    {
        if (!Session.IsAccessLimited)
            return false;
        if (ShouldDisplayGroupButton() && GroupButtonView != null || !ClearAndCheckIfSelectedForGroupButton())
            return true;
        OpenVisitorButtons(this);
        return true;
    }

    /// <summary>Opens or closes the element's row of buttons to match the selection.</summary>
    public virtual void NormalizeGroupButtons()
    {
    }

    /// <summary>Called after a tap on the field. Selects the element if it was tapped.</summary>
    protected virtual void ConfirmSelect()
    {
        if (!TouchSystem.IsSelectionOrMoveAvailable() || !IsFrontmostUnderTouch())
            return;
        var element = MapElement!;
        if (element.MapType == MapType.Obstacle && Session.IsAccessLimited
            || Session.IsReplayMode && element is HQ or Trap)
            return;
        VKUIElementComponentNGUI.RegisterTap(TouchSystem.GetSafeTouchFromId(0).position, ignoresSecondTap: false);
        BuildModeSelectInternal(true);
    }

    protected virtual bool ShouldDisplayGroupButton() => IsMainSelected();

    protected virtual bool IsGroupButtonUpToDate() => true;

    /// <summary>
    /// For elements whose row of buttons always has the type <typeparamref name="T"/>, returns whether the open row matches the selection. If
    /// <see cref="forceUpdateGroupButton"/> is set, returns false once for the main selected element.
    /// </summary>
    protected bool IsGroupButtonUpToDate<T>() where T : GUIGroupButtonView
    {
        if (!IsMainSelected())
            return GroupButtonView == null;
        if (!forceUpdateGroupButton)
            return GroupButtonView is T;
        forceUpdateGroupButton = false;
        return false;
    }

    internal void OpenGroupButtons<T>(GUISharedViewAction<T> action) where T : GUIGroupButtonView, new()
    {
        GroupButtonView = action.View;
        action.Perform(SceneObject);
    }

    protected void CloseGroupButtons()
    {
        if (GroupButtonView is { IsDestroying: false } buttons)
            buttons.Close();
        GroupButtonView = null;
    }

    private void RefreshGroupButtons()
    {
        if (!NormalizeVisitorGroupButtons())
            NormalizeGroupButtons();
    }

    /// <summary>Compares x + y, which grows towards the top of the screen, so away from the viewer.</summary>
    internal bool IsInFrontOf(MapElementComponent other)
    {
        var (ownCenter, otherCenter) = (GetCenterPositionTemporaryOrReal(), other.GetCenterPositionTemporaryOrReal());
        return ownCenter.x + ownCenter.y < otherCenter.x + otherCenter.y;
    }

    private void OnEndTouch(TouchWrapper touch)
    {
        // A drag never selects an element, even if a conversation or a request to the server has kept the camera from following the finger.
        if (InterfaceTouch.Get(touch.fingerId) is { IsFieldDrag: true } or { WasBeyondTapDistance: true } or { IsCanceled: true } || GestureRecognizer.IsZooming)
            return;
        if (!GameEnvironment.CanTouchMapElement || !SceneObject.ActiveInHierarchy || !FieldComponent.Exists() || !Session.CanSelectBuildings
            || FieldComponent.SelectedMapElements.Exists(static view => view.MapElement!.RequiresPurchase()))
            return;
        if (!IsSelected())
        {
            ConfirmSelect();
            return;
        }
        if (Session.IsAccessLimited)
        {
            if (WasJustSelected && IsUnderTouch())
                return;
        }
        else
        {
            TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
            if (IsUnderTouch() || BackgroundMode.IsEnabled)
                return;
            if (IsMultiSelectable() && IsTouchOnWall())
            {
                // The touched wall handles this touch and may join the selection.
                touchedOutside = true;
                return;
            }
        }
        var selected = FieldComponent.SelectedMapElements.ToArray();
        FieldComponent.Deselect();
        // A misplaced element has returned to its old position. If the tap was there, it must not select the element again.
        if (Array.Exists(selected, static view => view.IsFrontmostUnderTouch()))
            TouchSystem.InvalidateCurrentPhase(0);
    }

    /// <summary>Returns whether a wall is touched. Uses the positions of the views, because the player may be moving some walls.</summary>
    private bool IsTouchOnWall()
        => FieldComponent!.Field.MapElements.Any(static element => element is Wall { Component: MapElementComponent view } && view.IsUnderTouch());

    /// <summary>Returns whether the element can be selected together with an element that is already selected.</summary>
    private bool CanJoin(MapElementComponent selected)
        => selected.MapElement!.MapType == MapElement!.MapType && selected.MapElement.MapPosition != MapElement.MapPosition
            && selected.IsTemporaryPositionValid();

    private bool IsAdjoiningSelectableElement()
    {
        if (MapElement == null)
            return false;
        var own = EditableMapElementRect.Of(MapElement);
        return FieldComponent!.SelectedMapElements.Exists(view => own.JudgeAdjoining(EditableMapElementRect.Of(view.MapElement!)));
    }

    /// <summary>The ground of an element in steps of two cells.</summary>
    private readonly record struct EditableMapElementRect(int startX, int startY, int endX, int endY)
    {
        public static EditableMapElementRect Of(MapElement element)
        {
            element.GetLeftTopPosition(out var x, out var y);
            return new(x / 2, y / 2, (x + element.Width) / 2, (y + element.Height) / 2);
        }

        /// <summary>Returns whether both rectangles share a side. A common corner isn't enough.</summary>
        public bool JudgeAdjoining(EditableMapElementRect target)
            => (startX == target.endX || endX == target.startX) && startY < target.endY && endY > target.startY
                || (startY == target.endY || endY == target.startY) && startX < target.endX && endX > target.startX;
    }
}
