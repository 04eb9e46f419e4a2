using System.Linq.Expressions;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>A <see cref="MemberAccess"/> whose values are of a type known while compiling.</summary>
public sealed class MemberAccess<T> : MemberAccess
{
    /// <summary>Compiling costs as much as thousands of slow writes, and most members of a screen are set a few times only.</summary>
    private const int SlowWrites = 500;

    private readonly MemberInfo[] path;
    private int slowWrites;
    private Func<object, T>? read;
    private Action<object, T>? write;

    internal MemberAccess(Type owner, MemberInfo[] path) : base(owner, path) => this.path = path;

    public override Type ValueType => typeof(T);

    public T Read(object owner) => (read ??= CompileRead())(owner);

    public void Write(object owner, T value) => (write ??= CompileWrite())(owner, value);

    public override object? Get(object owner) => Read(owner);

    public override void Set(object owner, object? value)
    {
        if (write == null && path.Length == 1 && slowWrites++ < SlowWrites)
            SetSlowly(owner, value);
        else
            Write(owner, (T)value!);
    }

    private void SetSlowly(object owner, object? value)
    {
        if (path[0] is FieldInfo field)
            field.SetValue(owner, value);
        else
            ((PropertyInfo)path[0]).SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    private Func<object, T> CompileRead()
    {
        var it = Expression.Parameter(typeof(object));
        Expression at = Unwrap(it);
        foreach (var member in path)
            at = Expression.MakeMemberAccess(at, member);
        return Expression.Lambda<Func<object, T>>(at, it).Compile();
    }

    private Action<object, T> CompileWrite()
    {
        var it = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(T));
        return Expression.Lambda<Action<object, T>>(Assign(Unwrap(it), 0, value), it, value).Compile();
    }

    /// <summary>A part of a value type changes in a copy, which then replaces the whole.</summary>
    private Expression Assign(Expression owner, int step, Expression value)
    {
        var member = Expression.MakeMemberAccess(owner, path[step]);
        if (step == path.Length - 1)
            return Expression.Assign(member, value);
        if (!member.Type.IsValueType)
            return Assign(member, step + 1, value);
        var copy = Expression.Variable(member.Type);
        return Expression.Block([copy], Expression.Assign(copy, member), Assign(copy, step + 1, value), Expression.Assign(member, copy));
    }

    private Expression Unwrap(Expression it) => Owner.IsValueType ? Expression.Unbox(it, Owner) : Expression.Convert(it, Owner);
}
