/*
 * Opens the gallery in a window and plays Views.walk through it; a step that fails throws and so
 * fails the test.
 */
using Tovari.Engine;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

[Collection("Window")]
public class ViewWalkTests
{
    [WindowFact]
    public void Every_kind_of_view_can_be_walked_through()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Views");
        ViewGallery.Open(world);
        using var game = new WalkGame(world, window, Pictures.Folder, TextWriter.Null);
        Walk.Read(Path.Combine(AppContext.BaseDirectory, "Views", "Views.walk")).Run(game);
    }
}
