namespace Tovari.Engine;

/// <summary>Hands Escape to whoever came to the front last. Destroyed and inactive components are passed over.</summary>
public sealed class BackKey : WorldModule
{
    private readonly List<IBackHandler> handlers = [];
    private bool wasDown;

    /// <summary>Puts the handler in front of all others, also when it stands here already.</summary>
    public void Add(IBackHandler handler)
    {
        handlers.Remove(handler);
        handlers.Add(handler);
    }

    public void Remove(IBackHandler handler) => handlers.Remove(handler);

    protected internal override void Attach() => World.At(FrameStage.BackKey, Step);

    private void Step()
    {
        // The system repeats a key that is held: one screen after another would go.
        var isRepeated = wasDown;
        wasDown = World.Module<InputDevices>().Keys.IsDown(Key.Escape);
        if (isRepeated || !Input.IsKeyPressed(Key.Escape))
            return;
        handlers.RemoveAll(static h => h is Component component && !component.Exists());
        foreach (var handler in handlers.ToArray().Reverse().OrderByDescending(static h => h.Rank))
        {
            if (handler is Component { IsRunning: false })
                continue;
            // An error counts as an answer: the ones behind must not close because the first failed to.
            var taken = true;
            Guard.Run(handler, h => taken = h.OnBack());
            if (taken)
                return;
        }
    }
}
