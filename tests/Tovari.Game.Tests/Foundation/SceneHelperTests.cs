using System.Numerics;

namespace Tovari;

public sealed class SceneHelperTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Named_searches_meet_the_object_itself_first_and_hidden_ones_on_request()
    {
        var root = new SceneObject("Panel");
        var hidden = new SceneObject("Button", root.Transform);
        var hiddenMark = hidden.AddComponent<Mark>();
        hidden.SetActive(false);
        var shownMark = new SceneObject("Button", root.Transform).AddComponent<Mark>();

        Assert.Same(shownMark, root.GetComponentInNamedChild<Mark>("Button"));
        Assert.Same(hiddenMark, root.GetComponentInNamedChild<Mark>("Button", includeInactive: true));
        Assert.Same(hiddenMark, hiddenMark.GetComponentInNamedChild<Mark>("Button", includeInactive: true));
        Assert.Null(root.GetComponentInNamedChild<Mark>("button"));
        Assert.Equal(2, root.FindGameObjectByName("Button").Count);
        Assert.Empty(hidden.FindGameObjectByName("Button"));
        Assert.Equal("Panel.Button", hidden.GetFullName());
    }

    [Fact]
    public void A_destroyed_component_is_replaced()
    {
        var it = new SceneObject("a");
        var old = it.GetOrAddComponent<Mark>();
        Assert.Same(old, it.GetOrAddComponent<Mark>());
        Scene.Destroy(old);
        Assert.NotSame(old, it.GetOrAddComponent<Mark>());
    }

    [Fact]
    public void A_new_parent_keeps_the_local_place()
    {
        var it = new SceneObject("a");
        it.Transform.LocalPosition = new Vector3(1, 2, 3);
        var parent = new SceneObject("p");
        parent.Transform.Position = new Vector3(50, 0, 0);
        GameObjectExtension.SetParent(it, parent);
        Assert.Equal(new Vector3(1, 2, 3), it.Transform.LocalPosition);
    }

    private sealed class Mark : Component;
}
