namespace Tovari.Engine;

/// <summary>An object of the scene. It has a name, a position, and components for its appearance and behaviour.</summary>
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

    /// <summary>Whether the log has reported that something was created on this object after its destruction.</summary>
    internal bool HasLoggedLateCreation { get; set; }

    /// <summary>The render layer, by which cameras select what they draw.</summary>
    public int Layer
    {
        get => Transform.Layer;
        set => Transform.Layer = value;
    }

    /// <summary>Whether the object stays when the scene is reloaded.</summary>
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
    /// Creates an object outside the scene tree, on which no hooks run. The caller adds components and children, then calls
    /// <see cref="Release"/>.
    /// </summary>
    internal static SceneObject Hold(string name) => new(name, null, held: true);

    /// <summary>Adds an object from <see cref="Hold"/> to the scene tree and activates it with its branch.</summary>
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

    /// <summary>Makes a destroyed object inactive and removes its tag.</summary>
    internal void Leave()
    {
        World.Tags.Move(this, tag, "");
        ActiveInHierarchy = false;
    }
}
