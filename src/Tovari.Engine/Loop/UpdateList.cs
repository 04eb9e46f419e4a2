namespace Tovari.Engine;

/// <summary>
/// Items that are updated once per pass, in the order in which they were added. Items may be added and removed during a pass: removed
/// ones are skipped, new ones wait for the next pass.
/// </summary>
/// <param name="onAdded">Called at the end of a pass for each item that was added during the pass, but not for items that this action itself
/// adds.</param>
internal sealed class UpdateList<T>(Action<T> step, Action<T>? onAdded = null) where T : class
{
    private readonly List<T?> items = [];
    private readonly Dictionary<T, int> indices = [];

    public void Add(T item)
    {
        if (indices.TryAdd(item, items.Count))
            items.Add(item);
    }

    public void Remove(T item)
    {
        if (indices.Remove(item, out var index))
            items[index] = null;
    }

    public void Run()
    {
        var count = items.Count;
        Run(step, 0, count);
        if (onAdded != null)
            Run(onAdded, count, items.Count);
        // Closing the gaps visits every item, so this is only done when gaps make up more than half of the list.
        if (items.Count > 2 * indices.Count)
            CloseGaps();
    }

    private void Run(Action<T> action, int from, int until)
    {
        for (var i = from; i < until; i++)
        {
            var item = items[i];
            if (item is null or EngineObject { Lifetime: not Lifetime.Alive })
                continue;
            Guard.Run(item, action);
        }
    }

    private void CloseGaps()
    {
        items.RemoveAll(static item => item == null);
        for (var i = 0; i < items.Count; i++)
            indices[items[i]!] = i;
    }
}
