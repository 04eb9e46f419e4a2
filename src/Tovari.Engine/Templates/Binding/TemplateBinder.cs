using System.Numerics;

namespace Tovari.Engine;

/// <summary>Resolves the names of classes, fields and objects in an expanded template.</summary>
internal sealed class TemplateBinder : ValueBinder
{
    /// <summary>Maximum number of object names in the message about a wrong reference.</summary>
    private const int MaxListedNames = 12;

    private static readonly string[] ObjectFieldNames = ["name", "pos", "rot", "scale", "active", "tag", "layer"];

    /// <summary>References to objects. They are resolved after the whole template was read, because they can point to later objects.</summary>
    private readonly List<PendingReference> pendingReferences = [];

    private readonly List<(TemplateComponent Component, SourcePlace Place)> components = [];
    private TemplateObject current = null!;
    private TemplateSources? sources;

    private sealed record PendingReference(TemplateValue.Reference Value, Type Type, string Text, SourcePlace Place, TemplateObject From);

    /// <param name="sources">The parts that the template can use, to suggest names after a spelling mistake.</param>
    public static Template Bind(SourceElement root, IAssetCatalog? assets = null, TemplateSources? sources = null)
    {
        var binder = new TemplateBinder { Assets = assets, sources = sources };
        var top = new TemplateObject(root["name"] ?? root.Name);
        binder.BindObject(root, top);
        foreach (var reference in binder.pendingReferences)
            binder.ResolveReference(reference);
        // Only while content is built: templates in tests may omit fields that they don't need.
        if (assets != null)
            binder.components.ForEach(binder.CheckRequiredFields);
        if (binder.Mistakes.Count > 0)
            throw new ContentException(binder.Mistakes);
        return new Template(top);
    }

    private void BindObject(SourceElement element, TemplateObject it)
    {
        current = it;
        if (element.Text.Length > 0)
            ReportMistake(element.Place, "TMP16", $"An object can't contain text such as \"{element.Text}\". Write the text in a field.");
        var mainComponent = element.Name == "Object" ? null : AddComponent(element.Name, element.Place, it);
        foreach (var attribute in element.Attributes)
        {
            if (TrySetObjectField(it, mainComponent, attribute))
                continue;
            if (mainComponent != null)
                BindAttribute(mainComponent.Type, attribute, mainComponent.Fields);
            else if (element.Name == "Object")
                ReportUnknownField("An object", attribute.Name, attribute.Place, ObjectFieldNames, attribute.Part);
        }
        // Child objects last: binding them changes the current object, from which references to other objects are resolved.
        foreach (var child in element.Children.Where(c => !char.IsUpper(c.Name[0])))
            BindComponentOrField(child, it, mainComponent);
        foreach (var child in element.Children.Where(c => char.IsUpper(c.Name[0])))
            BindObject(child, it.AddChild(child["name"] ?? child.Name));
    }

    private void BindComponentOrField(SourceElement element, TemplateObject it, TemplateComponent? mainComponent)
    {
        if (element.Name == "set")
        {
            ReportMistake(element.Place, "TMP06", "<set> changes the content of a part or nested template and is only allowed inside one");
            return;
        }
        if (element.Name[0] != '_')
        {
            if (mainComponent != null)
                BindElement(mainComponent.Type, element, mainComponent.Fields);
            else
                ReportMistake(element.Place, "TMP11", $"An object has no field {element.Name}. Elements of child objects begin with a capital letter, elements of components with an underscore.");
            return;
        }
        if (AddComponent(element.Name[1..], element.Place, it) is not { } component)
            return;
        foreach (var attribute in element.Attributes)
        {
            if (attribute.Name == "enabled")
                component.Enabled = Read(attribute, true);
            else
                BindAttribute(component.Type, attribute, component.Fields);
        }
        foreach (var field in element.Children)
            BindElement(component.Type, field, component.Fields);
    }

    private TemplateComponent? AddComponent(string name, SourcePlace place, TemplateObject it)
    {
        if (TemplateTypes.FindComponent(name) is not { } type)
        {
            ReportMistake(place, "TMP10", $"{name} is neither a component nor a part{Spelling.FormatSuggestion(name, [.. TemplateTypes.ComponentNames, .. sources?.PartNames ?? []])}");
            return null;
        }
        var component = new TemplateComponent(type);
        it.Components.Add(component);
        components.Add((component, place));
        return component;
    }

    private void CheckRequiredFields((TemplateComponent Component, SourcePlace Place) it)
    {
        var missing = MemberTable.GetFor(it.Component.Type).RequiredMembers.Where(field => !it.Component.Fields.Exists(set => set.Member.FirstMember == field)).ToArray();
        if (missing.Length > 0)
            ReportMistake(it.Place, "TMP17", $"{it.Component.Type.Name} needs a value for {string.Join(", ", missing.Select(static field => field.Name))}");
    }

    private bool TrySetObjectField(TemplateObject it, TemplateComponent? mainComponent, SourceAttribute attribute)
    {
        switch (attribute.Name)
        {
            case "name":
                it.Name = attribute.Value;
                return true;
            case "tag":
                it.Tag = attribute.Value;
                return true;
            case "layer":
                it.Layer = ReadLayer(attribute);
                return true;
            case "active":
                it.Active = Read(attribute, true);
                return true;
            case "enabled" when mainComponent != null:
                mainComponent.Enabled = Read(attribute, true);
                return true;
            case "pos":
                it.Position = Read(attribute, Vector3.Zero);
                return true;
            case "rot":
                it.Rotation = Read(attribute, Quaternion.Identity);
                return true;
            case "scale":
                it.Scale = ValueParser.TryParse<float>(attribute.Value, out var all) ? new Vector3(all) : Read(attribute, Vector3.One);
                return true;
            default:
                return false;
        }
    }

    private int ReadLayer(SourceAttribute attribute)
    {
        if (RenderLayers.IdOf(attribute.Value) is >= 0 and var named)
            return named;
        if (ValueParser.TryParse<int>(attribute.Value, out var number) && number is >= 0 and < 32)
            return number;
        ReportMistake(attribute.Place, "TMP12", $"There is no layer {attribute.Value}");
        return 0;
    }

    protected override TemplateValue? BindReference(Type type, string text, SourcePlace place)
    {
        if (text[0] != '#')
            return null;
        var value = new TemplateValue.Reference { IsTransform = type == typeof(Transform) };
        pendingReferences.Add(new PendingReference(value, type, text[1..], place, current));
        return value;
    }

    /// <summary>
    /// Finds the object or component that a reference names and that fits the type of the field. Searches the branch of the referring object first,
    /// then the branches of its parents, one after the other. So the rows of a list can use the same names.
    /// </summary>
    private void ResolveReference(PendingReference reference)
    {
        var path = reference.Text.Split('/');
        for (var from = reference.From; from != null; from = from.Parent)
        {
            reference.Value.Target = Find(from, path, 0, reference.Type);
            if (reference.Value.Target != null)
                return;
        }
        var names = new SortedSet<string>(StringComparer.Ordinal);
        CollectMatchingNames(reference.From.Root, reference.Type, names);
        var known = names.Count == 0 ? "none" : string.Join(", ", names.Take(MaxListedNames)) + (names.Count > MaxListedNames ? " …" : "");
        ReportMistake(reference.Place, "TMP15", $"No object \"{reference.Text}\" in this template has a {reference.Type.Name}. Objects that have one: {known}");
    }

    private static void CollectMatchingNames(TemplateObject at, Type type, SortedSet<string> names)
    {
        if (GetMatchingNode(at, type) != null)
            names.Add(at.Name);
        foreach (var child in at.Children)
            CollectMatchingNames(child, type, names);
    }

    /// <summary>
    /// Finds the node at a path such as "Row/Title", from the given step on. Objects between two steps can be omitted. An empty step matches any
    /// object.
    /// </summary>
    private static TemplateNode? Find(TemplateObject at, string[] path, int step, Type type)
    {
        if (path[step].Length == 0 || at.Name == path[step])
        {
            var found = step == path.Length - 1 ? GetMatchingNode(at, type) : FindNodeBelow(at, path, step + 1, type);
            if (found != null)
                return found;
        }
        return FindNodeBelow(at, path, step, type);
    }

    private static TemplateNode? FindNodeBelow(TemplateObject at, string[] path, int step, Type type)
    {
        foreach (var child in at.Children)
        {
            if (Find(child, path, step, type) is { } found)
                return found;
        }
        return null;
    }

    private static TemplateNode? GetMatchingNode(TemplateObject at, Type type)
    {
        // An object also stands for its transform, which isn't a separate node of the template.
        if (type == typeof(SceneObject) || type == typeof(Transform))
            return at;
        return at.Components.Find(c => type.IsAssignableFrom(c.Type));
    }
}
