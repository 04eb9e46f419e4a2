using System.Buffers;
using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// An object with its branch as it was written or copied, ready to be made any number of times. Changes to a template
/// count for everything made from it later.
/// </summary>
public sealed class Template : EngineObject
{
    internal Template(TemplateObject root)
    {
        Root = root;
        Root.Number(0);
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

    /// <summary>Reads a template from its text; mistakes come as a <see cref="ContentException"/> with file and line.</summary>
    public static Template Parse(string text, string file = "template", TemplateSources? sources = null)
    {
        sources ??= new TemplateSources();
        return TemplateBinder.Bind(TemplateExpander.Expand(SourceReader.Read(file, text), sources), sources: sources);
    }

    /// <summary>
    /// Builds the whole branch asleep, sets all fields, then wakes it under its parent: creation hooks see a complete
    /// object. A place and rotation are in the world; without them the template's own count within the parent.
    /// </summary>
    internal SceneObject Make(Transform? parent, Vector3? position = null, Quaternion? rotation = null)
    {
        var made = ArrayPool<EngineObject>.Shared.Rent(Root.Count);
        try
        {
            var root = SceneObject.Hold(Root.Name + "(Clone)");
            Build(Root, root, made);
            SetFields(Root, made);
            if (position is { } place)
                root.Transform.LocalPosition = parent == null ? place : parent.InverseTransformPoint(place);
            if (rotation is { } turn)
                root.Transform.LocalRotation = parent == null ? turn : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * turn);
            root.Release(parent);
            return root;
        }
        finally
        {
            ArrayPool<EngineObject>.Shared.Return(made, clearArray: true);
        }
    }

    private static void Build(TemplateObject from, SceneObject to, EngineObject[] made)
    {
        made[from.Index] = to;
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
            made[component.Index] = to.AddComponent(added);
        }
        foreach (var child in from.Children)
            Build(child, new SceneObject(child.Name, to.Transform), made);
    }

    private static void SetFields(TemplateObject from, EngineObject[] made)
    {
        foreach (var component in from.Components)
        {
            foreach (var field in component.Fields)
                field.Apply(made[component.Index], made);
        }
        foreach (var child in from.Children)
            SetFields(child, made);
    }
}
