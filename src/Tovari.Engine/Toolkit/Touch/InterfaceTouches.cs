using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Tells the objects of the interface what fingers and mouse do to them. All components of a touched object that
/// implement one of the small interfaces, such as <see cref="IPressHandler"/>, are told in their order.
/// </summary>
public sealed class InterfaceTouches : WorldModule
{
    private readonly InterfaceTouch mouse = new(0, isMouse: true);
    private readonly InterfaceTouch[] fingers =
        [.. Enumerable.Range(0, InputDevices.MostTouches).Select(static id => new InterfaceTouch(id, isMouse: false))];
    private InputDevices devices = null!;
    private SceneObject? hovered;
    private SceneObject? selected;

    public InterfaceTouches() => Current = mouse;

    /// <summary>
    /// Off, nothing on the interface can be touched; who is pressed already still gets the release, but no click.
    /// </summary>
    public bool Enabled { get; set; } = true;

    /// <summary>See <see cref="InterfaceTouch.Current"/>.</summary>
    public InterfaceTouch Current { get; private set; }

    /// <summary>The object that was last told that the mouse is over it.</summary>
    public SceneObject? Hovered => hovered.Exists() ? hovered : null;

    /// <summary>The object that keys are meant for: the last one pressed, unless it is set.</summary>
    public SceneObject? Selected
    {
        get => selected.Exists() ? selected : null;
        set
        {
            if (selected == value)
                return;
            var last = selected;
            selected = value;
            Notify<ISelectHandler>(last, static h => h.OnSelect(false));
            // The old one may have chosen yet another.
            if (selected == value)
                Notify<ISelectHandler>(value, static h => h.OnSelect(true));
        }
    }

    /// <summary>The finger of that id, or else the mouse button of that number.</summary>
    public InterfaceTouch TouchOf(int id) => id == 0 && !IsSeen(fingers[0]) ? mouse : fingers[id];

    /// <summary>
    /// Whether that finger, or mouse button 0, was put down on the interface: then the field leaves it alone, also in the
    /// frame in which it is lifted.
    /// </summary>
    public bool IsOnInterface(int id) => TouchOf(id) is { IsTaken: true } touch && IsSeen(touch);

    /// <summary>The object that a touch at that pixel would go to; null where the interface is open.</summary>
    public SceneObject? Find(Vector2 pixel) => Find(pixel, out _);

    private bool IsSeen(InterfaceTouch touch) => touch.SeenIn == World.Clock.FrameCount;

    private SceneObject? Find(Vector2 pixel, out Camera? camera)
    {
        var cameras = World.Module<Drawing>().Cameras;
        // What is drawn last is in front.
        for (var i = cameras.Count - 1; i >= 0; i--)
        {
            camera = cameras[i];
            if (camera.SceneObject.GetComponent<TouchCamera>() is { IsRunning: true } touches
                && (Enabled || touches.AlwaysOn) && touches.Find(pixel) is { } found)
                return found;
        }
        camera = null;
        return null;
    }

    protected internal override void Attach()
    {
        devices = World.Module<InputDevices>();
        devices.IsCovered = pixel => Find(pixel) != null;
        World.At(FrameStage.Touches, Step);
    }

    private void Step()
    {
        for (var i = 0; i < devices.Touches.Count; i++)
        {
            var touch = devices.Touches[i];
            Follow(fingers[touch.Id], touch.Position, touch.Phase);
        }
        var button = devices.Button(0);
        if (button.IsActive)
            Follow(mouse, devices.MousePosition, button.Phase);
        // The interface hears nothing of the other buttons, but the field does.
        for (var id = 1; id < fingers.Length; id++)
        {
            if (!devices.Button(id).IsActive || IsSeen(fingers[id]))
                continue;
            var touch = devices.TouchOf(id);
            fingers[id].Follow(touch.Position, touch.Phase);
        }
        if (!mouse.IsDown)
            Hover();
        if (devices.Scrolled != 0)
            FindTaker<IWheelTaker>(mouse.Over, taker => taker.OnWheel(devices.Scrolled));
        ForgetGone();
    }

    /// <summary>A closed screen would stay in memory with all its pictures as long as one of its buttons is remembered here.</summary>
    private void ForgetGone()
    {
        (hovered, selected) = (Hovered, Selected);
        foreach (var finger in fingers)
            finger.ForgetGone();
    }

    // From movements to notices. Handlers close windows and open others, so each notice goes to the components as they were
    // before it, and to none that is gone by then.

    /// <summary>A finger that moves no further than this is tapping, in centimetres.</summary>
    public const float TapDistance = 0.25f;

    private void Follow(InterfaceTouch touch, Vector2 position, TouchPhase phase)
    {
        Current = touch;
        touch.Follow(position, phase);
        touch.SeenIn = World.Clock.FrameCount;
        Camera? camera = null;
        var over = phase == TouchPhase.Canceled ? null : Find(position, out camera);
        if (phase == TouchPhase.Began)
        {
            touch.Camera = camera;
            Press(touch, over);
            return;
        }
        MoveOver(touch, over);
        // Nobody has pulled what is given up back to its start: a list would fly there.
        if (touch.Position != touch.Last && phase != TouchPhase.Canceled)
            Drag(touch, touch.Position - touch.Last);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled)
            Release(touch, phase == TouchPhase.Canceled);
    }

    private void Press(InterfaceTouch touch, SceneObject? it)
    {
        (touch.IsDown, touch.IsDrag, touch.IsTaken) = (true, false, it != null);
        touch.Pressed = touch.Over = it;
        touch.Taker = FindTaker<IDragTaker>(it, static taker => taker.TakesDrags);
        Selected = it;
        Notify<IPressHandler>(it, static h => h.OnPress(true));
        Tell(touch.Taker, static taker => taker.OnGrab());
    }

    private static void MoveOver(InterfaceTouch touch, SceneObject? over)
    {
        var last = touch.Over;
        if (last == over)
            return;
        touch.Over = over;
        if (touch.Pressed == null)
            return;
        Notify<IDragOverHandler>(last, static h => h.OnDragOut());
        Notify<IDragOverHandler>(over, static h => h.OnDragOver());
    }

    private static void Drag(InterfaceTouch touch, Vector2 way)
    {
        if (!touch.IsDrag)
        {
            if (Vector2.Distance(touch.Start, touch.Position) <= TapDistance * Screen.PixelsPerCentimetre)
                return;
            touch.IsDrag = true;
            Notify<IDragStartHandler>(touch.Pressed, static h => h.OnDragStart());
        }
        Tell(touch.Taker, taker => taker.OnDrag(way));
    }

    private static void Release(InterfaceTouch touch, bool canceled)
    {
        var (pressed, over) = (touch.Pressed, touch.Over);
        // Where nothing follows the finger, a hand that trembles on a button still means it.
        var isClick = pressed != null && pressed == over && !touch.Pulls;
        Tell(touch.Taker, static taker => taker.OnLetGo());
        Notify<IPressHandler>(pressed, static h => h.OnPress(false));
        if (isClick)
            Notify<IClickHandler>(pressed, static h => h.OnClick());
        else if (pressed != null && pressed != over && touch.IsDrag && !canceled)
            Notify<IDropHandler>(over, h => h.OnDrop(pressed));
        (touch.IsDown, touch.Pressed, touch.Taker) = (false, null, null);
    }

    private void Hover()
    {
        mouse.Position = devices.MousePosition;
        var over = mouse.Over = Find(mouse.Position);
        var last = hovered;
        if (last == over)
            return;
        (Current, hovered) = (mouse, over);
        Notify<IHoverHandler>(last, static h => h.OnHover(false));
        Notify<IHoverHandler>(over, static h => h.OnHover(true));
    }

    /// <summary>The nearest component, at or above the object, that takes it.</summary>
    private static T? FindTaker<T>(SceneObject? from, Func<T, bool> takes) where T : class
    {
        for (var at = from?.Transform; at != null; at = at.Parent)
        {
            foreach (var component in at.SceneObject.Components.ToArray())
            {
                var candidate = component is DragForwarder forwarder ? forwarder.Target : component;
                if (!component.IsRunning || candidate is not T taker || candidate is not { IsRunning: true })
                    continue;
                var taken = false;
                Guard.Run(taker, t => taken = takes(t));
                if (taken)
                    return taker;
            }
        }
        return null;
    }

    private static void Notify<T>(SceneObject? it, Action<T> notice) where T : class
    {
        if (!it.Exists())
            return;
        var handlers = ListPool<T>.Take();
        it.GetComponents(handlers);
        foreach (var handler in handlers)
            Tell(handler, notice);
        ListPool<T>.Give(handlers);
    }

    private static void Tell<T>(T? handler, Action<T> notice) where T : class
    {
        if ((handler as Component).Exists())
            Guard.Run(handler!, notice);
    }
}
