using Tovari.Engine;

namespace Tovari;

/// <summary>The part of a screen that takes touches and tells of presses, clicks, holds, drags and flicks.</summary>
public partial class VKUIElementComponentNGUI : VKUIElementComponent, IPressHandler, IDragOverHandler, IDragStartHandler
{
    /// <summary>What the element shows, hides and is known by; its own object unless the template says otherwise.</summary>
    public SceneObject? rootObject;

    /// <summary>Raise <see cref="ChangeAvailableFlickEvent"/> while the finger moves.</summary>
    public bool UseChangeAvailableFlickEvent;

    private bool pressedOnElem;
    private bool holdingOnElem;
    private bool hold;
    private bool draggableButton;
    private InterfaceTouch touch = InterfaceTouch.Current;
    private bool isEnoughFlickDistance;
    private FlickDirection cachedFlickDirection;
    private float? flickMagnitude;

    /// <summary>While true no element answers to presses and releases.</summary>
    public static bool IsPauseClick => Shared.IsPaused;

    private static SharedState Shared => World.Current.State<SharedState>();

    /// <summary>Lets a disabled element tell of clicks.</summary>
    public bool CallDisableButtonEvent { get; set; }

    /// <summary>Covers the whole screen, and a tap leads on to what nobody has read yet: a pull doesn't mean that.</summary>
    public bool TurnsPages { get; set; }

    /// <summary>Shows the element's text.</summary>
    public Label? MainLabel { get => field.Exists() ? field : null; set; }

    /// <summary>That of the main label. Setting it shows the label.</summary>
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

    /// <summary>A press on this element lasts.</summary>
    public bool pressed { get; private set; }

    /// <summary>Whether lifting the finger now would still be a click.</summary>
    protected bool IsClickArmed => pressedOnElem;

    /// <summary>Whether the element lies in a list that the finger can pull.</summary>
    protected bool IsInList => draggableButton;

    public bool IsPressedOrHold => pressedOnElem || hold;

    /// <summary>Whether the finger is over the element.</summary>
    public bool IsCurrentTouch => InterfaceTouch.Current.Over == SceneObject;

    public bool IsCurrentTouchAndPressed => pressed && IsCurrentTouch;

    public bool IsDragMove => touch.Way.Length() > VKUIElementUtils.MAX_HOLD_DISTANCE;

    /// <summary>Pixels that a finger must go to flick this element.</summary>
    public float FlickMagnitude => flickMagnitude ?? VKUIElementUtils.FLICK_MAGNITUDE;

    internal SceneObject RootOrOwn => rootObject.Exists() ? rootObject : SceneObject;

    public static void PauseClick(bool isPause) => Shared.IsPaused = isPause;

    /// <summary>What a finger would do, for keys that stand for a button.</summary>
    public void Click()
    {
        if (!IsPauseClick)
            CallClickEvent();
    }

    public void SetActiveMainLabel(bool isActive) => MainLabel?.SceneObject.SetActive(isActive);

    public void SetFlickMagnitudeByCenti(float centimetres) => flickMagnitude = UIUtils.GetScreenDistanceByCenti(centimetres);

    public void SetFlickMagnitudeDefault() => flickMagnitude = null;

    public override void Show() => RootOrOwn.SetActive(true);

    public override void Hide() => RootOrOwn.SetActive(false);

    public override void Destroy() => Scene.Destroy(RootOrOwn);

    public override void FastUpdate()
    {
        if (hold && !touch.IsDown)
        {
            holdingOnElem = hold = false;
            CallHoldEndEvent();
            return;
        }
        if (holdingOnElem)
        {
            if (touch.Age >= VKUIElementUtils.HOLD_TIME.TotalSeconds && IsEnabled)
                CallHoldEvent();
            if (holdingOnElem && draggableButton && IsDragMove)
                pressedOnElem = holdingOnElem = false;
        }
        if (UseChangeAvailableFlickEvent)
            TellAvailableFlick();
    }

    void IPressHandler.OnPress(bool isDown) => OnPress(isDown);

    void IDragOverHandler.OnDragOver() => OnDragOver();

    void IDragOverHandler.OnDragOut() => OnDragOut();

    void IDragStartHandler.OnDragStart() => OnDragStart();

    protected override void AwakeInternal()
    {
        if (!rootObject.Exists())
            rootObject = SceneObject;
        CreatedTime = Time.SeenNow;
        actionCaller = SceneObject.GetComponent<VKUIActionCallerComponent>();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // What is hidden under the finger gets no release that it could answer.
        pressed = pressedOnElem = holdingOnElem = hold = false;
    }

    protected virtual void OnPress(bool isDown)
    {
        if (IsPauseClick)
        {
            // Otherwise a hold would begin with no finger down.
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

    protected virtual void OnDragStart() => DragEvent(this);

    /// <summary>A hold that somebody listens to is no click any more.</summary>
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

    protected void DisarmClick() => pressedOnElem = false;

    private void Press()
    {
        if (IsLeftFromDoubleClick(InterfaceTouch.Current.Position))
            return;
        var list = Scrollable.Of(SceneObject);
        draggableButton = list != null;
        // Who puts his finger on a running list wants to stop it, and not what passes just then. Two fingers on one element want to zoom.
        pressedOnElem = holdingOnElem = !pressed && list is not { IsRunningOn: true };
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
        if (pressedOnElem && IsCurrentTouch && !(TurnsPages && touch.IsBeyondTap))
        {
            Count(touch.Position, this, isSpent: true);
            CallClickEvent();
        }
        MouseUpEvent(this);
        var wasHeld = hold;
        hold = pressed = pressedOnElem = holdingOnElem = false;
        if (wasHeld)
            CallHoldEndEvent();
    }

    /// <summary>Whether lifting that finger now would flick the element, and where to.</summary>
    internal bool TryGetFlick(InterfaceTouch finger, out FlickDirection direction)
    {
        var way = finger.Way;
        direction = MathF.Abs(way.X) >= MathF.Abs(way.Y)
            ? way.X < 0 ? FlickDirection.LEFT : FlickDirection.RIGHT
            : way.Y < 0 ? FlickDirection.DOWN : FlickDirection.UP;
        return way.LengthSquared() >= FlickMagnitude * FlickMagnitude;
    }

    /// <summary>Tells when the finger has come far enough for a flick, turns elsewhere, or comes back.</summary>
    private void TellAvailableFlick()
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
        public bool IsPaused { get; set; }

        public string LastTouchLog { get; set; } = "";
    }
}
