namespace Tovari.Engine;

/// <summary>
/// Passes Escape to the handlers, one after the other, until one has handled it. Handlers with a higher rank come first, and among equal ones the
/// last one added. Skips destroyed, disabled and inactive components.
/// </summary>
public sealed class BackKey : WorldModule
{
    private readonly List<IBackHandler> handlers = [];
    private bool wasDown;

    /// <summary>Adds the handler in front of all others of its rank, or moves it there.</summary>
    public void Add(IBackHandler handler)
    {
        handlers.Remove(handler);
        handlers.Add(handler);
    }

    public void Remove(IBackHandler handler) => handlers.Remove(handler);

    protected internal override void Attach() => World.AddToStage(FrameStage.BackKey, Step);

    private void Step()
    {
        // Ignores key repeat: holding Escape would close one screen after the other.
        var isRepeated = wasDown;
        wasDown = World.Module<InputDevices>().Keys.IsDownNow(Key.Escape);
        if (isRepeated || !Input.WasKeyPressed(Key.Escape))
            return;
        handlers.RemoveAll(static h => h is Component component && !component.Exists());
        foreach (var handler in handlers.ToArray().Reverse().OrderByDescending(static h => h.Rank))
        {
            if (handler is Component { IsEnabledInScene: false })
                continue;
            // If a handler throws, the key counts as handled, so that nothing behind it closes instead.
            var isHandled = true;
            Guard.Run(handler, h => isHandled = h.OnBack());
            if (isHandled)
                return;
        }
    }
}
