namespace Tovari.Engine;

/// <summary>Handlers of one notice. They may come and go while it runs; an error ends only the handler that made it.</summary>
internal sealed class HandlerList<T>
{
    private Action<T>[] handlers = [];

    public void Add(Action<T> handler) => handlers = [.. handlers, handler];

    public void Remove(Action<T> handler)
    {
        var index = Array.LastIndexOf(handlers, handler);
        if (index >= 0)
            handlers = [.. handlers[..index], .. handlers[(index + 1)..]];
    }

    public void Raise(T subject)
    {
        foreach (var handler in handlers)
            Guard.Run(subject, handler);
    }
}
