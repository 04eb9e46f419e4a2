namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public class GalleryTests
{
    [WindowFact]
    public void The_gallery_shows_every_widget()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery");
        Gallery.Show(world);
        for (var i = 0; i < 3; i++)
            window.Step();
        if (Environment.GetEnvironmentVariable("TOVARI_PICTURES") is { } folder)
            window.Capture(Path.Combine(folder, "gallery.png"));
    }
}
