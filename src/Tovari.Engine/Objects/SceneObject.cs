namespace Tovari.Engine;

/// <summary>A thing in the world: a name, a place, and components that give it looks and behaviour.</summary>
public sealed partial class SceneObject : EngineObject
{
    private string tag = "";

    public SceneObject(string name, Transform? parent = null) : this(name, parent, held: false)
    {
    }

    private SceneObject(string name, Transform? parent, bool held)
    {
        Name = name;
        World = World.Current;
        this.held = held;
        Transform = new Transform();
        components.Add(Transform);
        Transform.Attach(this);
        if (!held)
            Transform.Link(parent);
        if (parent != null)
        {
            Layer = parent.SceneObject.Layer;
            World.ShareEnd(this, parent.SceneObject);
        }
        RefreshActivity();
    }

    public override string Name { get; set; }

    public World World { get; }

    public Transform Transform { get; }

    /// <summary>Whether the log knows that something was made on this object after its end.</summary>
    internal bool IsHaunted { get; set; }

    /// <summary>The render layer: cameras choose what they draw by it.</summary>
    public int Layer
    {
        get => Transform.Layer;
        set => Transform.Layer = value;
    }

    /// <summary>True for an object that a reload of the scene leaves alone.</summary>
    public bool SurvivesReload { get; set; }

    public string Tag
    {
        get => tag;
        set
        {
            World.Tags.Move(this, tag, value);
            tag = value;
        }
    }

    /// <summary>
    /// An object outside the tree whose components don't wake. Whoever builds it sets its fields and children,
    /// then calls <see cref="Release"/>.
    /// </summary>
    internal static SceneObject Hold(string name) => new(name, null, held: true);

    /// <summary>Puts a held object under its parent and wakes it and its branch.</summary>
    internal void Release(Transform? parent)
    {
        held = false;
        Transform.Link(parent);
        if (parent != null)
            World.ShareEnd(this, parent.SceneObject);
        RefreshActivity();
    }

    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children)
            child.SceneObject.SetLayerRecursively(layer);
    }

    /// <summary>The end of a destroyed object: nobody finds it by its tag, and it counts as inactive.</summary>
    internal void Leave()
    {
        World.Tags.Move(this, tag, "");
        ActiveInHierarchy = false;
    }
}
