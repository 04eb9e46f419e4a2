using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Notifies UI objects of touches and mouse movements. Calls all components of an object that implement a handler interface such as
/// <see cref="IPressHandler"/>, in their order. Only drags (<see cref="IDragHandler"/>) and the wheel (<see cref="IWheelHandler"/>) go to a single
/// component, the nearest one that accepts them.
/// </summary>
public sealed class InterfaceTouchDispatcher : WorldModule
{
    private readonly InterfaceTouch mouse = new(0, isMouse: true);

    /// <summary>The fingers by id. Mouse buttons other than the left one use these objects, too.</summary>
    private readonly InterfaceTouch[] fingers =
        [.. Enumerable.Range(0, InputDevices.MaxTouches).Select(static id => new InterfaceTouch(id, isMouse: false))];

    private InputDevices devices = null!;
    private SceneObject? hoveredObject;
    private SceneObject? selected;

    public InterfaceTouchDispatcher() => Current = mouse;

    /// <summary>
    /// Whether the UI can be touched. Doesn't affect cameras with <see cref="TouchCamera.AlwaysOn"/>. If this is set to false, an object that is
    /// already pressed still receives the release, but no click.
    /// </summary>
    public bool Enabled { get; set; } = true;

    /// <summary>See <see cref="InterfaceTouch.Current"/>.</summary>
    public InterfaceTouch Current { get; private set; }

    /// <summary>The object under the mouse; null if there is none. Not updated while the left mouse button is held.</summary>
    public SceneObject? HoveredObject => hoveredObject.Exists() ? hoveredObject : null;

    /// <summary>
    /// The selected object. Each press selects the pressed object, or null outside the UI. A text field receives typed text while it is selected.
    /// </summary>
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
            // A handler of the old object may have selected another object.
            if (selected == value)
                Notify<ISelectHandler>(value, static h => h.OnSelect(true));
        }
    }

    /// <summary>Returns the state of the finger with this id or, if there is no such finger, of the mouse button with this number.</summary>
    public InterfaceTouch GetTouch(int id) => id == 0 && !IsActiveInCurrentFrame(fingers[0]) ? mouse : fingers[id];

    /// <summary>
    /// Returns whether the finger, or the left mouse button (id 0), was put down on the UI. Still true in the frame of its release, then false.
    /// </summary>
    public bool StartedOnInterface(int id) => GetTouch(id) is { StartedOnInterface: true } touch && IsActiveInCurrentFrame(touch);

    /// <summary>Returns the object that would receive a touch at this pixel; null if there is none.</summary>
    public SceneObject? Find(Vector2 pixel) => Find(pixel, out _);

    private bool IsActiveInCurrentFrame(InterfaceTouch touch) => touch.LastActiveFrame == World.Clock.FrameCount;

    private SceneObject? Find(Vector2 pixel, out Camera? camera)
    {
        var cameras = World.Module<Drawing>().Cameras;
        // The camera that draws last is in front.
        for (var i = cameras.Count - 1; i >= 0; i--)
        {
            camera = cameras[i];
            if (camera.SceneObject.GetComponent<TouchCamera>() is { IsEnabledInScene: true } touches
                && (Enabled || touches.AlwaysOn) && touches.Find(pixel) is { } found)
                return found;
        }
        camera = null;
        return null;
    }

    protected internal override void Attach()
    {
        devices = World.Module<InputDevices>();
        // Also while touches are disabled: during a cut-in, the mouse wheel must not zoom the field behind a button.
        devices.IsCoveredByUI = pixel => World.Module<Drawing>().Cameras.Any(camera => camera.SceneObject.GetComponent<TouchCamera>()?.Find(pixel) != null);
        World.AddToStage(FrameStage.Touches, Step);
    }

    private void Step()
    {
        for (var i = 0; i < devices.Touches.Count; i++)
        {
            var touch = devices.Touches[i];
            UpdateTouch(fingers[touch.Id], touch.Position, touch.Phase);
        }
        var button = devices.Button(0);
        if (button.IsActive)
            UpdateTouch(mouse, devices.MousePosition, button.Phase);
        // The UI ignores other mouse buttons. Their state is only updated for code outside the UI.
        for (var id = 1; id < fingers.Length; id++)
        {
            if (!devices.Button(id).IsActive || IsActiveInCurrentFrame(fingers[id]))
                continue;
            var touch = devices.GetTouch(id);
            fingers[id].Update(touch.Position, touch.Phase);
        }
        if (!mouse.IsDown)
            Hover();
        // OnWheel handles the movement itself, or returns false to pass it on to the next component.
        if (devices.ScrolledNotches != 0)
            FindAcceptingHandler<IWheelHandler>(mouse.ObjectUnderFinger, handler => handler.OnWheel(devices.ScrolledNotches));
        RemoveDestroyedObjects();
    }

    /// <summary>
    /// Removes references to touched or selected objects that were destroyed. Otherwise a single button could keep its whole closed screen in memory.
    /// </summary>
    private void RemoveDestroyedObjects()
    {
        (hoveredObject, selected) = (HoveredObject, Selected);
        foreach (var finger in fingers)
            finger.RemoveDestroyedObjects();
    }

    /// <summary>Distance that a finger must move to start a drag, in centimetres.</summary>
    public const float TapDistance = 0.25f;

    private void UpdateTouch(InterfaceTouch touch, Vector2 position, TouchPhase phase)
    {
        Current = touch;
        touch.Update(position, phase);
        touch.LastActiveFrame = World.Clock.FrameCount;
        Camera? camera = null;
        var over = phase == TouchPhase.Canceled ? null : Find(position, out camera);
        if (phase == TouchPhase.Began)
        {
            touch.Camera = camera;
            Press(touch, over);
            return;
        }
        UpdateObjectUnderFinger(touch, over);
        // A cancelled touch returns to its start. This is no movement of the finger, and a list must not follow it.
        if (touch.Position != touch.PreviousPosition && phase != TouchPhase.Canceled)
            Drag(touch, touch.Position - touch.PreviousPosition);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled)
            Release(touch, phase == TouchPhase.Canceled);
    }

    private void Press(InterfaceTouch touch, SceneObject? it)
    {
        (touch.IsDown, touch.IsDrag, touch.StartedOnInterface) = (true, false, it != null);
        touch.Pressed = touch.ObjectUnderFinger = it;
        touch.DragHandler = FindAcceptingHandler<IDragHandler>(it, static handler => handler.AcceptsDrags);
        Selected = it;
        Notify<IPressHandler>(it, static h => h.OnPress(true));
        CallIfExists(touch.DragHandler, static handler => handler.OnGrab());
    }

    private static void UpdateObjectUnderFinger(InterfaceTouch touch, SceneObject? over)
    {
        var last = touch.ObjectUnderFinger;
        if (last == over)
            return;
        touch.ObjectUnderFinger = over;
        if (touch.Pressed == null)
            return;
        Notify<IDragOverHandler>(last, static h => h.OnDragOut());
        Notify<IDragOverHandler>(over, static h => h.OnDragOver());
    }

    private static void Drag(InterfaceTouch touch, Vector2 movement)
    {
        if (!touch.IsDrag)
        {
            if (Vector2.Distance(touch.Start, touch.Position) <= TapDistance * Screen.PixelsPerCentimetre)
                return;
            touch.IsDrag = true;
            Notify<IDragStartHandler>(touch.Pressed, static h => h.OnDragStart());
        }
        CallIfExists(touch.DragHandler, handler => handler.OnDrag(movement));
    }

    private static void Release(InterfaceTouch touch, bool canceled)
    {
        var (pressed, over) = (touch.Pressed, touch.ObjectUnderFinger);
        // If the finger drags nothing, a release over the pressed object is a click, even if the finger has moved.
        var isClick = pressed != null && pressed == over && !touch.DragsObject;
        CallIfExists(touch.DragHandler, static handler => handler.OnRelease());
        Notify<IPressHandler>(pressed, static h => h.OnPress(false));
        if (isClick)
            Notify<IClickHandler>(pressed, static h => h.OnClick());
        else if (pressed != null && pressed != over && touch.IsDrag && !canceled)
            Notify<IDropHandler>(over, h => h.OnDrop(pressed));
        (touch.IsDown, touch.Pressed, touch.DragHandler) = (false, null, null);
    }

    private void Hover()
    {
        mouse.Position = devices.MousePosition;
        var over = mouse.ObjectUnderFinger = Find(mouse.Position);
        var last = hoveredObject;
        if (last == over)
            return;
        (Current, hoveredObject) = (mouse, over);
        Notify<IHoverHandler>(last, static h => h.OnHover(false));
        Notify<IHoverHandler>(over, static h => h.OnHover(true));
    }

    /// <summary>
    /// Returns the nearest component on or above the object that accepts the drag or the wheel; null if there is none. Replaces each
    /// <see cref="DragForwarder"/> by its target.
    /// </summary>
    private static T? FindAcceptingHandler<T>(SceneObject? from, Func<T, bool> accepts) where T : class
    {
        for (var at = from?.Transform; at != null; at = at.Parent)
        {
            foreach (var component in at.SceneObject.Components.ToArray())
            {
                var candidate = component is DragForwarder forwarder ? forwarder.Target : component;
                if (!component.IsEnabledInScene || candidate is not T handler || candidate is not { IsEnabledInScene: true })
                    continue;
                var isAccepted = false;
                Guard.Run(handler, t => isAccepted = accepts(t));
                if (isAccepted)
                    return handler;
            }
        }
        return null;
    }

    private static void Notify<T>(SceneObject? it, Action<T> notify) where T : class
    {
        if (!it.Exists())
            return;
        // Copies the list, because handlers may add or destroy components.
        var handlers = ListPool<T>.Rent();
        it.GetComponents(handlers);
        foreach (var handler in handlers)
            CallIfExists(handler, notify);
        ListPool<T>.Return(handlers);
    }

    private static void CallIfExists<T>(T? handler, Action<T> notify) where T : class
    {
        if ((handler as Component).Exists())
            Guard.Run(handler!, notify);
    }
}
