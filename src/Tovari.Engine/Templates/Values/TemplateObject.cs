using System.Numerics;

namespace Tovari.Engine;

/// <summary>An object of a template with its components and children.</summary>
internal sealed class TemplateObject(string name) : TemplateNode
{
    public string Name { get; set; } = name;

    public string Tag { get; set; } = "";

    public int Layer { get; set; }

    public bool Active { get; set; } = true;

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 Scale { get; set; } = Vector3.One;

    public TemplateObject? Parent { get; private init; }

    public TemplateObject Root => Parent?.Root ?? this;

    public List<TemplateComponent> Components { get; } = [];

    public List<TemplateObject> Children { get; } = [];

    /// <summary>Number of objects and components in the branch, set by <see cref="AssignIndices"/>.</summary>
    public int Count { get; private set; }

    public TemplateObject AddChild(string name)
    {
        var child = new TemplateObject(name) { Parent = this, Layer = Layer };
        Children.Add(child);
        return child;
    }

    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Children)
            child.SetLayerRecursively(layer);
    }

    /// <summary>Numbers all objects and components in the branch, beginning with <paramref name="next"/>. Returns the next free index.</summary>
    public int AssignIndices(int next)
    {
        Index = next++;
        foreach (var component in Components)
            component.SetIndex(next++);
        foreach (var child in Children)
            next = child.AssignIndices(next);
        Count = next - Index;
        return next;
    }
}
