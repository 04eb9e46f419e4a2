namespace Tovari.Engine;

/// <summary>The handlers of an event. They may be added and removed while it is raised. An exception in one doesn't stop the others.</summary>
internal sealed class HandlerList<T>
{
    /// <summary>Replaced when a handler is added or removed; a running <see cref="Raise"/> continues with the old array.</summary>
    private Action<T>[] handlers = [];

    public void Add(Action<T> handler) => handlers = [.. handlers, handler];

    public void Remove(Action<T> handler)
    {
        var index = Array.LastIndexOf(handlers, handler);
        if (index >= 0)
            handlers = [.. handlers[..index], .. handlers[(index + 1)..]];
    }

    public void Raise(T argument)
    {
        foreach (var handler in handlers)
            Guard.Run(argument, handler);
    }
}
