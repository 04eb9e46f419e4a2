/*
 * Shows a gallery screen in a new world with its own window, then plays the walk file of the same
 * name, which must lie beside the test program, and discards the text output.
 */
using Tovari.Engine;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

[Collection("Window")]
public class GalleryWalkTests
{
    [WindowTheory]
    [InlineData("Gallery")]
    [InlineData("TouchGallery")]
    [InlineData("MotionGallery")]
    public void The_galleries_can_be_walked_through(string screen)
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery");
        Gallery.Show(world, screen);
        var file = Path.Combine(AppContext.BaseDirectory, screen + ".walk");
        using var game = new WalkGame(world, window, Pictures.Folder, TextWriter.Null);
        Walk.Read(file).Run(game);
    }
}
