/*
 * Simulates fingers and keys and records which events reach the objects under them. Press, Move,
 * Lift and the key helpers hand an input to the devices and then step the world, so each input is
 * processed in a frame of its own. Probes write the events they receive to a shared log, which
 * shows their order across objects.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>
/// A user interface for simulated touches and keys. Touches use pixels from the screen's centre. At the initial screen size, one unit is one pixel.
/// </summary>
public abstract class TouchScene : ToolkitScene
{
    protected InputDevices Devices => World.Module<InputDevices>();

    protected InterfaceTouchDispatcher TouchDispatcher => World.Module<InterfaceTouchDispatcher>();

    /// <summary>The events that the probes received, in order.</summary>
    protected List<string> Log { get; } = [];

    /// <summary>Adds a widget that can be touched and writes its events to the log.</summary>
    protected Probe AddProbe(Component parent, string name, float x = 0, float y = 0, float width = 100, float height = 100)
    {
        var widget = AddColoredWidget(parent, Color.White, width, height);
        widget.SceneObject.Name = name;
        widget.Transform.LocalPosition = new Vector3(x, y, 0);
        // Without a collider, touches wouldn't find the widget.
        widget.SceneObject.AddComponent<BoxCollider>();
        var probe = widget.SceneObject.AddComponent<Probe>();
        // Replaces the probe's own list. A probe that a test adds itself needs this line too.
        probe.Log = Log;
        return probe;
    }

    protected void Press(float x, float y, int finger = 0)
    {
        Devices.PressFinger(finger, ToPixel(x, y));
        World.Step();
    }

    protected void Move(float x, float y, int finger = 0)
    {
        Devices.MoveFinger(finger, ToPixel(x, y));
        World.Step();
    }

    protected void Lift(int finger = 0)
    {
        Devices.LiftFinger(finger);
        World.Step();
    }

    protected void Tap(float x, float y)
    {
        Press(x, y);
        Lift();
    }

    /// <summary>Presses, moves the finger over several frames, and lifts it.</summary>
    protected void Drag(Vector2 from, Vector2 to, int frames = 5)
    {
        Press(from.X, from.Y);
        for (var i = 1; i <= frames; i++)
        {
            // Starts at 1, as Press has already covered the starting point. From -40 to 40 in five
            // frames, x is -24, -8, 8, 24 and 40.
            var at = Vector2.Lerp(from, to, (float)i / frames);
            Move(at.X, at.Y);
        }
        Lift();
    }

    protected void PressAndReleaseKey(Key key)
    {
        // Press and release are in separate frames, so that the key is seen as held in between.
        Devices.PressKey(key);
        World.Step();
        Devices.ReleaseKey(key);
        World.Step();
    }

    protected void Run(float seconds)
    {
        // Counts 60 frames per second and rounds up: 0.01 seconds still run one frame.
        for (var i = 0; i < seconds * 60; i++)
            World.Step();
    }

    /// <summary>
    /// Pixels count from a corner: at a screen width of 800, x = -100 becomes 300.
    /// </summary>
    protected static Vector2 ToPixel(float x, float y) => new Vector2(x, y) + new Vector2(Screen.Width, Screen.Height) / 2;

    protected sealed class Probe : Component, IPressHandler, IClickHandler, IHoverHandler, ISelectHandler, IDragStartHandler,
        IDragOverHandler, IDropHandler
    {
        public List<string> Log { get; set; } = [];

        public Action? Clicked { get; set; }

        void IPressHandler.OnPress(bool isDown) => Record(isDown ? "down" : "up");

        void IClickHandler.OnClick()
        {
            // Recorded before the callback, so the click is in the log even if the callback throws
            // or destroys the object.
            Record("click");
            Clicked?.Invoke();
        }

        void IHoverHandler.OnHover(bool isOver) => Record(isOver ? "hover" : "leave");

        void ISelectHandler.OnSelect(bool isSelected) => Record(isSelected ? "select" : "deselect");

        void IDragStartHandler.OnDragStart() => Record("drag");

        void IDragOverHandler.OnDragOver() => Record("over");

        void IDragOverHandler.OnDragOut() => Record("out");

        void IDropHandler.OnDrop(SceneObject dragged) => Record($"got {dragged.Name}");

        /// <summary>
        /// An entry reads like "A down", with the object's name first.
        /// </summary>
        private void Record(string notice) => Log.Add($"{Name} {notice}");
    }
}
