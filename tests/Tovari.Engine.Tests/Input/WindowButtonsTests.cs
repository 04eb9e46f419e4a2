namespace Tovari.Engine.Tests;

/// <summary>Writes what the library's own event handler writes, at the same time: between two frames.</summary>
[Trait("Needs", "Window")]
[Collection("Window")]
public class WindowButtonsTests
{
    private const uint MouseUp = 5;
    private const uint MouseDown = 6;
    private const uint TouchUp = 14;
    private const uint TouchDown = 15;

    [WindowFact]
    public void A_click_between_two_frames_begins_and_ends_like_a_slow_one()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Click", 64, 64);
        List<bool> held = [];
        Step();
        Step();

        Down();
        Up();
        Step();
        Step();
        Step();
        Assert.Equal([false, false, true, false, false], held);

        held.Clear();
        Down();
        Step();
        Step();
        // Let go and pressed again: two presses, not one long one.
        Up();
        Down();
        Step();
        Step();
        Up();
        Step();
        Step();
        Assert.Equal([true, true, false, true, false, false], held);

        void Step()
        {
            window.Step();
            held.Add(Input.IsButtonHeld(1));
        }
    }

    /// <summary>As when a frame takes long in the middle of a drag or a click, and the hand goes on.</summary>
    [WindowFact]
    public void A_button_goes_down_and_up_where_the_hand_was_then()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Stutter", 640, 400);
        using var mouse = new SystemMouse("Stutter");
        mouse.Move(50, 60);
        Assert.Equal([(false, 50, 60)], LookAt(1));

        mouse.Press(50, 60);
        mouse.Move(150, 130);
        mouse.Move(300, 200);
        Assert.Equal([(true, 50, 60), (true, 300, 200)], LookAt(2));
        mouse.Release(300, 200);
        mouse.Move(500, 300);
        Assert.Equal([(false, 300, 200), (false, 500, 300)], LookAt(2));

        mouse.Press(500, 300);
        mouse.Release(500, 300);
        mouse.Move(20, 30);
        Assert.Equal([(true, 500, 300), (false, 500, 300), (false, 20, 30)], LookAt(3));

        List<(bool IsHeld, int X, int Y)> LookAt(int frames)
        {
            // What the system sent is read at the end of this one.
            window.Step();
            List<(bool, int, int)> seen = [];
            for (; frames > 0; frames--)
            {
                window.Step();
                seen.Add((Input.IsButtonHeld(0), (int)MathF.Round(Input.MousePosition.X), (int)MathF.Round(Screen.Height - Input.MousePosition.Y)));
            }
            return seen;
        }
    }

    private static void Down()
    {
        WindowButtons.Play(MouseDown, 1);
        WindowButtons.Play(TouchDown, 1);
    }

    private static void Up()
    {
        WindowButtons.Play(MouseUp, 1);
        WindowButtons.Play(TouchUp, 1);
    }
}
