/*
 * Replaces an element that uses a part or a nested template with the content of that part or
 * template. ExpandElement calls ExpandPart or ExpandNestedTemplate after it has expanded the
 * attributes and children of the using element. Both build a body, make sure that it has a name,
 * and let ApplyOverrides merge in what the using element adds or changes. Most mistakes are
 * collected so that expansion can go on, but a part or template that contains itself throws at
 * once.
 */
namespace Tovari.Engine;

public sealed partial class TemplateExpander
{
    /// <summary>The elements of objects begin with a capital letter, those of components with an underscore.</summary>
    private static bool IsObject(SourceElement element) => char.IsUpper(element.Name[0]);

    private static bool IsComponent(SourceElement element) => element.Name[0] == '_';

    /// <summary>
    /// An object without a name attribute goes by its element name, so &lt;Door/&gt; is called
    /// "Door".
    /// </summary>
    private static string GetName(SourceElement element) => element["name"] ?? element.Name;

    private SourceElement ExpandPart(SourceElement part, SourceElement use)
    {
        // Compares the elements themselves, not their names. A part may still be passed to itself
        // as content, as in <Box><Box/></Box>, because the inner one was expanded before the outer
        // one is pushed.
        if (partsBeingExpanded.Contains(part))
            throw new ContentException(use.Place, "TMP02", $"{part["name"]} contains itself");
        var values = new Dictionary<string, ParameterValue>(StringComparer.OrdinalIgnoreCase);
        // The part's attributes declare its parameters and their default values. The name is then
        // replaced, so that {name} in the part gives the name of the using element.
        foreach (var parameter in part.Attributes)
            values[parameter.Name] = new ParameterValue(parameter.Value);
        values["name"] = new ParameterValue(GetName(use), use.FindAttribute("name")?.Place);
        // Attributes named after a parameter set its value. The others set fields of the part's element, see ApplyOverrides.
        foreach (var attribute in use.Attributes.ToArray())
        {
            // The name stays among the attributes, so that ApplyOverrides also sets it on the
            // body.
            if (attribute.Name == "name")
                continue;
            // For a part with speed="1", a use with speed="3" and color="red" sets the parameter
            // to 3 and keeps only color as an override. The loop runs over a copy because the list
            // changes here.
            use.Attributes.Remove(attribute);
            if (values.ContainsKey(attribute.Name))
                values[attribute.Name] = new ParameterValue(attribute.Value, attribute.Place);
            else
                use.Attributes.Add(attribute with { Part = part });
        }
        // FillSlot removes the objects it places from this list. What remains is merged into the
        // body by ApplyOverrides.
        var content = new List<SourceElement>(use.Children);
        partsBeingExpanded.Push(part);
        // The new scope holds only the part's own parameters. Those of the surrounding content
        // were already replaced in the using element.
        var body = ExpandElement(part.Children[0], new Scope(values, content));
        partsBeingExpanded.Pop();
        // FillSlot has removed the objects for which the part has a slot. Any slot attribute that is left is a mistake.
        foreach (var lost in content.Select(c => c.FindAttribute("slot")).OfType<SourceAttribute>())
            ReportMistake(lost.Place, "TMP07", $"The part {part["name"]} has no slot {lost.Value}");
        // A name that the body has itself is kept here; only an explicit name on the using element
        // overrides it afterwards.
        if (body.FindAttribute("name") == null)
            body.SetAttribute(new SourceAttribute("name", values["name"].Text, use.Place));
        ApplyOverrides(body, use, content);
        return body;
    }

    private SourceElement ExpandNestedTemplate(SourceElement use)
    {
        var src = use.FindAttribute("src");
        if (src == null || sources.FindTemplate(src.Value) is not { } found)
        {
            // Returning the element unexpanded lets the search for further mistakes continue. The
            // collected mistake makes Expand throw at the end.
            ReportMistake(use.Place, "TMP05", src == null ? "A nested template needs src=\"its path\"" : $"There is no template {src.Value}");
            return use;
        }
        if (filesBeingExpanded.Contains(found.Place.File))
            throw new ContentException(src.Place, "TMP02", $"{src.Value} contains itself");
        // Otherwise ApplyOverrides would copy src to the body.
        use.Attributes.Remove(src);
        // The nested template gets its own expander, so it doesn't see parts defined in this
        // template. Passing on the depth and files makes the depth limit and the check for cycles
        // work across templates.
        var body = Expand(found, sources, depth, filesBeingExpanded);
        // Takes the last section of the path: "Props/Lamp" gives "Lamp". Without a slash,
        // LastIndexOf returns -1 and the whole path is used.
        if (body.FindAttribute("name") == null)
            body.SetAttribute(new SourceAttribute("name", src.Value[(src.Value.LastIndexOf('/') + 1)..], use.Place));
        ApplyOverrides(body, use, use.Children);
        return body;
    }

    /// <summary>Overrides the content of a part or nested template with the attributes and children of the element that uses it.</summary>
    private void ApplyOverrides(SourceElement body, SourceElement use, List<SourceElement> content)
    {
        foreach (var attribute in use.Attributes)
            body.SetAttribute(attribute);
        foreach (var element in content)
        {
            // A component that the body already has is merged, so its other attributes stay. Other
            // elements that aren't objects replace the first one of the same name. Objects are
            // added even if the name exists. Since the content is applied in order, a <set> can
            // also change an object added before it.
            if (element.Name == "set")
                OverrideDescendant(body, element);
            else if (IsComponent(element) && body.Children.Find(c => c.Name == element.Name) is { } known)
                ApplyOverrides(known, element, element.Children);
            else if (!IsObject(element) && body.Children.FindIndex(c => c.Name == element.Name) is >= 0 and var at)
                body.Children[at] = element;
            else
                body.Children.Add(element);
        }
    }

    private void OverrideDescendant(SourceElement body, SourceElement change)
    {
        if (change.FindAttribute("at") is not { } at)
        {
            ReportMistake(change.Place, "TMP06", "<set> needs the attribute at=\"Name\" with the name of the object to change");
            return;
        }
        // Each name in the path is searched at any depth below the previous match: "Arm/Hand"
        // finds Arm, then Hand inside it. Once a name isn't found, null is carried to the end.
        var target = at.Value.Split('/').Aggregate((SourceElement?)body, (from, name) => from == null ? null : FindDescendant(from, name));
        if (target == null)
        {
            var known = string.Join(", ", GetDescendantNames(body).Distinct());
            ReportMistake(change.Place, "TMP06", $"There is no object {at.Value} inside {GetName(body)}; available are {known}");
            return;
        }
        // The attribute only selects the target and must not be copied to it.
        change.Attributes.Remove(at);
        ApplyOverrides(target, change, change.Children);
    }

    private static IEnumerable<string> GetDescendantNames(SourceElement from)
        => from.Children.Where(IsObject).SelectMany(c => GetDescendantNames(c).Prepend(GetName(c)));

    /// <summary>
    /// Searches depth-first and returns the first match, so a match inside an earlier child wins
    /// over a later direct child. The starting element itself isn't considered, and case matters.
    /// </summary>
    private static SourceElement? FindDescendant(SourceElement from, string name)
    {
        foreach (var child in from.Children)
        {
            if (!IsObject(child))
                continue;
            if (GetName(child) == name)
                return child;
            if (FindDescendant(child, name) is { } found)
                return found;
        }
        return null;
    }
}
