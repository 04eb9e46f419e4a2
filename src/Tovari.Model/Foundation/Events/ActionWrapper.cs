namespace Tovari;

/// <summary>
/// The handlers of one event. An empty handler is always included, so that <see cref="Action"/> is never null. `+` and `-` change their left operand.
/// If it is null, they create a new object, so their result must be assigned. Raise the event with <see cref="ActionWrapperExtension"/>.
/// </summary>
public class ActionWrapper : ActionWrapperInterface<ActionWrapper, Action>
{
    private static readonly Action EmptyHandler = static () => { };

    private Action action = EmptyHandler;

    /// <summary>A snapshot of the current handlers as one delegate.</summary>
    public Action Action => action;

    public static ActionWrapper operator +(ActionWrapper? a, Action? b)
    {
        a ??= new ActionWrapper();
        AtomicDelegate.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper operator -(ActionWrapper? a, Action? b)
    {
        a ??= new ActionWrapper();
        AtomicDelegate.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper Add(Action? b) => this + b;

    public ActionWrapper Remove(Action? b) => this - b;

    /// <summary>
    /// Calls the handlers in the order in which they were added. If one throws an exception, the later ones aren't called, and the exception reaches
    /// the caller.
    /// </summary>
    public void ExecuteInternal() => action();

    public override string ToString() => AtomicDelegate.ToText(action, withTarget: true);
}

/// <summary>An <see cref="ActionWrapper"/> whose handlers take one argument.</summary>
public class ActionWrapper<T1> : ActionWrapperInterface<ActionWrapper<T1>, Action<T1>>
{
    private static readonly Action<T1> EmptyHandler = static _ => { };

    private Action<T1> action = EmptyHandler;

    /// <summary>A snapshot of the current handlers as one delegate.</summary>
    public Action<T1> Action => action;

    public static ActionWrapper<T1> operator +(ActionWrapper<T1>? a, Action<T1>? b)
    {
        a ??= new ActionWrapper<T1>();
        AtomicDelegate.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1> operator -(ActionWrapper<T1>? a, Action<T1>? b)
    {
        a ??= new ActionWrapper<T1>();
        AtomicDelegate.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1> Add(Action<T1>? b) => this + b;

    public ActionWrapper<T1> Remove(Action<T1>? b) => this - b;

    /// <summary>
    /// Calls the handlers in the order in which they were added. If one throws an exception, the later ones aren't called, and the exception reaches
    /// the caller.
    /// </summary>
    public void ExecuteInternal(T1 arg1) => action(arg1);

    public override string ToString() => AtomicDelegate.ToText(action, withTarget: false);
}

/// <summary>An <see cref="ActionWrapper"/> whose handlers take two arguments.</summary>
public class ActionWrapper<T1, T2> : ActionWrapperInterface<ActionWrapper<T1, T2>, Action<T1, T2>>
{
    private static readonly Action<T1, T2> EmptyHandler = static (_, _) => { };

    private Action<T1, T2> action = EmptyHandler;

    /// <summary>A snapshot of the current handlers as one delegate.</summary>
    public Action<T1, T2> Action => action;

    public static ActionWrapper<T1, T2> operator +(ActionWrapper<T1, T2>? a, Action<T1, T2>? b)
    {
        a ??= new ActionWrapper<T1, T2>();
        AtomicDelegate.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1, T2> operator -(ActionWrapper<T1, T2>? a, Action<T1, T2>? b)
    {
        a ??= new ActionWrapper<T1, T2>();
        AtomicDelegate.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1, T2> Add(Action<T1, T2>? b) => this + b;

    public ActionWrapper<T1, T2> Remove(Action<T1, T2>? b) => this - b;

    /// <summary>
    /// Calls the handlers in the order in which they were added. If one throws an exception, the later ones aren't called, and the exception reaches
    /// the caller.
    /// </summary>
    public void ExecuteInternal(T1 arg1, T2 arg2) => action(arg1, arg2);

    public override string ToString() => AtomicDelegate.ToText(action, withTarget: false);
}

/// <summary>An <see cref="ActionWrapper"/> whose handlers take three arguments.</summary>
public class ActionWrapper<T1, T2, T3> : ActionWrapperInterface<ActionWrapper<T1, T2, T3>, Action<T1, T2, T3>>
{
    private static readonly Action<T1, T2, T3> EmptyHandler = static (_, _, _) => { };

    private Action<T1, T2, T3> action = EmptyHandler;

    /// <summary>A snapshot of the current handlers as one delegate.</summary>
    public Action<T1, T2, T3> Action => action;

    public static ActionWrapper<T1, T2, T3> operator +(ActionWrapper<T1, T2, T3>? a, Action<T1, T2, T3>? b)
    {
        a ??= new ActionWrapper<T1, T2, T3>();
        AtomicDelegate.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1, T2, T3> operator -(ActionWrapper<T1, T2, T3>? a, Action<T1, T2, T3>? b)
    {
        a ??= new ActionWrapper<T1, T2, T3>();
        AtomicDelegate.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1, T2, T3> Add(Action<T1, T2, T3>? b) => this + b;

    public ActionWrapper<T1, T2, T3> Remove(Action<T1, T2, T3>? b) => this - b;

    /// <summary>
    /// Calls the handlers in the order in which they were added. If one throws an exception, the later ones aren't called, and the exception reaches
    /// the caller.
    /// </summary>
    public void ExecuteInternal(T1 arg1, T2 arg2, T3 arg3) => action(arg1, arg2, arg3);

    public override string ToString() => AtomicDelegate.ToText(action, withTarget: false);
}

/// <summary>An event to which handlers can be added and from which they can be removed.</summary>
/// <typeparam name="T">The implementing class itself.</typeparam>
/// <typeparam name="U">The delegate type of the handlers.</typeparam>
public interface ActionWrapperInterface<out T, in U> where T : ActionWrapperInterface<T, U>
{
    T Add(U b);

    T Remove(U b);
}

/// <summary>An event that <see cref="IsEnable"/> can disable. Handlers can be added and removed even then.</summary>
public class AvertibleActionWrapper<T> : ActionWrapper<T>
{
    public bool IsEnable { get; set; } = true;

    // Needed for `+=` and `-=`: the operators of the base class return the base class, which can't be assigned to a variable of this type.
    public static AvertibleActionWrapper<T> operator +(AvertibleActionWrapper<T>? a, Action<T>? b)
    {
        a ??= new AvertibleActionWrapper<T>();
        a.Add(b);
        return a;
    }

    public static AvertibleActionWrapper<T> operator -(AvertibleActionWrapper<T>? a, Action<T>? b)
    {
        a ??= new AvertibleActionWrapper<T>();
        a.Remove(b);
        return a;
    }

    public void TryExecute(T arg)
    {
        if (IsEnable)
            ExecuteInternal(arg);
    }
}
