namespace Tovari;

/// <summary>
/// The handlers of one event of a model object. There is always at least a do-nothing handler, so owners fire without
/// a test. `+` and `-` change the list in place and also work on a null one; store their result back.
/// Fire with <see cref="ActionWrapperExtension"/>.
/// </summary>
public class ActionWrapper : ActionWrapperInterface<ActionWrapper, Action>
{
    private static readonly Action Nothing = static () => { };

    private Action action = Nothing;

    /// <summary>The present handlers as one callback; it doesn't change when handlers come and go.</summary>
    public Action Action => action;

    public static ActionWrapper operator +(ActionWrapper? a, Action? b)
    {
        a ??= new ActionWrapper();
        HandlerSequence.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper operator -(ActionWrapper? a, Action? b)
    {
        a ??= new ActionWrapper();
        HandlerSequence.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper Add(Action? b) => this + b;

    public ActionWrapper Remove(Action? b) => this - b;

    /// <summary>Calls the handlers in the order in which they were added; an error ends the firing and reaches the owner.</summary>
    public void ExecuteInternal() => action();

    public override string ToString() => HandlerSequence.Describe(action, withTarget: true);
}

/// <summary>An <see cref="ActionWrapper"/> whose event carries one argument.</summary>
public class ActionWrapper<T1> : ActionWrapperInterface<ActionWrapper<T1>, Action<T1>>
{
    private static readonly Action<T1> Nothing = static _ => { };

    private Action<T1> action = Nothing;

    /// <summary>The present handlers as one callback; it doesn't change when handlers come and go.</summary>
    public Action<T1> Action => action;

    public static ActionWrapper<T1> operator +(ActionWrapper<T1>? a, Action<T1>? b)
    {
        a ??= new ActionWrapper<T1>();
        HandlerSequence.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1> operator -(ActionWrapper<T1>? a, Action<T1>? b)
    {
        a ??= new ActionWrapper<T1>();
        HandlerSequence.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1> Add(Action<T1>? b) => this + b;

    public ActionWrapper<T1> Remove(Action<T1>? b) => this - b;

    /// <summary>Calls the handlers in the order in which they were added; an error ends the firing and reaches the owner.</summary>
    public void ExecuteInternal(T1 arg1) => action(arg1);

    public override string ToString() => HandlerSequence.Describe(action, withTarget: false);
}

/// <summary>An <see cref="ActionWrapper"/> whose event carries two arguments.</summary>
public class ActionWrapper<T1, T2> : ActionWrapperInterface<ActionWrapper<T1, T2>, Action<T1, T2>>
{
    private static readonly Action<T1, T2> Nothing = static (_, _) => { };

    private Action<T1, T2> action = Nothing;

    /// <summary>The present handlers as one callback; it doesn't change when handlers come and go.</summary>
    public Action<T1, T2> Action => action;

    public static ActionWrapper<T1, T2> operator +(ActionWrapper<T1, T2>? a, Action<T1, T2>? b)
    {
        a ??= new ActionWrapper<T1, T2>();
        HandlerSequence.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1, T2> operator -(ActionWrapper<T1, T2>? a, Action<T1, T2>? b)
    {
        a ??= new ActionWrapper<T1, T2>();
        HandlerSequence.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1, T2> Add(Action<T1, T2>? b) => this + b;

    public ActionWrapper<T1, T2> Remove(Action<T1, T2>? b) => this - b;

    /// <summary>Calls the handlers in the order in which they were added; an error ends the firing and reaches the owner.</summary>
    public void ExecuteInternal(T1 arg1, T2 arg2) => action(arg1, arg2);

    public override string ToString() => HandlerSequence.Describe(action, withTarget: false);
}

/// <summary>An <see cref="ActionWrapper"/> whose event carries three arguments.</summary>
public class ActionWrapper<T1, T2, T3> : ActionWrapperInterface<ActionWrapper<T1, T2, T3>, Action<T1, T2, T3>>
{
    private static readonly Action<T1, T2, T3> Nothing = static (_, _, _) => { };

    private Action<T1, T2, T3> action = Nothing;

    /// <summary>The present handlers as one callback; it doesn't change when handlers come and go.</summary>
    public Action<T1, T2, T3> Action => action;

    public static ActionWrapper<T1, T2, T3> operator +(ActionWrapper<T1, T2, T3>? a, Action<T1, T2, T3>? b)
    {
        a ??= new ActionWrapper<T1, T2, T3>();
        HandlerSequence.Add(ref a.action, b);
        return a;
    }

    public static ActionWrapper<T1, T2, T3> operator -(ActionWrapper<T1, T2, T3>? a, Action<T1, T2, T3>? b)
    {
        a ??= new ActionWrapper<T1, T2, T3>();
        HandlerSequence.Remove(ref a.action, b);
        return a;
    }

    public ActionWrapper<T1, T2, T3> Add(Action<T1, T2, T3>? b) => this + b;

    public ActionWrapper<T1, T2, T3> Remove(Action<T1, T2, T3>? b) => this - b;

    /// <summary>Calls the handlers in the order in which they were added; an error ends the firing and reaches the owner.</summary>
    public void ExecuteInternal(T1 arg1, T2 arg2, T3 arg3) => action(arg1, arg2, arg3);

    public override string ToString() => HandlerSequence.Describe(action, withTarget: false);
}

/// <summary>What handlers can be added to and removed from.</summary>
/// <typeparam name="T">The implementing class itself.</typeparam>
/// <typeparam name="U">The kind of handler.</typeparam>
public interface ActionWrapperInterface<out T, in U> where T : ActionWrapperInterface<T, U>
{
    T Add(U b);

    T Remove(U b);
}

/// <summary>An event that its owner can switch off for a while; handlers come and go as usual meanwhile.</summary>
public class AvertibleActionWrapper<T> : ActionWrapper<T>
{
    public bool IsEnable { get; set; } = true;

    // Without these a null field of this type would be filled with a list that has no switch.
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
