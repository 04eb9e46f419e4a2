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
