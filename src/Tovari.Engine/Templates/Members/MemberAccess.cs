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

    private protected MemberInfo[] path = [];

    public Type Owner { get; private set; } = null!;

    public string Path { get; private set; } = "";

    public abstract Type ValueType { get; }

    internal MemberInfo Member => path[0];

    /// <summary>The first step of a longer path, and the others, which begin at its value.</summary>
    private protected MemberAccess? First { get; private set; }

    private protected MemberAccess? Rest { get; private set; }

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
        // Without arguments: with them each kind would have its constructor compiled anew.
        var access = (MemberAccess)Activator.CreateInstance(typeof(MemberAccess<>).MakeGenericType(at), nonPublic: true)!;
        (access.Owner, access.Path, access.path) = (owner, string.Join('.', members.Select(static m => m.Name)), members);
        if (members.Length > 1)
            (access.First, access.Rest) = (Find(owner, names[0]), Find(MemberTable.TypeOf(members[0]), path[(names[0].Length + 1)..]));
        return access;
    }
}
