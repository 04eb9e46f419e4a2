namespace Tovari.Engine;

/// <summary>The keys for one field of one object, still as text, because the field's type depends on the object.</summary>
internal sealed class ClipTrack(string target, string field, List<ClipKey> keys, SourcePlace place)
{
    private readonly record struct ResolvedField(Type Owner, string Field);

    // The values for the last resolved field. One entry is enough, because the field is usually the same for all objects that play the clip.
    private ResolvedField cachedField;
    private TrackValues? cachedValues;

    /// <summary>Path of the object below the one that plays the clip; empty for that object itself. The path can omit levels.</summary>
    public string Target { get; } = target;

    public IReadOnlyList<ClipKey> Keys { get; } = keys;

    public SourcePlace Place { get; } = place;

    /// <summary>
    /// Finds the component that has the field and converts the keys to the field's type. On failure, adds a mistake to the binder and returns null.
    /// </summary>
    /// <param name="component">Index of the component; -1 for the object itself.</param>
    public TrackValues? Read(IReadOnlyList<Type> components, ValueBinder binder, out int component)
    {
        component = -1;
        if (field.Equals("active", StringComparison.OrdinalIgnoreCase))
            return Read(new ResolvedField(typeof(SceneObject), "active"), binder);

        var dot = field.IndexOf('.');
        var (head, rest) = dot < 0 ? (field, "") : (field[..dot], field[dot..]);
        var path = head.ToLowerInvariant() switch
        {
            "pos" => nameof(Transform.LocalPosition) + rest,
            "rot" => nameof(Transform.LocalEulerAngles) + rest,
            "scale" => nameof(Transform.LocalScale) + rest,
            _ => field,
        };
        for (component = 0; component < components.Count; component++)
        {
            var type = components[component];
            if (rest.Length > 0 && IsOrInheritsFrom(type, head))
                return Read(new ResolvedField(type, rest[1..]), binder);
            if (MemberAccess.Find(type, path) != null)
                return Read(new ResolvedField(type, path), binder);
        }
        binder.ReportMistake(Place, "ANM11", $"No component of {(Target.Length > 0 ? Target : "the animator's object")} has a field {field}");
        return null;
    }

    private TrackValues? Read(ResolvedField resolvedField, ValueBinder binder)
    {
        if (cachedValues != null && cachedField == resolvedField)
            return cachedValues;
        (cachedField, cachedValues) = (resolvedField, ReadUncached(resolvedField, binder));
        return cachedValues;
    }

    private TrackValues? ReadUncached(ResolvedField resolvedField, ValueBinder binder)
    {
        // "active" is the only field of the object itself. All others belong to components.
        if (resolvedField.Owner == typeof(SceneObject))
            return ReadSteps(typeof(bool), static (it, value) => ((SceneObject)it).SetActive((bool)value!), binder);
        if (resolvedField.Field.Equals("enabled", StringComparison.OrdinalIgnoreCase))
            return ReadSteps(typeof(bool), static (it, value) => ((Component)it).Enabled = (bool)value!, binder);
        if (MemberAccess.Find(resolvedField.Owner, resolvedField.Field) is not { } member)
        {
            binder.ReportMistake(Place, "ANM11", $"{resolvedField.Owner.Name} has no field {resolvedField.Field}");
            return null;
        }
        return CurveValues.CanInterpolate(member) ? ReadCurves(member, binder) : ReadSteps(member.ValueType, member.Set, binder);
    }

    private CurveValues? ReadCurves(MemberAccess member, ValueBinder binder)
    {
        var values = new object[Keys.Count];
        for (var i = 0; i < values.Length; i++)
        {
            var text = Keys[i].Text;
            // As in templates, a single number applies to all axes.
            if (member.Path == nameof(Transform.LocalScale) && !text.Contains(','))
                text = $"{text},{text},{text}";
            if (binder.BindText(member.ValueType, text, Place) is not { } value)
                return null;
            values[i] = value.Make([])!;
        }
        return CurveValues.Make(member, Keys, values);
    }

    private StepValues? ReadSteps(Type type, Action<EngineObject, object?> write, ValueBinder binder)
    {
        var values = new List<TemplateValue>();
        foreach (var key in Keys)
        {
            if (binder.BindText(type, key.Text, Place) is not { } value)
                return null;
            values.Add(value);
        }
        return new StepValues([.. Keys.Select(k => k.Time)], values, write);
    }

    private static bool IsOrInheritsFrom(Type type, string name)
    {
        for (var at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            if (at.Name == name)
                return true;
        }
        return false;
    }
}
