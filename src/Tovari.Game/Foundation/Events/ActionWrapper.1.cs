namespace Tovari;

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
