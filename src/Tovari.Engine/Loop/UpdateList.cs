namespace Tovari.Engine;

/// <summary>
/// Components in the order in which they joined. They may join and leave while it runs: who leaves is skipped,
/// who joins waits for the next pass.
/// </summary>
internal sealed class UpdateList(Action<Component> step)
{
    private readonly List<Component?> items = [];
    private int holes;

    public void Add(Component component) => items.Add(component);

    public void Remove(Component component)
    {
        var index = items.IndexOf(component);
        if (index < 0)
            return;
        items[index] = null;
        holes++;
    }

    public void Run()
    {
        var count = items.Count;
        for (var i = 0; i < count; i++)
        {
            var component = items[i];
            if (component is { Lifetime: Lifetime.Alive })
                Guard.Run(component, step);
        }
        if (holes == 0)
            return;
        items.RemoveAll(static c => c == null);
        holes = 0;
    }
}
