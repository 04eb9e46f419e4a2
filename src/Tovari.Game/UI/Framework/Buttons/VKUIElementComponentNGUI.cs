using Tovari.Engine;

namespace Tovari;

/// <summary>A part of a view that can be touched. Raises events for presses, clicks, holds, drags and flicks.</summary>
public partial class VKUIElementComponentNGUI : VKUIElementComponent, IPressHandler, IDragOverHandler, IDragStartHandler
{
    /// <summary>The object that is shown and hidden with the element, by default its own object. Its name identifies the element.</summary>
    public SceneObject? rootObject;

    public bool UseChangeAvailableFlickEvent;

    private bool pressedOnElem;

    /// <summary>Whether the current press can still become a hold.</summary>
    private bool holdingOnElem;

    /// <summary>Whether the element is being held: <see cref="HoldEvent"/> was raised, and the finger hasn't left the element.</summary>
    private bool hold;
    private bool draggableButton;
    private InterfaceTouch touch = InterfaceTouch.Current;
    private bool isEnoughFlickDistance;
    private FlickDirection cachedFlickDirection;
    private float? flickMagnitude;

    /// <summary>Whether all elements of this type ignore clicks. Currently never true.</summary>
    public static bool IsPauseClick => Shared.AreClicksPaused;

    private static SharedState Shared => World.Current.State<SharedState>();

    /// <summary>Whether a <see cref="VKUIButtonComponent"/> raises click events even while it is disabled. Other elements always do.</summary>
    public bool CallDisableButtonEvent { get; set; }

    /// <summary>
    /// Whether the element covers the whole screen and a tap on it continues a text. Drags on such an element aren't clicks, so that no text is
    /// skipped.
    /// </summary>
    public bool AdvancesTextOnTap { get; set; }

    public Label? MainLabel { get => field.Exists() ? field : null; set; }

    /// <summary>Text of the main label. Setting it shows the label.</summary>
    public override string Text
    {
        get => MainLabel?.Text ?? "";
        set
        {
            if (MainLabel is not { } label)
                return;
            label.SceneObject.SetActive(true);
            label.Text = value;
        }
    }

    public Color TextColor
    {
        get => MainLabel?.Color ?? new Color(0, 0, 0);
        set
        {
            if (MainLabel is { } label)
                label.Color = value;
        }
    }

    /// <summary>Whether the element is pressed, even if the finger has moved off it since.</summary>
    public bool pressed { get; private set; }

    /// <summary>Whether lifting the finger now can be a click.</summary>
    protected bool IsClickPending => pressedOnElem;

    /// <summary>Whether the element was in a list (<see cref="Scrollable"/>) when it was last pressed.</summary>
    protected bool IsInList => draggableButton;

    public bool IsPressedOrHold => pressedOnElem || hold;

    /// <summary>Whether <see cref="InterfaceTouch.Current"/> is over the element.</summary>
    public bool IsCurrentTouch => InterfaceTouch.Current.ObjectUnderFinger == SceneObject;

    public bool IsCurrentTouchAndPressed => pressed && IsCurrentTouch;

    /// <summary>Distance in pixels that the finger must move to flick this element.</summary>
    public float FlickMagnitude => flickMagnitude ?? VKUIElementUtils.FLICK_MAGNITUDE;

    internal SceneObject RootObjectOrSelf => rootObject.Exists() ? rootObject : SceneObject;

    public static void PauseClick(bool isPause) => Shared.AreClicksPaused = isPause;

    /// <summary>Clicks the element without a touch, for keyboard shortcuts.</summary>
    public void Click()
    {
        if (!IsPauseClick)
            CallClickEvent();
    }

    public void SetActiveMainLabel(bool isActive) => MainLabel?.SceneObject.SetActive(isActive);

    public void SetFlickMagnitudeByCenti(float centimetres) => flickMagnitude = UIUtils.GetScreenDistanceByCenti(centimetres);

    public void SetFlickMagnitudeDefault() => flickMagnitude = null;

    public override void Show() => RootObjectOrSelf.SetActive(true);

    public override void Hide() => RootObjectOrSelf.SetActive(false);

    public override void Destroy() => Scene.Destroy(RootObjectOrSelf);

    public override void FastUpdate()
    {
        if (hold && !touch.IsDown)
        {
            holdingOnElem = hold = false;
            CallHoldEndEvent();
            return;
        }
        if (holdingOnElem && touch.Age >= VKUIElementUtils.HOLD_TIME.TotalSeconds && IsEnabled)
            CallHoldEvent();
        if (UseChangeAvailableFlickEvent)
            UpdateAvailableFlick();
    }

    void IPressHandler.OnPress(bool isDown) => OnPress(isDown);

    void IDragOverHandler.OnDragOver() => OnDragOver();

    void IDragOverHandler.OnDragOut() => OnDragOut();

    void IDragStartHandler.OnDragStart() => OnDragStart();

    protected override void AwakeInternal()
    {
        if (!rootObject.Exists())
            rootObject = SceneObject;
        CreatedTime = Time.ClampedRealNow;
        actionCaller = SceneObject.GetComponent<VKUIActionCallerComponent>();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Ends the press, so that lifting the finger later is neither a click nor a flick.
        pressed = pressedOnElem = holdingOnElem = hold = false;
    }

    protected virtual void OnPress(bool isDown)
    {
        if (IsPauseClick)
        {
            // Resets the state when the finger is lifted. Otherwise the element would raise a hold without a finger on it.
            if (!isDown)
                pressed = pressedOnElem = holdingOnElem = false;
            return;
        }
        if (isDown)
            Press();
        else
            Release();
    }

    protected virtual void OnDragOut()
    {
        if (!IsCurrentTouchAndPressed)
            pressedOnElem = holdingOnElem = hold = false;
    }

    protected virtual void OnDragOver()
    {
        if (IsCurrentTouchAndPressed && !draggableButton)
            pressedOnElem = true;
    }

    /// <summary>Called when a drag begins on the element. If the element is in a list, the drag never ends in a click.</summary>
    protected virtual void OnDragStart()
    {
        DragEvent(this);
        if (draggableButton)
            pressedOnElem = holdingOnElem = false;
    }

    /// <summary>Called after <see cref="HoldEvent"/> was raised. Cancels the click if the event has more than the default handler.</summary>
    protected virtual void OnHold()
    {
        if (HoldEvent.GetActionCount() > 1)
            pressedOnElem = false;
    }

    protected virtual void OnHoldEnd()
    {
    }

    protected virtual void CallClickEvent()
    {
        LogClick();
        ClickEvent(this);
        if (actionCaller.Exists() && actionCaller.Enabled)
            actionCaller.OnClickInternal();
    }

    protected void CancelClick() => pressedOnElem = false;

    private void Press()
    {
        if (IsUnintendedClick(InterfaceTouch.Current.Position))
            return;
        var list = Scrollable.FindFor(SceneObject);
        draggableButton = list != null;
        // A touch on a list that still moves fast after a flick only stops it, and a second finger on the same element means a zoom. Neither is a
        // click.
        pressedOnElem = holdingOnElem = !pressed && list is not { IsGlidingFast: true };
        (pressed, touch) = (true, InterfaceTouch.Current);
        MouseDownEvent(this);
    }

    private void Release()
    {
        if (pressed)
        {
            if (TryGetFlick(touch, out var direction))
                FlickEvent(this, direction);
            else
                FlickCancelEvent(this);
        }
        if (pressedOnElem && IsCurrentTouch && !(AdvancesTextOnTap && touch.IsBeyondTapDistance))
        {
            RegisterClick(touch.Position, this, ignoresSecondTap: true);
            CallClickEvent();
        }
        MouseUpEvent(this);
        var wasHeld = hold;
        hold = pressed = pressedOnElem = holdingOnElem = false;
        if (wasHeld)
            CallHoldEndEvent();
    }

    /// <summary>Returns whether the finger is far enough from its start for a flick, and in which direction.</summary>
    internal bool TryGetFlick(InterfaceTouch finger, out FlickDirection direction)
    {
        var offset = finger.Offset;
        direction = MathF.Abs(offset.X) >= MathF.Abs(offset.Y)
            ? offset.X < 0 ? FlickDirection.LEFT : FlickDirection.RIGHT
            : offset.Y < 0 ? FlickDirection.DOWN : FlickDirection.UP;
        return offset.LengthSquared() >= FlickMagnitude * FlickMagnitude;
    }

    /// <summary>Raises <see cref="ChangeAvailableFlickEvent"/> when a flick becomes possible or impossible, or changes its direction.</summary>
    private void UpdateAvailableFlick()
    {
        var isEnough = TryGetFlick(touch, out var direction) && pressed;
        if (isEnough == isEnoughFlickDistance && (!isEnough || direction == cachedFlickDirection))
            return;
        if (isEnoughFlickDistance)
            ChangeAvailableFlickEvent(this, cachedFlickDirection, false);
        if (isEnough)
            ChangeAvailableFlickEvent(this, direction, true);
        (isEnoughFlickDistance, cachedFlickDirection) = (isEnough, direction);
    }

    private void CallHoldEvent()
    {
        LogHold();
        HoldEvent(this);
        (holdingOnElem, hold) = (false, true);
        OnHold();
    }

    private void CallHoldEndEvent()
    {
        LogHold();
        HoldEndEvent(this);
        OnHoldEnd();
    }

    private class SharedState
    {
        public bool AreClicksPaused { get; set; }

        public string LastClickLogName { get; set; } = "";
    }
}
