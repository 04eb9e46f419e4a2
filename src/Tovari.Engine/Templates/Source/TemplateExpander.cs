namespace Tovari.Engine;

/// <summary>
/// Replaces parts, nested templates and repeats by what they stand for, so that only objects, components and fields
/// are left.
/// </summary>
public sealed partial class TemplateExpander
{
    private const int MaxDepth = 64;

    private readonly TemplateSources sources;
    private readonly Dictionary<string, SourceElement> ownParts = new(StringComparer.Ordinal);
    private readonly List<ContentMistake> mistakes = [];
    private int depth;

    private TemplateExpander(TemplateSources sources) => this.sources = sources;

    public static SourceElement Expand(SourceElement template, TemplateSources sources)
    {
        var expander = new TemplateExpander(sources);
        var result = expander.ExpandOne(template, Scope.Outside);
        if (expander.mistakes.Count > 0)
            throw new ContentException(expander.mistakes);
        return result;
    }

    /// <summary>What a part was given: values for its parameters and elements for its slots.</summary>
    private sealed record Scope(Dictionary<string, string> Values, List<SourceElement>? Content)
    {
        public static readonly Scope Outside = new([], null);
    }

    private SourceElement ExpandOne(SourceElement element, Scope scope)
    {
        if (depth >= MaxDepth)
            throw new ContentException(element.Place, "TMP02", $"{element} is made of itself");
        depth++;
        var result = new SourceElement(element.Name, element.Place) { Text = Fill(element.Text, element.Place, scope) };
        foreach (var attribute in element.Attributes)
        {
            // A parameter that nobody gave a value leaves the field alone.
            var value = Fill(attribute.Value, attribute.Place, scope);
            if (value.Length > 0 || attribute.Value.Length == 0)
                result.Attributes.Add(attribute with { Value = value });
        }
        foreach (var child in element.Children)
            ExpandInto(result.Children, child, scope);

        if (element.Name == "Template")
            result = UseTemplate(result);
        else if ((ownParts.GetValueOrDefault(element.Name) ?? sources.FindPart(element.Name)) is { } part)
            result = UsePart(part, result);
        depth--;
        return result;
    }

    private void ExpandInto(List<SourceElement> into, SourceElement element, Scope scope)
    {
        switch (element.Name)
        {
            case "part":
                if (element["name"] is { } name && element.Children.Count == 1)
                    ownParts[name] = element;
                else
                    Mistake(element.Place, "TMP01", "A part is written <part name=\"Capital\">one element</part>");
                return;
            case "repeat":
                Repeat(into, element, scope);
                return;
            case "slot":
                FillSlot(into, element, scope);
                return;
            default:
                into.Add(ExpandOne(element, scope));
                return;
        }
    }

    /// <summary>Writes its content several times; {i} counts.</summary>
    private void Repeat(List<SourceElement> into, SourceElement element, Scope scope)
    {
        if (!int.TryParse(Fill(element["count"] ?? "", element.Place, scope), out var count) || !int.TryParse(element["from"] ?? "0", out var from) || count > 1000)
        {
            Mistake(element.Place, "TMP03", "A repeat is written <repeat count=\"5\" from=\"1\">");
            return;
        }
        for (var i = from; i < from + count; i++)
        {
            var inner = scope with { Values = new Dictionary<string, string>(scope.Values, StringComparer.OrdinalIgnoreCase) { ["i"] = i.ToString() } };
            foreach (var child in element.Children)
                ExpandInto(into, child, inner);
        }
    }

    private void FillSlot(List<SourceElement> into, SourceElement slot, Scope scope)
    {
        var name = slot["name"] ?? "";
        var given = scope.Content?.FindAll(e => IsObject(e) && (e["slot"] ?? "") == name) ?? [];
        foreach (var element in given)
        {
            scope.Content!.Remove(element);
            element.Attributes.RemoveAll(a => a.Name == "slot");
            into.Add(element);
        }
        if (given.Count > 0)
            return;
        foreach (var child in slot.Children)
            ExpandInto(into, child, scope);
    }

    /// <summary>Puts the values in for {name}. Other braces, such as those of "{0}", stay as they are.</summary>
    private string Fill(string text, SourcePlace place, Scope scope)
    {
        if (scope.Values.Count == 0 || !text.Contains('{'))
            return text;
        return ParameterPattern().Replace(text, match =>
        {
            if (scope.Values.TryGetValue(match.Groups[1].Value, out var value))
                return value;
            Mistake(place, "TMP04", $"{match.Value} isn't a parameter here; known are {string.Join(", ", scope.Values.Keys.Order())}");
            return "";
        });
    }

    private void Mistake(SourcePlace place, string code, string text) => mistakes.Add(new ContentMistake(place, code, text));

    [System.Text.RegularExpressions.GeneratedRegex(@"\{([A-Za-z]\w*)\}")]
    private static partial System.Text.RegularExpressions.Regex ParameterPattern();
}
