using System.Buffers;
using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The description of an object and its children, from which any number of copies can be created. Changes to a template apply to all copies that are
/// created afterwards.
/// </summary>
public sealed class Template : EngineObject
{
    internal Template(TemplateObject root)
    {
        Root = root;
        Root.AssignIndices(0);
    }

    public override string Name
    {
        get => Root.Name;
        set => Root.Name = value;
    }

    public string Tag
    {
        get => Root.Tag;
        set => Root.Tag = value;
    }

    /// <summary>The render layer of the topmost object.</summary>
    public int Layer
    {
        get => Root.Layer;
        set => Root.Layer = value;
    }

    internal TemplateObject Root { get; }

    public void SetLayerRecursively(int layer) => Root.SetLayerRecursively(layer);

    /// <summary>
    /// Parses a template. Throws a <see cref="ContentException"/> that lists mistakes with file and line. Correcting them can reveal others.
    /// </summary>
    public static Template Parse(string text, string file = "template", TemplateSources? sources = null)
    {
        sources ??= new TemplateSources();
        return TemplateBinder.Bind(TemplateExpander.Expand(SourceReader.Read(file, text), sources), sources: sources);
    }

    /// <summary>
    /// Creates the whole branch and sets all fields before it activates the objects, so that OnCreate sees complete objects. Position and
    /// rotation are in the world; if they are null, the template's own apply, relative to the parent.
    /// </summary>
    internal SceneObject Make(Transform? parent, Vector3? position = null, Quaternion? rotation = null)
    {
        var createdObjects = ArrayPool<EngineObject>.Shared.Rent(Root.Count);
        try
        {
            var root = SceneObject.CreateOutsideTree(Root.Name + "(Clone)");
            Build(Root, root, createdObjects);
            SetFields(Root, createdObjects);
            if (position is { } place)
                root.Transform.LocalPosition = parent == null ? place : parent.WorldToLocalPoint(place);
            if (rotation is { } turn)
                root.Transform.LocalRotation = parent == null ? turn : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * turn);
            root.AddToTree(parent);
            return root;
        }
        finally
        {
            ArrayPool<EngineObject>.Shared.Return(createdObjects, clearArray: true);
        }
    }

    private static void Build(TemplateObject from, SceneObject to, EngineObject[] createdObjects)
    {
        createdObjects[from.Index] = to;
        to.Layer = from.Layer;
        if (from.Tag.Length > 0)
            to.Tag = from.Tag;
        to.Transform.LocalPosition = from.Position;
        to.Transform.LocalRotation = from.Rotation;
        to.Transform.LocalScale = from.Scale;
        to.SetActive(from.Active);
        foreach (var component in from.Components)
        {
            var added = (Component)Activator.CreateInstance(component.Type, nonPublic: true)!;
            added.Enabled = component.Enabled;
            createdObjects[component.Index] = to.AddComponent(added);
        }
        foreach (var child in from.Children)
            Build(child, new SceneObject(child.Name, to.Transform), createdObjects);
    }

    private static void SetFields(TemplateObject from, EngineObject[] createdObjects)
    {
        foreach (var component in from.Components)
        {
            foreach (var field in component.Fields)
                field.Apply(createdObjects[component.Index], createdObjects);
        }
        foreach (var child in from.Children)
            SetFields(child, createdObjects);
    }
}
