using Tovari.Engine;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

[Collection("Window")]
public class GalleryWalkTests
{
    [WindowFact]
    public void The_gallery_of_the_toolkit_can_be_walked_through()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery");
        Gallery.Show(world);
        var file = Path.Combine(AppContext.BaseDirectory, "Gallery.walk");
        using var stage = new Stage(world, window, Path.Combine(AppContext.BaseDirectory, "pictures"), TextWriter.Null);
        Walk.Read(file).Run(stage);
    }
}
