using Tovari.Engine;

namespace Tovari;

/// <summary>Choosing elements by touch, walls also several at a time, and the row of buttons for the one that is chosen.</summary>
public partial class MapElementComponent
{
    private bool isSelectionInitialized;
    protected bool disableTouchFlag;
    private double chosenAt = double.NegativeInfinity;

    public SelectedElementState selectedState { get; private set; }

    /// <summary>How far a touch has come with the element.</summary>
    public enum SelectedElementState
    {
        None,
        Began,
        Moved,
        Ended,
    }

    internal static Action<MapElementComponent> OpenVisitorButtons { get; set; } = null!;

    /// <summary>What the player does now may be the second click of two, which takes nothing back.</summary>
    private bool IsJustChosen => TouchMeaning.IsSecondClick(chosenAt);

    public bool IsSelected() => FieldComponent.Exists() && FieldComponent.SelectedMapElements.Contains(this);

    public bool IsSelected(MapElement target) => FieldComponent.Exists() && FieldComponent.SelectedMapElements.Exists(view => view.MapElement == target);

    /// <summary>Chosen first, and so the one whose buttons are shown.</summary>
    public bool IsMainSelected() => FieldComponent.Exists() && FieldComponent.SelectedMapElements is [var first, ..] && first == this;

    /// <summary>Walls can be chosen together.</summary>
    public bool IsMultiSelectable() => MapElement is { MapType: MapType.Wall } wall && !wall.IsNotPurchased();

    public void BuildModeSelect() => BuildModeSelectInternal(true);

    public void BuildModeSelectInternal(bool playSound)
    {
        // A view that gave way to the next level lasts until the end of the frame, and a tap may end in that.
        if (!this.Exists() || MapElement is not { } element || !FieldComponent.Exists() || disableTouchFlag || Session.IsDetailsOnly && element.MapType != MapType.HQ)
            return;
        // The same touch must neither choose nor drag anything else.
        TouchSystem.TouchAvailable = false;
        chosenAt = Time.SeenNow;
        RegisterMapElementComponent(this, false);
        CreateHoverButton();
        TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
        selectedState = SelectedElementState.Began;
        TouchSystem.Invalidate(0);
        FieldComponent.SelectedMapElements.ForEach(static view => view.StartAnimation());
        TemporaryMove(element.GetLeftTopPosition());
        if (playSound)
            SoundManager.PlayBuildingSE(element, BuildingSEType.Touch);
    }

    /// <param name="multiSelectable">Adds it to the others wherever it stands.</param>
    public void RegisterMapElementComponent(MapElementComponent mapElementComponent, bool multiSelectable)
    {
        var selected = FieldComponent!.SelectedMapElements;
        if (mapElementComponent.IsSelected())
            return;
        var joins = mapElementComponent.IsMultiSelectable() && !Session.IsAccessLimited
            && (multiSelectable || mapElementComponent.IsAdjoiningSelectableElement())
            && selected.TrueForAll(view => mapElementComponent.CanJoin(view));
        if (!joins)
            FieldComponent.Deselect();
        FieldComponent.AddSelectMapElements(mapElementComponent);
        UpdateMultiSelectionDifferences();
    }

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

    /// <summary>Whether the touch lies on the element, where the player holds it.</summary>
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

    /// <summary>Whether the touch lies on the element or its picture, whatever else may stand before it.</summary>
    internal bool IsUnderTouch() => IsCoordWithinBase()
        || SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.VisiblePicture is { } picture && picture.ShowsAt(TouchSystem.MeantPixel);

    /// <summary>Whether the touch means this element. Players tap what they see, and high buildings hide the ground of others.</summary>
    protected bool IsTouched() => IsUnderTouch()
        && FieldComponent!.Field.MapElements.TrueForAll(other => other.Component is not MapElementComponent view || !view.IsBefore(this) || !view.IsUnderTouch());

    /// <summary>The row of buttons that is open for the selection, whoever opened it.</summary>
    public GUIGroupButtonView? GetCurrentGroupButtonView()
        => GroupButtonView ?? (FieldComponent!.SelectedMapElements is { Count: > 1 } all
            ? all.Find(static view => view.GroupButtonView != null)?.GroupButtonView : null);

    /// <summary>Whether to show the buttons of the element. If not, those that are open are closed.</summary>
    public bool ClearAndCheckIfSelectedForGroupButton()
    {
        if (ShouldDisplayGroupButton())
            return true;
        CloseGroupButtons();
        return false;
    }

    /// <summary>On the field of another player all elements have the same buttons. True when this is such a field.</summary>
    public bool NormalizeVisitorGroupButtons()
    {
        if (!Session.IsAccessLimited)
            return false;
        if (ShouldDisplayGroupButton() && GroupButtonView != null || !ClearAndCheckIfSelectedForGroupButton())
            return true;
        OpenVisitorButtons(this);
        return true;
    }

    public virtual void NormalizeGroupButtons()
    {
    }

    /// <summary>Chooses the element when the touch lies on it.</summary>
    protected virtual void ConfirmSelect()
    {
        if (!TouchSystem.IsSelectionOrMoveAvailable() || !IsTouched())
            return;
        var element = MapElement!;
        if (element.MapType == MapType.Obstacle && Session.IsAccessLimited
            || Session.IsReplayMode && element is HQ or Trap)
            return;
        VKUIElementComponentNGUI.CountTap(TouchSystem.GetSafeTouchFromId(0).position, isSpent: false);
        BuildModeSelectInternal(true);
    }

    protected virtual bool ShouldDisplayGroupButton() => IsMainSelected();

    protected virtual bool IsGroupButtonUpToDate() => true;

    /// <summary>For elements that always have the same kind of row: it is there exactly while the element is chosen, unless it must be made anew.</summary>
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

    private bool IsBefore(MapElementComponent other)
    {
        var (own, its) = (GetCenterPositionTemporaryOrReal(), other.GetCenterPositionTemporaryOrReal());
        return own.x + own.y < its.x + its.y;
    }

    private void OnEndTouch(TouchWrapper touch)
    {
        // A pull is one also where the view didn't follow it, as somebody spoke or the game waited for an answer.
        if (InterfaceTouch.Of(touch.fingerId) is { IsPull: true } or { WasBeyondTap: true } || TouchMeaning.IsZooming)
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
            if (IsJustChosen && IsUnderTouch())
                return;
        }
        else
        {
            TouchSystem.FieldMode = TouchSystem.TFieldMode.SELECTION;
            if (IsUnderTouch() || BackgroundMode.IsEnabled)
                return;
            if (IsMultiSelectable() && IsTouchOnWall())
            {
                // That wall decides whether it joins.
                touchedOutside = true;
                return;
            }
        }
        EndMovement(true);
    }

    /// <summary>Asks the views: where a wall was that the player holds, there is none to touch.</summary>
    private bool IsTouchOnWall()
        => FieldComponent!.Field.MapElements.Any(static element => element is Wall { Component: MapElementComponent view } && view.IsCoordWithinBase());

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

    /// <summary>A ground plan in steps of two cells.</summary>
    private readonly record struct EditableMapElementRect(int startX, int startY, int endX, int endY)
    {
        public static EditableMapElementRect Of(MapElement element)
        {
            element.GetLeftTopPosition(out var x, out var y);
            return new(x / 2, y / 2, (x + element.Width) / 2, (y + element.Height) / 2);
        }

        /// <summary>Whether they share a side; corners don't count.</summary>
        public bool JudgeAdjoining(EditableMapElementRect target)
            => (startX == target.endX || endX == target.startX) && startY < target.endY && endY > target.startY
                || (startY == target.endY || endY == target.startY) && startX < target.endX && endX > target.startX;
    }
}
