namespace Tovari;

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
