using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>
/// Reads and writes a member of a type, or a part of a member's value, such as "Color.A" or "LocalPosition.X". Use <see cref="MemberAccess{T}"/> to
/// avoid boxing.
/// </summary>
public abstract class MemberAccess
{
    private static readonly ConcurrentDictionary<(Type Owner, string Path), MemberAccess?> Cache = new();

    private protected MemberInfo[] members = [];

    public Type Owner { get; private set; } = null!;

    public string Path { get; private set; } = "";

    public abstract Type ValueType { get; }

    internal MemberInfo FirstMember => members[0];

    /// <summary>
    /// For the path "Color.A": the access to "Color", while <see cref="RemainingAccess"/> is the access to "A" in that value. Null for a single
    /// member.
    /// </summary>
    private protected MemberAccess? FirstAccess { get; private set; }

    private protected MemberAccess? RemainingAccess { get; private set; }

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    /// <summary>
    /// Returns null if the type has no such member that templates may set. Ignores case. A path such as "A.B" can't be read or written while the
    /// value of A is null.
    /// </summary>
    public static MemberAccess? Find(Type owner, string path) => Cache.GetOrAdd((owner, path), static key => Resolve(key.Owner, key.Path));

    /// <summary>Like the other overload, but also returns null if the member has another type.</summary>
    public static MemberAccess<T>? Find<T>(Type owner, string path) => Find(owner, path) as MemberAccess<T>;

    public override string ToString() => $"{Owner.Name}.{Path}";

    private static MemberAccess? Resolve(Type owner, string path)
    {
        var names = path.Split('.');
        var members = new MemberInfo[names.Length];
        var at = owner;
        for (var i = 0; i < names.Length; i++)
        {
            if (MemberTable.GetFor(at).Find(names[i]) is not { } member)
                return null;
            members[i] = member;
            at = MemberTable.GetValueType(member);
        }
        // Without constructor arguments: with them, reflection would compile a call of the constructor for each type.
        var access = (MemberAccess)Activator.CreateInstance(typeof(MemberAccess<>).MakeGenericType(at), nonPublic: true)!;
        (access.Owner, access.Path, access.members) = (owner, string.Join('.', members.Select(static m => m.Name)), members);
        if (members.Length > 1)
            (access.FirstAccess, access.RemainingAccess) = (Find(owner, names[0]), Find(MemberTable.GetValueType(members[0]), path[(names[0].Length + 1)..]));
        return access;
    }
}
