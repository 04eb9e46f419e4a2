using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>
/// One member of a type, or a part of it such as "Color.A" or "LocalPosition.X", read and written at the speed of
/// compiled code. Ask for <see cref="MemberAccess{T}"/> to move values without boxing them.
/// </summary>
public abstract class MemberAccess
{
    private static readonly ConcurrentDictionary<(Type Owner, string Path), MemberAccess?> Known = new();

    private protected MemberAccess(Type owner, MemberInfo[] path)
    {
        Owner = owner;
        Path = string.Join('.', path.Select(m => m.Name));
        Member = path[0];
    }

    public Type Owner { get; }

    public string Path { get; }

    public abstract Type ValueType { get; }

    internal MemberInfo Member { get; }

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    /// <summary>
    /// Null when the type has no such member that templates may set. Upper and lower case are the same; every step but
    /// the first must be a part of a value type or of a record.
    /// </summary>
    public static MemberAccess? Find(Type owner, string path) => Known.GetOrAdd((owner, path), static key => Resolve(key.Owner, key.Path));

    /// <summary>The same for a member of a known type; null also when it is of another.</summary>
    public static MemberAccess<T>? Find<T>(Type owner, string path) => Find(owner, path) as MemberAccess<T>;

    public override string ToString() => $"{Owner.Name}.{Path}";

    private static MemberAccess? Resolve(Type owner, string path)
    {
        var names = path.Split('.');
        var members = new MemberInfo[names.Length];
        var at = owner;
        for (var i = 0; i < names.Length; i++)
        {
            if (MemberTable.Of(at).Find(names[i]) is not { } member)
                return null;
            members[i] = member;
            at = MemberTable.TypeOf(member);
        }
        var kind = typeof(MemberAccess<>).MakeGenericType(at);
        return (MemberAccess)Activator.CreateInstance(kind, BindingFlags.Instance | BindingFlags.NonPublic, null, [owner, members], null)!;
    }
}
