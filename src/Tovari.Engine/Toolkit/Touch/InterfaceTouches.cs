using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Tells the objects of the interface what fingers and mouse do to them. All components of a touched object that
/// implement one of the small interfaces, such as <see cref="IPressHandler"/>, are told in their order.
/// </summary>
public sealed partial class InterfaceTouches : WorldModule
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

    /// <summary>The finger of that id; for 0 the mouse unless there is such a finger in this frame.</summary>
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
}
