namespace Tovari.Engine;

/// <summary>An object of the scene. It has a name, a position, and components for its appearance and behaviour.</summary>
public sealed partial class SceneObject : EngineObject
{
    private string tag = "";

    public SceneObject(string name, Transform? parent = null) : this(name, parent, isOutsideTree: false)
    {
    }

    private SceneObject(string name, Transform? parent, bool isOutsideTree)
    {
        Name = name;
        World = World.Current;
        this.isOutsideTree = isOutsideTree;
        Transform = new Transform();
        components.Add(Transform);
        Transform.Attach(this);
        if (!isOutsideTree)
            Transform.Link(parent);
        if (parent != null)
        {
            Layer = parent.SceneObject.Layer;
            World.DestroyIfOwnerIsDestroyed(this, parent.SceneObject);
        }
        RefreshActivity();
    }

    public override string Name { get; set; }

    public World World { get; }

    public Transform Transform { get; }

    /// <summary>Prevents further warnings about objects and components that are created on this destroyed object.</summary>
    internal bool HasLoggedLateCreation { get; set; }

    /// <summary>The render layer, by which cameras select what they draw.</summary>
    public int Layer
    {
        get => Transform.Layer;
        set => Transform.Layer = value;
    }

    /// <summary>Whether the object stays when the scene is reloaded. Only has an effect on objects without a parent.</summary>
    public bool SurvivesReload { get; set; }

    public string Tag
    {
        get => tag;
        set
        {
            World.Tags.ChangeTag(this, tag, value);
            tag = value;
        }
    }

    /// <summary>
    /// Creates an object outside the scene tree. No hooks run on it until the caller has added its components and children and calls
    /// <see cref="AddToTree"/>.
    /// </summary>
    internal static SceneObject CreateOutsideTree(string name) => new(name, null, isOutsideTree: true);

    /// <summary>Adds an object from <see cref="CreateOutsideTree"/> to the scene tree and calls the hooks that are due in its branch.</summary>
    internal void AddToTree(Transform? parent)
    {
        isOutsideTree = false;
        Transform.Link(parent);
        if (parent != null)
            World.DestroyIfOwnerIsDestroyed(this, parent.SceneObject);
        RefreshActivity();
    }

    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children)
            child.SceneObject.SetLayerRecursively(layer);
    }

    /// <summary>Makes a destroyed object inactive and removes it from the tag index.</summary>
    internal void DeactivateAfterDestruction()
    {
        World.Tags.ChangeTag(this, tag, "");
        ActiveInHierarchy = false;
    }
}
