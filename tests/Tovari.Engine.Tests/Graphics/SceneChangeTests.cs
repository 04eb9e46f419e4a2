namespace Tovari.Engine.Tests;

public class SceneChangeTests
{
    [Fact]
    public void Nothing_is_shown_between_two_scenes_until_the_next_one_draws()
    {
        using var scene = new SampleScene();
        var drawing = scene.World.Module<Drawing>();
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
