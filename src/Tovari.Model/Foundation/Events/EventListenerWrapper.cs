namespace Tovari;

/// <summary>Contains the event for which a handler was registered. `+` and `-` throw if the wrapper is null.</summary>
public class EventListenerWrapper<T, U>(ActionWrapperInterface<T, U> action) where T : ActionWrapperInterface<T, U>
{
    private ActionWrapperInterface<T, U> action = action;

    public T Action => (T)action;

    public static EventListenerWrapper<T, U> operator +(EventListenerWrapper<T, U>? a, U b)
    {
        var wrapper = ThrowIfNull(a);
        wrapper.action = wrapper.action.Add(b);
        return wrapper;
    }

    public static EventListenerWrapper<T, U> operator -(EventListenerWrapper<T, U>? a, U b)
    {
        var wrapper = ThrowIfNull(a);
        wrapper.action = wrapper.action.Remove(b);
        return wrapper;
    }

    private static EventListenerWrapper<T, U> ThrowIfNull(EventListenerWrapper<T, U>? a) => a ?? throw new Exception("ActionWrapper is null");
}
