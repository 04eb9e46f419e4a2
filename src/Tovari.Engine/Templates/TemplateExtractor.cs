/*
 * Turns an object of the scene, with its components and children, into a tree of template nodes in
 * two passes. ReadObject walks the branch and records the node for each original; ReadFields then
 * reads the members of the components found, and ToTemplateValue converts each value. The
 * dictionary filled by the first pass decides in the second whether a reference leads into the
 * copy or stays on the original.
 */
using System.Collections;

namespace Tovari.Engine;

/// <summary>Creates a template from the current state of an object in the scene.</summary>
internal sealed class TemplateExtractor
{
    /// <summary>
    /// Transforms have no entry of their own; they are found through their SceneObject.
    /// </summary>
    private readonly Dictionary<EngineObject, TemplateNode> nodesByOriginal = new(ReferenceEqualityComparer.Instance);
    private readonly List<(Component From, TemplateComponent To)> components = [];

    public static Template Extract(SceneObject original)
    {
        var extractor = new TemplateExtractor();
        var root = new TemplateObject(original.Name);
        extractor.ReadObject(original, root);
        // After all objects and components are known, so that references between them can point into the copy.
        foreach (var (from, to) in extractor.components)
            extractor.ReadFields(from, from.GetType(), to.Fields);
        // The constructor numbers the nodes, so the tree must be complete by now. References hold
        // nodes, not indices, and can therefore be created earlier.
        return new Template(root);
    }

    private void ReadObject(SceneObject from, TemplateObject to)
    {
        nodesByOriginal.Add(from, to);
        to.Tag = from.Tag;
        to.Layer = from.Layer;
        to.Active = from.ActiveSelf;
        to.Position = from.Transform.LocalPosition;
        to.Rotation = from.Transform.LocalRotation;
        to.Scale = from.Transform.LocalScale;
        foreach (var component in from.Components)
        {
            // Position, rotation and scale already hold the transform's state, and a new object
            // brings its own transform.
            if (component is Transform || !component.Exists())
                continue;
            var copy = new TemplateComponent(component.GetType()) { Enabled = component.Enabled };
            to.Components.Add(copy);
            nodesByOriginal.Add(component, copy);
            components.Add((component, copy));
        }
        // AddChild passes on the parent's layer, which ReadObject then replaces with the child's
        // own.
        foreach (var child in from.Transform.Children)
            ReadObject(child.SceneObject, to.AddChild(child.Name));
    }

    private void ReadFields(object from, Type type, List<MemberValue> to)
    {
        foreach (var member in MemberTable.GetFor(type).CopiedMembers)
        {
            var valueType = MemberTable.GetValueType(member);
            // Event handlers aren't copied.
            if (valueType.IsAssignableTo(typeof(Delegate)) || MemberAccess.Find(type, member.Name) is not { } access)
                continue;
            to.Add(new MemberValue(access, ToTemplateValue(access.Get(from))));
        }
    }

    private TemplateValue ToTemplateValue(object? value)
    {
        switch (value)
        {
            // Without this case, a transform inside the branch would become a constant, and all
            // copies would point to the original's transform.
            case Transform transform when nodesByOriginal.TryGetValue(transform.SceneObject, out var owner):
                return new TemplateValue.Reference { Target = owner, IsTransform = true };
            case EngineObject it when nodesByOriginal.TryGetValue(it, out var part):
                return new TemplateValue.Reference { Target = part };
            // Converted item by item, so that each copy gets its own list: an int[] { 1, 2 }
            // becomes two constants.
            case IList list when TemplateValue.List.GetItemType(list.GetType()) != null:
                return new TemplateValue.List(list.GetType(), list.Cast<object?>().Select(ToTemplateValue).ToList());
            case not null when value.GetType().IsDefined(typeof(TemplateRecordAttribute), inherit: false):
                var fields = new List<MemberValue>();
                ReadFields(value, value.GetType(), fields);
                return new TemplateValue.Record(value.GetType(), fields);
            default:
                // Copies share this value, such as an object outside the branch or an int[,].
                return new TemplateValue.Constant(value);
        }
    }
}
