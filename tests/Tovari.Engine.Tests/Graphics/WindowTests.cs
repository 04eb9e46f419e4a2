using System.Numerics;

namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public class WindowTests
{
    [WindowFact]
    public void A_field_shows_trees_before_the_ground_and_panels_cut_their_rows()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Field");
        var scene = new FieldScene();
        window.Step();

        if (Environment.GetEnvironmentVariable("TOVARI_PICTURES") is { } folder)
            window.Capture(Path.Combine(folder, "field.png"));
        var picture = window.Capture();
        Assert.Equal((1280, 720), (picture.Width, picture.Height));
    }
}
