using Tovari.Engine;

namespace Tovari.Desktop;

public static class Program
{
    public static void Main()
    {
        SceneNames.Define();
        using var world = new World();
        using var window = new GameWindow(world, "トヴァリ戦記");
        var assets = world.Module<AssetStore>();
        assets.OpenFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        world.LoadScene(_ => Scene.Instantiate(assets.Load<Template>("LocalData/Demo/Field")!));
        window.Run();
    }
}
