namespace Tovari;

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
