using System.Linq.Expressions;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>
/// A <see cref="MemberAccess"/> for a value of type T. It uses reflection at first, because compiling takes much longer than a single use. After many
/// uses, it compiles faster code on a background thread.
/// </summary>
public sealed class MemberAccess<T> : MemberAccess
{
    private const int UsesBeforeCompiling = 500;

    private int slowReadCount;
    private int slowWriteCount;
    private volatile Func<object, T>? read;
    private volatile Action<object, T>? write;

    internal MemberAccess()
    {
    }

    public override Type ValueType => typeof(T);

    public T Read(object owner) => read is { } compiled ? compiled(owner) : ReadSlowly(owner);

    public void Write(object owner, T value)
    {
        if (write is { } compiled)
            compiled(owner, value);
        else
            WriteSlowly(owner, value);
    }

    public override object? Get(object owner) => Read(owner);

    public override void Set(object owner, object? value) => Write(owner, value == null ? default! : (T)value);

    private T ReadSlowly(object owner)
    {
        if (slowReadCount++ == UsesBeforeCompiling)
            Task.Run(() => read = CompileRead());
        if (members.Length > 1)
            return (T)RemainingAccess!.Get(FirstAccess!.Get(owner)!)!;
        // Reads properties through a delegate, because a call by reflection would compile a stub for each one.
        return members[0] is FieldInfo field ? (T)field.GetValue(owner)! : ((PropertyInfo)members[0]).GetMethod!.CreateDelegate<Func<T>>(owner)();
    }

    private void WriteSlowly(object owner, T value)
    {
        if (slowWriteCount++ == UsesBeforeCompiling)
            Task.Run(() => write = CompileWrite());
        if (members.Length > 1)
        {
            // A struct is changed in a copy, which then replaces the original.
            var part = FirstAccess!.Get(owner)!;
            RemainingAccess!.Set(part, value);
            if (FirstAccess.ValueType.IsValueType)
                FirstAccess.Set(owner, part);
        }
        else if (members[0] is FieldInfo field)
            field.SetValue(owner, value);
        else
            // With a delegate, because a call by reflection would compile a stub for each property.
            ((PropertyInfo)members[0]).SetMethod!.CreateDelegate<Action<T>>(owner)(value);
    }

    private Func<object, T> CompileRead()
    {
        var it = Expression.Parameter(typeof(object));
        Expression at = UnwrapOwner(it);
        foreach (var member in members)
            at = Expression.MakeMemberAccess(at, member);
        return Expression.Lambda<Func<object, T>>(at, it).Compile();
    }

    private Action<object, T> CompileWrite()
    {
        var it = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(T));
        return Expression.Lambda<Action<object, T>>(CreateAssignment(UnwrapOwner(it), 0, value), it, value).Compile();
    }

    /// <summary>Returns the expression that assigns a value. A struct is changed in a copy, which then replaces the original.</summary>
    private Expression CreateAssignment(Expression owner, int step, Expression value)
    {
        var member = Expression.MakeMemberAccess(owner, members[step]);
        if (step == members.Length - 1)
            return Expression.Assign(member, value);
        if (!member.Type.IsValueType)
            return CreateAssignment(member, step + 1, value);
        var copy = Expression.Variable(member.Type);
        return Expression.Block([copy], Expression.Assign(copy, member), CreateAssignment(copy, step + 1, value), Expression.Assign(member, copy));
    }

    private Expression UnwrapOwner(Expression it) => Owner.IsValueType ? Expression.Unbox(it, Owner) : Expression.Convert(it, Owner);
}
