using System.Numerics;

namespace Tovari.Engine;

/// <summary>Finds the classes, fields and references behind the names of an expanded template.</summary>
internal sealed class TemplateBinder : ValueBinder
{
    private readonly List<PendingReference> references = [];
    private TemplateObject current = null!;

    private sealed record PendingReference(TemplateValue.Inside Value, Type Type, string Text, SourcePlace Place, TemplateObject From);

    public static Template Bind(SourceElement root, Func<Type, string, bool>? assetExists = null)
    {
        var binder = new TemplateBinder { AssetExists = assetExists };
        var top = new TemplateObject(root["name"] ?? root.Name);
        binder.BindObject(root, top);
        foreach (var reference in binder.references)
            binder.Resolve(reference);
        if (binder.Mistakes.Count > 0)
            throw new ContentException(binder.Mistakes);
        return new Template(top);
    }

    private void BindObject(SourceElement element, TemplateObject it)
    {
        current = it;
        var main = element.Name == "Object" ? null : AddComponent(element.Name, element.Place, it);
        foreach (var attribute in element.Attributes)
        {
            if (SetOnObject(it, main, attribute))
                continue;
            if (main != null)
                BindAttribute(main.Type, attribute, main.Fields);
            else if (element.Name == "Object")
                Mistake(attribute.Place, "TMP11", $"An object has no field {attribute.Name}");
        }
        // Own components first, so that their order doesn't depend on where children stand.
        foreach (var child in element.Children.Where(c => !char.IsUpper(c.Name[0])))
            BindInner(child, it, main);
        foreach (var child in element.Children.Where(c => char.IsUpper(c.Name[0])))
            BindObject(child, it.AddChild(child["name"] ?? child.Name));
    }

    private void BindInner(SourceElement element, TemplateObject it, TemplateComponent? main)
    {
        if (element.Name[0] != '_')
        {
            if (main != null)
                BindElement(main.Type, element, main.Fields);
            else
                Mistake(element.Place, "TMP11", $"An object has no field {element.Name}");
            return;
        }
        if (AddComponent(element.Name[1..], element.Place, it) is not { } component)
            return;
        if (element.Find("enabled") is { } enabled && element.Attributes.Remove(enabled))
            component.Enabled = Read(enabled, true);
        component.Fields.AddRange(BindFields(component.Type, element));
    }

    private TemplateComponent? AddComponent(string name, SourcePlace place, TemplateObject it)
    {
        if (TemplateTypes.FindComponent(name) is not { } type)
        {
            Mistake(place, "TMP10", $"{name} is neither a component nor a part");
            return null;
        }
        var component = new TemplateComponent(type);
        it.Components.Add(component);
        return component;
    }

    private bool SetOnObject(TemplateObject it, TemplateComponent? main, SourceAttribute attribute)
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
                it.Layer = RenderLayers.IdOf(attribute.Value) is >= 0 and var layer ? layer : Read(attribute, 0);
                return true;
            case "active":
                it.Active = Read(attribute, true);
                return true;
            case "enabled" when main != null:
                main.Enabled = Read(attribute, true);
                return true;
            case "pos":
                it.Position = Read(attribute, Vector3.Zero);
                return true;
            case "rot":
                it.Rotation = Read(attribute, Quaternion.Identity);
                return true;
            case "scale":
                it.Scale = TextValues.TryParse<float>(attribute.Value, out var all) ? new Vector3(all) : Read(attribute, Vector3.One);
                return true;
            default:
                return false;
        }
    }

    protected override TemplateValue? BindReference(Type type, string text, SourcePlace place)
    {
        if (text[0] != '#')
            return null;
        var value = new TemplateValue.Inside { WantsTransform = type == typeof(Transform) };
        references.Add(new PendingReference(value, type, text[1..], place, current));
        return value;
    }

    /// <summary>
    /// The nearest object of the name that has what the field wants: first in the own branch, then in that of each
    /// parent in turn. So rows of a list can use the same names inside.
    /// </summary>
    private void Resolve(PendingReference reference)
    {
        var path = reference.Text.Split('/');
        for (var from = reference.From; from != null; from = from.Parent)
        {
            reference.Value.Target = Find(from, path, 0, reference.Type);
            if (reference.Value.Target != null)
                return;
        }
        Mistake(reference.Place, "TMP15", $"No object \"{reference.Text}\" with a {reference.Type.Name} in this template");
    }

    private static TemplatePart? Find(TemplateObject at, string[] path, int step, Type type)
    {
        if (path[step].Length == 0 || at.Name == path[step])
        {
            var found = step == path.Length - 1 ? Match(at, type) : FindBelow(at, path, step + 1, type);
            if (found != null)
                return found;
        }
        return FindBelow(at, path, step, type);
    }

    private static TemplatePart? FindBelow(TemplateObject at, string[] path, int step, Type type)
    {
        foreach (var child in at.Children)
        {
            if (Find(child, path, step, type) is { } found)
                return found;
        }
        return null;
    }

    private static TemplatePart? Match(TemplateObject at, Type type)
    {
        if (type == typeof(SceneObject) || type == typeof(Transform))
            return at;
        return at.Components.Find(c => type.IsAssignableFrom(c.Type));
    }
}
