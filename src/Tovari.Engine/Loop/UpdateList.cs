namespace Tovari.Engine;

/// <summary>
/// Items that are updated once per pass, in the order in which they were added. Items may be added and removed during a pass: removed
/// ones are skipped, new ones wait for the next pass.
/// </summary>
/// <param name="greet">Called at the end of a pass for each item that was added during it, but not for items that are added by such a call.</param>
internal sealed class UpdateList<T>(Action<T> step, Action<T>? greet = null) where T : class
{
    private readonly List<T?> items = [];
    private readonly Dictionary<T, int> places = [];

    public void Add(T item)
    {
        if (places.TryAdd(item, items.Count))
            items.Add(item);
    }

    public void Remove(T item)
    {
        if (places.Remove(item, out var place))
            items[place] = null;
    }

    public void Run()
    {
        var count = items.Count;
        Run(step, 0, count);
        if (greet != null)
            Run(greet, count, items.Count);
        // Closing the gaps visits every item, so it waits until more than half of the list are gaps.
        if (items.Count > 2 * places.Count)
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
            places[items[i]!] = i;
    }
}
