namespace Tovari;

/// <summary>
/// Events of the element. Each event always has a handler that does nothing, so that raising it needs no null check. The tutorial removes the
/// handlers during a step and restores them afterwards.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    private static readonly Action<VKUIElementComponent> Nobody = static _ => { };

    private VKUIActionCallerComponent? actionCaller;
    private Handlers? kept;

    public event Action<VKUIElementComponent> MouseDownEvent = Nobody;
    public event Action<VKUIElementComponent> MouseUpEvent = Nobody;
    public event Action<VKUIElementComponent> ClickEvent = Nobody;
    public event Action<VKUIElementComponent> DragEvent = Nobody;
    public event Action<VKUIElementComponent> HoldEvent = Nobody;
    public event Action<VKUIElementComponent> HoldEndEvent = Nobody;

    /// <summary>Raised when the finger is lifted, if it is far enough from where it was put down.</summary>
    public event Action<VKUIElementComponent, FlickDirection> FlickEvent = static (_, _) => { };

    public event Action<VKUIElementComponent> FlickCancelEvent = Nobody;

    /// <summary>
    /// Raised during a touch, with true when lifting the finger would cause a flick in that direction, and with false when it no longer would.
    /// </summary>
    public event Action<VKUIElementComponent, FlickDirection, bool> ChangeAvailableFlickEvent = static (_, _, _) => { };

    protected bool HasClickHandler => ClickEvent != Nobody;

    public override void ClearEvents()
    {
        base.ClearEvents();
        SetHandlers(new Handlers());
    }

    public override void CacheEvents()
    {
        base.CacheEvents();
        kept = new Handlers
        {
            MouseDown = MouseDownEvent,
            MouseUp = MouseUpEvent,
            Click = ClickEvent,
            Drag = DragEvent,
            Hold = HoldEvent,
            HoldEnd = HoldEndEvent,
            Flick = FlickEvent,
            FlickCancel = FlickCancelEvent,
            ChangeAvailableFlick = ChangeAvailableFlickEvent,
        };
    }

    public override void RevertCache()
    {
        base.RevertCache();
        SetHandlers(kept ?? new Handlers());
        kept = null;
    }

    private void SetHandlers(Handlers from)
    {
        MouseDownEvent = from.MouseDown;
        MouseUpEvent = from.MouseUp;
        ClickEvent = from.Click;
        DragEvent = from.Drag;
        HoldEvent = from.Hold;
        HoldEndEvent = from.HoldEnd;
        FlickEvent = from.Flick;
        FlickCancelEvent = from.FlickCancel;
        ChangeAvailableFlickEvent = from.ChangeAvailableFlick;
    }

    private class Handlers
    {
        public Action<VKUIElementComponent> MouseDown { get; init; } = Nobody;
        public Action<VKUIElementComponent> MouseUp { get; init; } = Nobody;
        public Action<VKUIElementComponent> Click { get; init; } = Nobody;
        public Action<VKUIElementComponent> Drag { get; init; } = Nobody;
        public Action<VKUIElementComponent> Hold { get; init; } = Nobody;
        public Action<VKUIElementComponent> HoldEnd { get; init; } = Nobody;
        public Action<VKUIElementComponent, FlickDirection> Flick { get; init; } = static (_, _) => { };
        public Action<VKUIElementComponent> FlickCancel { get; init; } = Nobody;
        public Action<VKUIElementComponent, FlickDirection, bool> ChangeAvailableFlick { get; init; } = static (_, _, _) => { };
    }
}
