namespace Tovari.Engine;

/// <summary>Converts the attributes and elements of content files to values, and collects the mistakes in them.</summary>
internal class ValueBinder
{
    public List<ContentMistake> Mistakes { get; } = [];

    /// <summary>The existing assets; null to accept all paths without a check.</summary>
    public IAssetCatalog? Assets { get; init; }

    public void ReportMistake(SourcePlace place, string code, string text) => Mistakes.Add(new ContentMistake(place, code, text));

    protected T Read<T>(SourceAttribute attribute, T otherwise)
    {
        if (ValueParser.TryParse<T>(attribute.Value, out var value))
            return value;
        ReportMistake(attribute.Place, "TMP12", ValueParser.GetErrorMessage(typeof(T), attribute.Value));
        return otherwise;
    }

    /// <summary>Binds a reference to an object, such as "#Title". Returns null for other texts, and if the file isn't a template.</summary>
    protected virtual TemplateValue? BindReference(Type type, string text, SourcePlace place) => null;

    protected void BindAttribute(Type owner, SourceAttribute attribute, List<MemberValue> to)
    {
        if (FindMember(owner, attribute.Name, attribute.Place, attribute.Part) is { } member && BindText(member.ValueType, attribute.Value, attribute.Place) is { } value)
        {
            CheckSortingLayer(member, attribute);
            to.Add(new MemberValue(member, value));
        }
    }

    /// <summary>
    /// Binds an element named after a field. It contains the value as text, the fields of a record, or an element for each item of a list.
    /// </summary>
    protected void BindElement(Type owner, SourceElement element, List<MemberValue> to)
    {
        if (FindMember(owner, element.Name, element.Place) is { } member && BindContent(member.ValueType, element) is { } value)
            to.Add(new MemberValue(member, value));
    }

    protected List<MemberValue> BindFields(Type owner, SourceElement element)
    {
        var fields = new List<MemberValue>();
        foreach (var attribute in element.Attributes)
            BindAttribute(owner, attribute, fields);
        foreach (var child in element.Children)
            BindElement(owner, child, fields);
        return fields;
    }

    /// <param name="part">The template part to which the attribute was passed, or null. Its parameters are suggested, too.</param>
    protected void ReportUnknownField(string owner, string name, SourcePlace place, IEnumerable<string> fields, SourceElement? part)
    {
        if (part == null)
        {
            ReportMistake(place, "TMP11", $"{owner} has no field {name}; available are {string.Join(", ", fields)}");
            return;
        }
        var parameters = part.Attributes.ConvertAll(static a => a.Name);
        var hint = Spelling.FindNearest(name, parameters.Concat(fields)) is { } nearest
            ? $"did you mean {nearest}?"
            : $"available are {string.Join(", ", parameters)}, and the fields of {owner}";
        ReportMistake(place, "TMP11", $"{part["name"]} has no parameter {name}; {hint}");
    }

    private MemberAccess? FindMember(Type owner, string name, SourcePlace place, SourceElement? part = null)
    {
        var member = MemberAccess.Find(owner, name);
        if (member == null)
            ReportUnknownField(owner.Name, name, place, MemberTable.GetFor(owner).Names, part);
        return member;
    }

    private void CheckSortingLayer(MemberAccess member, SourceAttribute attribute)
    {
        // Only while content is built. In the running program, SortingLayers logs unknown names and uses the default layer.
        if (Assets != null && member.FirstMember.IsDefined(typeof(SortingLayerAttribute), inherit: true) && !SortingLayers.Names.Contains(attribute.Value))
            ReportMistake(attribute.Place, "TMP12", $"There is no sorting layer {attribute.Value}{Spelling.FormatSuggestion(attribute.Value, SortingLayers.Names)}");
    }

    private TemplateValue? BindContent(Type type, SourceElement element)
    {
        if (TemplateValue.List.GetItemType(type) is { } item)
            return new TemplateValue.List(type, element.Children.Select(c => BindContent(item, c)).OfType<TemplateValue>().ToList());
        return IsRecord(type) && element.Text.Length == 0
            ? new TemplateValue.Record(type, BindFields(type, element))
            : BindText(type, element.Text, element.Place);
    }

    /// <summary>Converts a text to a value of the type. Reports mistakes in the text.</summary>
    public TemplateValue? BindText(Type type, string text, SourcePlace place)
    {
        if (TemplateValue.List.GetItemType(type) is { } item)
        {
            var texts = text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            return new TemplateValue.List(type, texts.Select(t => BindText(item, t, place)).OfType<TemplateValue>().ToList());
        }
        if (ValueParser.CanParse(type))
        {
            if (ValueParser.TryParse(type, text, out var value))
                return new TemplateValue.Constant(value);
            ReportMistake(place, "TMP12", ValueParser.GetErrorMessage(type, text));
            return null;
        }
        if (text.Length == 0)
            return new TemplateValue.Constant(null);
        if (text[0] == '#' && AssetStore.IsAsset(type))
        {
            ReportMistake(place, "TMP14", $"{text} refers to an object, but a {type.Name} must be referred to by its path");
            return null;
        }
        if (text[0] == '#' || typeof(Component).IsAssignableFrom(type) || type == typeof(SceneObject))
            return BindReference(type, text, place) ?? ReportInvalidReference(type, text, place);
        return AssetStore.IsAsset(type) ? BindAsset(type, text, place) : ReportInvalidReference(type, text, place);
    }

    private TemplateValue? BindAsset(Type type, string path, SourcePlace place)
    {
        if (Assets == null || Assets.Contains(type, path))
            return new TemplateValue.Asset(type, path);
        ReportMistake(place, "TMP13", $"There is no {type.Name} {path}{Assets.FormatSuggestion(type, path)}");
        return null;
    }

    private TemplateValue? ReportInvalidReference(Type type, string text, SourcePlace place)
    {
        ReportMistake(place, "TMP14", $"\"{text}\" isn't a valid {type.Name}. To refer to an object of the template, write #Name.");
        return null;
    }

    /// <summary>Returns whether a value's fields are written separately: for record classes, and for structs that have no text form.</summary>
    private static bool IsRecord(Type type)
        => type.IsDefined(typeof(TemplateRecordAttribute), inherit: false) || type.IsValueType && !ValueParser.CanParse(type);
}
