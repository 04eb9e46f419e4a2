/*
 * Checks that a reload counts as being between scenes for as long as nothing but an empty camera
 * view exists. The local function steps one frame before it reads the flag, so each assertion
 * stands for one frame.
 */
namespace Tovari.Engine.Tests;

public class SceneChangeTests
{
    [Fact]
    public void IsBetweenScenes_is_true_from_a_reload_until_the_new_scene_draws()
    {
        using var scene = new SampleScene();
        var drawing = scene.World.Module<Drawing>();
        // This scene has a camera but no sprite, so after the reload nothing is drawn until
        // Add(2).
        scene.World.LoadScene(static _ => new SceneObject("Camera").AddComponent<Camera>().Size = 3.6f);
        scene.Add(1);
        Assert.False(IsBetweenScenes());
        Scene.Reload();
        Assert.True(IsBetweenScenes());
        Assert.True(IsBetweenScenes());
        scene.Add(2);
        Assert.False(IsBetweenScenes());

        bool IsBetweenScenes()
        {
            scene.World.Step();
            return drawing.IsBetweenScenes;
        }
    }
}
