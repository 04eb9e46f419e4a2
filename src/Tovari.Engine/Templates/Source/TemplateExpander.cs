using System.Collections.Immutable;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>
/// Replaces parts, nested templates and repeats by what they stand for, so that only objects, components and fields
/// are left.
/// </summary>
public sealed partial class TemplateExpander
{
    private const int MaxDepth = 64;
    private const int MaxRepeats = 1000;

    private readonly TemplateSources sources;
    private readonly TemplateSources ownParts = new();
    private readonly List<ContentMistake> mistakes = [];
    private readonly ImmutableStack<string> files;
    private readonly Stack<SourceElement> openParts = new();
    private int depth;

    private TemplateExpander(TemplateSources sources, int depth, ImmutableStack<string> files)
        => (this.sources, this.depth, this.files) = (sources, depth, files);

    public static SourceElement Expand(SourceElement template, TemplateSources sources) => Expand(template, sources, 0, []);

    /// <param name="files">The templates around this one.</param>
    private static SourceElement Expand(SourceElement template, TemplateSources sources, int depth, ImmutableStack<string> files)
    {
        var expander = new TemplateExpander(sources, depth, files.Push(template.Place.File));
        foreach (var part in template.Children.Where(c => c.Name == "part"))
            expander.ownParts.AddPart(part);
        var result = expander.ExpandOne(template, Scope.Outside);
        if (expander.mistakes.Count > 0)
            throw new ContentException(expander.mistakes);
        return result;
    }

    /// <summary>A parameter's value. The place is known where the user of a part gave it.</summary>
    private readonly record struct Given(string Text, SourcePlace? Place = null);

    /// <summary>What a part was given: values for its parameters and elements for its slots.</summary>
    private sealed record Scope(Dictionary<string, Given> Values, List<SourceElement>? Content)
    {
        public static readonly Scope Outside = new([], null);
    }

    private SourceElement ExpandOne(SourceElement element, Scope scope)
    {
        if (depth >= MaxDepth)
            throw new ContentException(element.Place, "TMP02", $"{element} lies too deep inside others");
        depth++;
        var result = new SourceElement(element.Name, element.Place) { Text = Fill(element.Text, element.Place, scope).Text };
        foreach (var attribute in element.Attributes)
        {
            // A parameter that nobody gave a value leaves the field alone.
            var (value, place) = Fill(attribute.Value, attribute.Place, scope);
            if (value.Length > 0 || attribute.Value.Length == 0)
                result.Attributes.Add(attribute with { Value = value, Place = place });
        }
        foreach (var child in element.Children)
        {
            if (child.Name != "part" || ownParts.FindPart(child["name"] ?? "") != child)
                ExpandInto(result.Children, child, scope);
        }

        if (element.Name == "Template")
            result = UseTemplate(result);
        else if ((ownParts.FindPart(element.Name) ?? sources.FindPart(element.Name)) is { } part)
            result = UsePart(part, result);
        depth--;
        return result;
    }

    private void ExpandInto(List<SourceElement> into, SourceElement element, Scope scope)
    {
        switch (element.Name)
        {
            case "part":
                Mistake(element.Place, "TMP01", "A part stands directly in the template's topmost element");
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

    /// <summary>Writes its content several times while a value counts up: {i}, or what "as" names.</summary>
    private void Repeat(List<SourceElement> into, SourceElement element, Scope scope)
    {
        if (!Read("count", 0, out var count) || !Read("from", 0, out var from) || !Read("step", 1, out var step) || count is < 1 or > MaxRepeats)
        {
            Mistake(element.Place, "TMP03", "A repeat is written <repeat count=\"5\" from=\"1\" step=\"1\" as=\"i\">");
            return;
        }
        for (var i = 0; i < (int)count; i++)
        {
            var values = new Dictionary<string, Given>(scope.Values, StringComparer.OrdinalIgnoreCase)
            {
                [element["as"] ?? "i"] = new Given((from + i * step).ToString(CultureInfo.InvariantCulture)),
            };
            foreach (var child in element.Children)
                ExpandInto(into, child, scope with { Values = values });
        }

        bool Read(string name, decimal otherwise, out decimal value)
        {
            value = otherwise;
            return element[name] is not { } text || TextValues.TryParse(Fill(text, element.Place, scope).Text, out value);
        }
    }

    private void FillSlot(List<SourceElement> into, SourceElement slot, Scope scope)
    {
        if (scope.Content == null)
            Mistake(slot.Place, "TMP07", "A slot stands in a part");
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

    /// <summary>
    /// Puts the values in for {name}, and for {name+1} the number above: a text must lie before the face whose depth the
    /// user chose. Other braces, such as those of "{0}", stay as they are. A value that the user gave is wrong where he
    /// gave it.
    /// </summary>
    private (string Text, SourcePlace Place) Fill(string text, SourcePlace place, Scope scope)
    {
        if (scope.Values.Count == 0 || !text.Contains('{'))
            return (text, place);
        var filled = ParameterPattern().Replace(text, match =>
        {
            if (!scope.Values.TryGetValue(match.Groups[1].Value, out var value))
                Mistake(place, "TMP04", $"{match.Value} isn't a parameter here; known are {string.Join(", ", scope.Values.Keys.Order())}");
            else if (match.Groups[2].Length == 0)
                return Use(value);
            else if (TextValues.TryParse(Use(value), out decimal number))
                return (number + decimal.Parse(match.Groups[2].Value, CultureInfo.InvariantCulture)).ToString(CultureInfo.InvariantCulture);
            else
                Mistake(place, "TMP04", $"{match.Value} needs a number, not \"{value.Text}\"");
            return "";
        });
        return (filled, place);

        string Use(Given value)
        {
            place = value.Place ?? place;
            return value.Text;
        }
    }

    private void Mistake(SourcePlace place, string code, string text) => mistakes.Add(new ContentMistake(place, code, text));

    [GeneratedRegex(@"\{([A-Za-z]\w*)([+-]\d{1,9})?\}")]
    private static partial Regex ParameterPattern();
}
