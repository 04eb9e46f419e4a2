namespace Tovari.Engine;

/// <summary>One field of one object over time, as written. Only the object tells the field's type.</summary>
internal sealed class ClipTrack(string target, string field, List<ClipKey> keys, SourcePlace place)
{
    private readonly record struct Meaning(Type Owner, string Field);

    // Instances of one template give the same answer, and most clips serve one template.
    private Meaning knownFor;
    private TrackValues? known;

    /// <summary>The object's path below the animator's, empty for that itself.</summary>
    public string Target { get; } = target;

    public IReadOnlyList<ClipKey> Keys { get; } = keys;

    public SourcePlace Place { get; } = place;

    /// <summary>
    /// Finds the component that has the field, -1 for the object itself, and reads the keys as values of the field.
    /// Null with a mistake noted when that isn't possible.
    /// </summary>
    public TrackValues? Read(IReadOnlyList<Type> components, ValueBinder binder, out int component)
    {
        component = -1;
        if (field.Equals("active", StringComparison.OrdinalIgnoreCase))
            return Read(new Meaning(typeof(SceneObject), "active"), binder);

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
            if (rest.Length > 0 && IsNamed(type, head))
                return Read(new Meaning(type, rest[1..]), binder);
            if (MemberAccess.Find(type, path) != null)
                return Read(new Meaning(type, path), binder);
        }
        binder.Mistake(Place, "ANM11", $"Nothing on {(Target.Length > 0 ? Target : "the animator's object")} has a field {field}");
        return null;
    }

    private TrackValues? Read(Meaning meaning, ValueBinder binder)
    {
        if (known != null && knownFor == meaning)
            return known;
        (knownFor, known) = (meaning, ReadNew(meaning, binder));
        return known;
    }

    private TrackValues? ReadNew(Meaning meaning, ValueBinder binder)
    {
        if (meaning.Owner == typeof(SceneObject))
            return ReadSteps(typeof(bool), static (it, value) => ((SceneObject)it).SetActive((bool)value!), binder);
        if (meaning.Field.Equals("enabled", StringComparison.OrdinalIgnoreCase))
            return ReadSteps(typeof(bool), static (it, value) => ((Component)it).Enabled = (bool)value!, binder);
        if (MemberAccess.Find(meaning.Owner, meaning.Field) is not { } member)
        {
            binder.Mistake(Place, "ANM11", $"{meaning.Owner.Name} has no field {meaning.Field}");
            return null;
        }
        return CurveValues.CanMove(member) ? ReadCurves(member, binder) : ReadSteps(member.ValueType, member.Set, binder);
    }

    private CurveValues? ReadCurves(MemberAccess member, ValueBinder binder)
    {
        var values = new object[Keys.Count];
        for (var i = 0; i < values.Length; i++)
        {
            var text = Keys[i].Text;
            // As in templates, one number scales all sides.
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

    private static bool IsNamed(Type type, string name)
    {
        for (var at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            if (at.Name == name)
                return true;
        }
        return false;
    }
}
