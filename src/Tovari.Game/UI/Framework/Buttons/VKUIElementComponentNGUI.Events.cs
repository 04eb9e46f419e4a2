namespace Tovari;

/// <summary>
/// Events of the element. Each event always has a handler that does nothing, so that raising it needs no null check. The tutorial can replace the
/// handlers during a step, and restores them afterwards.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    private static readonly Action<VKUIElementComponent> DoNothing = static _ => { };

    private VKUIActionCallerComponent? actionCaller;
    private Handlers? savedHandlers;

    public event Action<VKUIElementComponent> MouseDownEvent = DoNothing;
    public event Action<VKUIElementComponent> MouseUpEvent = DoNothing;
    public event Action<VKUIElementComponent> ClickEvent = DoNothing;
    public event Action<VKUIElementComponent> DragEvent = DoNothing;
    public event Action<VKUIElementComponent> HoldEvent = DoNothing;
    public event Action<VKUIElementComponent> HoldEndEvent = DoNothing;

    /// <summary>Raised when the finger is lifted, if it is far enough from where it was put down.</summary>
    public event Action<VKUIElementComponent, FlickDirection> FlickEvent = static (_, _) => { };

    public event Action<VKUIElementComponent> FlickCancelEvent = DoNothing;

    /// <summary>
    /// Raised with true when lifting the finger would cause a flick in that direction, and with false when it no longer would. Requires
    /// <see cref="UseChangeAvailableFlickEvent"/>.
    /// </summary>
    public event Action<VKUIElementComponent, FlickDirection, bool> ChangeAvailableFlickEvent = static (_, _, _) => { };

    protected bool HasClickHandler => ClickEvent != DoNothing;

    public override void ClearEvents()
    {
        base.ClearEvents();
        SetHandlers(new Handlers());
    }

    public override void CacheEvents()
    {
        base.CacheEvents();
        savedHandlers = new Handlers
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
        SetHandlers(savedHandlers ?? new Handlers());
        savedHandlers = null;
    }

    private void SetHandlers(Handlers handlers)
    {
        MouseDownEvent = handlers.MouseDown;
        MouseUpEvent = handlers.MouseUp;
        ClickEvent = handlers.Click;
        DragEvent = handlers.Drag;
        HoldEvent = handlers.Hold;
        HoldEndEvent = handlers.HoldEnd;
        FlickEvent = handlers.Flick;
        FlickCancelEvent = handlers.FlickCancel;
        ChangeAvailableFlickEvent = handlers.ChangeAvailableFlick;
    }

    private class Handlers
    {
        public Action<VKUIElementComponent> MouseDown { get; init; } = DoNothing;
        public Action<VKUIElementComponent> MouseUp { get; init; } = DoNothing;
        public Action<VKUIElementComponent> Click { get; init; } = DoNothing;
        public Action<VKUIElementComponent> Drag { get; init; } = DoNothing;
        public Action<VKUIElementComponent> Hold { get; init; } = DoNothing;
        public Action<VKUIElementComponent> HoldEnd { get; init; } = DoNothing;
        public Action<VKUIElementComponent, FlickDirection> Flick { get; init; } = static (_, _) => { };
        public Action<VKUIElementComponent> FlickCancel { get; init; } = DoNothing;
        public Action<VKUIElementComponent, FlickDirection, bool> ChangeAvailableFlick { get; init; } = static (_, _, _) => { };
    }
}
