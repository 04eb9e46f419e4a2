namespace Tovari;

/// <summary>The registration of an event handler. Calling <see cref="Unregister"/> again has no effect.</summary>
public interface RegistrationState
{
    void Unregister();

    bool IsRegistered { get; set; }
}

/// <summary>Adds the handler to the event in the constructor and removes it in <see cref="Unregister"/>.</summary>
public class EventRegistrationState<T, U> : RegistrationState where T : ActionWrapperInterface<T, U>
{
    private EventListenerWrapper<T, U> observers;

    public EventRegistrationState(ActionWrapperInterface<T, U> observers, U action)
    {
        this.observers = new EventListenerWrapper<T, U>(observers);
        Action = action;
        this.observers += action;
        IsRegistered = true;
    }

    public U Action { private get; set; }

    public bool IsRegistered { get; set; }

    public void Unregister()
    {
        if (!IsRegistered)
            return;
        observers -= Action;
        IsRegistered = false;
    }
}
