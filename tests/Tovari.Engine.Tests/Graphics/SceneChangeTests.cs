namespace Tovari.Engine.Tests;

public class SceneChangeTests
{
    [Fact]
    public void Nothing_is_shown_between_two_scenes_until_the_next_one_draws()
    {
        using var stage = new Stage();
        var drawing = stage.World.Module<Drawing>();
        stage.World.LoadScene(static _ => new SceneObject("Camera").AddComponent<Camera>().Size = 3.6f);
        stage.Add(1);
        Assert.False(IsBetweenScenes());
        Scene.Reload();
        Assert.True(IsBetweenScenes());
        Assert.True(IsBetweenScenes());
        stage.Add(2);
        Assert.False(IsBetweenScenes());

        bool IsBetweenScenes()
        {
            stage.World.Step();
            return drawing.IsBetweenScenes;
        }
    }
}
