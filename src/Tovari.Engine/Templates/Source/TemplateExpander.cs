using System.Collections.Immutable;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>Replaces parts, nested templates and repeats with their content, and parameters with their values.</summary>
public sealed partial class TemplateExpander
{
    private const int MaxDepth = 64;
    private const int MaxRepeats = 1000;

    private readonly TemplateSources sources;
    private readonly TemplateSources partsDefinedInTemplate = new();
    private readonly List<ContentMistake> mistakes = [];
    private readonly ImmutableStack<string> filesBeingExpanded;
    private readonly Stack<SourceElement> partsBeingExpanded = new();
    private int depth;

    private TemplateExpander(TemplateSources sources, int depth, ImmutableStack<string> filesBeingExpanded)
        => (this.sources, this.depth, this.filesBeingExpanded) = (sources, depth, filesBeingExpanded);

    public static SourceElement Expand(SourceElement template, TemplateSources sources) => Expand(template, sources, 0, []);

    /// <param name="files">The files of the templates that this one is nested in.</param>
    private static SourceElement Expand(SourceElement template, TemplateSources sources, int depth, ImmutableStack<string> files)
    {
        var expander = new TemplateExpander(sources, depth, files.Push(template.Place.File));
        foreach (var part in template.Children.Where(c => c.Name == "part"))
            expander.partsDefinedInTemplate.AddPart(part);
        var result = expander.ExpandElement(template, Scope.Empty);
        if (expander.mistakes.Count > 0)
            throw new ContentException(expander.mistakes);
        return result;
    }

    /// <summary>A parameter's value, with its position if it was given where the part is used.</summary>
    private readonly record struct ParameterValue(string Text, SourcePlace? Place = null);

    /// <summary>The values of parameters such as {name}, and the elements that were passed to the current part (null outside of parts).</summary>
    private sealed record Scope(Dictionary<string, ParameterValue> Values, List<SourceElement>? Content)
    {
        public static readonly Scope Empty = new([], null);
    }

    private SourceElement ExpandElement(SourceElement element, Scope scope)
    {
        if (depth >= MaxDepth)
            throw new ContentException(element.Place, "TMP02", $"{element} is nested too deeply");
        depth++;
        var result = new SourceElement(element.Name, element.Place) { Text = ReplaceParameters(element.Text, element.Place, scope).Text };
        foreach (var attribute in element.Attributes)
        {
            // An attribute whose parameter has no value is omitted, so that the field keeps its default.
            var (value, place) = ReplaceParameters(attribute.Value, attribute.Place, scope);
            if (value.Length > 0 || attribute.Value.Length == 0)
                result.Attributes.Add(attribute with { Value = value, Place = place });
        }
        foreach (var child in element.Children)
        {
            // Skips the parts defined in the root element. Any other <part> is a mistake, which ExpandInto reports.
            if (child.Name != "part" || partsDefinedInTemplate.FindPart(child["name"] ?? "") != child)
                ExpandInto(result.Children, child, scope);
        }

        if (element.Name == "Template")
            result = ExpandNestedTemplate(result);
        else if ((partsDefinedInTemplate.FindPart(element.Name) ?? sources.FindPart(element.Name)) is { } part)
            result = ExpandPart(part, result);
        depth--;
        return result;
    }

    private void ExpandInto(List<SourceElement> into, SourceElement element, Scope scope)
    {
        switch (element.Name)
        {
            case "part":
                ReportMistake(element.Place, "TMP01", "A <part> is only allowed directly in the template's root element");
                return;
            case "repeat":
                ExpandRepeat(into, element, scope);
                return;
            case "slot":
                FillSlot(into, element, scope);
                return;
            default:
                into.Add(ExpandElement(element, scope));
                return;
        }
    }

    /// <summary>Repeats the content of an element. A counter replaces {i} in it; the attribute "as" gives the counter another name.</summary>
    private void ExpandRepeat(List<SourceElement> into, SourceElement element, Scope scope)
    {
        if (!Read("count", 0, out var count) || !Read("from", 0, out var from) || !Read("step", 1, out var step) || count is < 1 or > MaxRepeats)
        {
            ReportMistake(element.Place, "TMP03", "A repeat must have the form <repeat count=\"5\" from=\"1\" step=\"1\" as=\"i\">, with a count from 1 to 1000");
            return;
        }
        for (var i = 0; i < (int)count; i++)
        {
            var values = new Dictionary<string, ParameterValue>(scope.Values, StringComparer.OrdinalIgnoreCase)
            {
                [element["as"] ?? "i"] = new ParameterValue((from + i * step).ToString(CultureInfo.InvariantCulture)),
            };
            foreach (var child in element.Children)
                ExpandInto(into, child, scope with { Values = values });
        }

        bool Read(string name, decimal otherwise, out decimal value)
        {
            value = otherwise;
            return element[name] is not { } text || ValueParser.TryParse(ReplaceParameters(text, element.Place, scope).Text, out value);
        }
    }

    /// <summary>Replaces a slot with the objects that were passed to the part for it, or with the slot's own children if there are none.</summary>
    private void FillSlot(List<SourceElement> into, SourceElement slot, Scope scope)
    {
        if (scope.Content == null)
            ReportMistake(slot.Place, "TMP07", "A <slot> is only allowed in a part");
        var name = slot["name"] ?? "";
        var contents = scope.Content?.FindAll(e => IsObject(e) && (e["slot"] ?? "") == name) ?? [];
        foreach (var element in contents)
        {
            scope.Content!.Remove(element);
            element.Attributes.RemoveAll(a => a.Name == "slot");
            into.Add(element);
        }
        if (contents.Count > 0)
            return;
        foreach (var child in slot.Children)
            ExpandInto(into, child, scope);
    }

    /// <summary>
    /// Replaces {name} with the parameter's value, and {name+1} with the value plus 1, for example to draw a text in front of a background whose
    /// depth is a parameter. Other braces, such as those of "{0}", stay. If the value was given where the part is used, returns that position,
    /// so that mistakes in it are reported there.
    /// </summary>
    private (string Text, SourcePlace Place) ReplaceParameters(string text, SourcePlace place, Scope scope)
    {
        if (scope.Values.Count == 0 || !text.Contains('{'))
            return (text, place);
        var filled = ParameterPattern().Replace(text, match =>
        {
            if (!scope.Values.TryGetValue(match.Groups[1].Value, out var value))
                ReportMistake(place, "TMP04", $"{match.Value} isn't a parameter here; available are {string.Join(", ", scope.Values.Keys.Order())}");
            else if (match.Groups[2].Length == 0)
                return Use(value);
            else if (ValueParser.TryParse(Use(value), out decimal number))
                return (number + decimal.Parse(match.Groups[2].Value, CultureInfo.InvariantCulture)).ToString(CultureInfo.InvariantCulture);
            else
                ReportMistake(place, "TMP04", $"{match.Value} needs a number, not \"{value.Text}\"");
            return "";
        });
        return (filled, place);

        string Use(ParameterValue value)
        {
            place = value.Place ?? place;
            return value.Text;
        }
    }

    private void ReportMistake(SourcePlace place, string code, string text) => mistakes.Add(new ContentMistake(place, code, text));

    [GeneratedRegex(@"\{([A-Za-z]\w*)([+-]\d{1,9})?\}")]
    private static partial Regex ParameterPattern();
}
