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
