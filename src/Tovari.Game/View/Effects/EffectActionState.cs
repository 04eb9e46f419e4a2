namespace Tovari;

/// <summary>Stores the event handlers of a view's effects, so that all of them can be removed together.</summary>
public class EffectActionState
{
    private readonly List<Action> unregisterActions = [];

    public void Register<TList, TAction>(ActionWrapperInterface<TList, TAction>? observers, TAction action)
        where TList : ActionWrapperInterface<TList, TAction>
    {
        if (observers == null)
            return;
        observers.Add(action);
        unregisterActions.Add(() => observers.Remove(action));
    }

    public void RegisterDestroy(IDestroyable owner, Action action)
    {
        owner.DestroyObservers += action;
        unregisterActions.Add(() => owner.DestroyObservers -= action);
    }

    /// <param name="unregister">Removes handlers that the caller has added itself.</param>
    public void Register(Action unregister) => unregisterActions.Add(unregister);

    public void Unregister()
    {
        foreach (var unregister in unregisterActions)
            unregister();
        unregisterActions.Clear();
    }
}
