/*
 * Lets `+` and `-` on a wrapper reach Add and Remove of the wrapped object, and keeps what these
 * return for the next call.
 */
namespace Tovari;

/// <summary>Wraps an event. `+` and `-` add and remove its handlers, and throw if the wrapper is null.</summary>
public class EventListenerWrapper<T, U>(ActionWrapperInterface<T, U> action) where T : ActionWrapperInterface<T, U>
{
    private ActionWrapperInterface<T, U> action = action;

    public T Action => (T)action;

    /// <summary>
    /// Changes and returns the left operand itself, so after `+=` the variable still holds the same
    /// wrapper.
    /// </summary>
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
