using System.Collections;

namespace Tovari.Engine;

/// <summary>
/// A coroutine. It can yield null to wait for the next frame, an <see cref="IWait"/>, another <see cref="Coroutine"/>, or an
/// iterator, which then runs to its end. After any other value it waits for one frame.
/// </summary>
public sealed class Coroutine
{
    /// <summary>Nested iterators that end immediately don't take a frame. This limit keeps an endless loop of them from freezing the game.</summary>
    private const int MaxMoveNextCallsPerStep = 1000;

    private readonly Stack<IEnumerator> iterators = new();
    private readonly World world;

    /// <summary>The coroutines that wait for the end of this one.</summary>
    private List<Coroutine>? waitingCoroutines;

    private object? awaitedObject;
    private WaitStart waitStart;
    private int lastYieldFrame = -1;
    private bool isStepping;
    private bool stopRequested;

    internal Coroutine(Component host, IEnumerator routine)
    {
        Host = host;
        world = host.World;
        iterators.Push(routine);
    }

    public Component Host { get; }

    public bool IsRunning { get; private set; } = true;

    internal bool WaitsForEndOfFrame => awaitedObject is WaitEndOfFrame;

    /// <summary>
    /// Stops the coroutine and runs its <c>finally</c> blocks, inner ones first. If it stops itself, its code first runs on to the next <c>yield</c>.
    /// </summary>
    public void Stop()
    {
        if (!IsRunning)
            return;
        stopRequested = true;
        if (!isStepping)
            End();
    }

    internal void Step()
    {
        if (!IsRunning || isStepping || !Host.Exists())
            return;
        isStepping = true;
        try
        {
            if (IsDue())
                Advance();
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, $"{Host}: coroutine");
            stopRequested = true;
        }
        isStepping = false;
        if (!stopRequested && iterators.Count > 0)
            return;
        End();
        // Coroutines that waited for this one continue in the same frame.
        waitingCoroutines?.ForEach(static f => f.Step());
    }

    private bool IsDue() => awaitedObject switch
    {
        // The runner continues these coroutines only at the end of a frame.
        WaitEndOfFrame => true,
        Coroutine other => !other.IsRunning,
        // All other waits last at least until the next frame, even in a coroutine that was started earlier in this frame.
        _ when lastYieldFrame == world.Clock.FrameCount => false,
        IWait wait => wait.IsOver(world, waitStart),
        _ => true,
    };

    /// <summary>Runs the innermost iterator, then those that yielded it, until one of them yields something to wait for.</summary>
    private void Advance()
    {
        for (var callCount = 0; iterators.Count > 0 && !stopRequested; callCount++)
        {
            if (callCount == MaxMoveNextCallsPerStep)
            {
                (awaitedObject, lastYieldFrame) = (null, world.Clock.FrameCount);
                return;
            }
            var routine = iterators.Peek();
            if (!routine.MoveNext())
            {
                iterators.Pop();
                (routine as IDisposable)?.Dispose();
                continue;
            }
            if (routine.Current is IEnumerator nested)
            {
                iterators.Push(nested);
                continue;
            }
            awaitedObject = routine.Current;
            waitStart = new WaitStart(world.Clock.Now, world.Clock.RealNow);
            lastYieldFrame = world.Clock.FrameCount;
            if (awaitedObject is not Coroutine other)
                return;
            if (!other.IsRunning)
                continue;
            (other.waitingCoroutines ??= []).Add(this);
            return;
        }
    }

    private void End()
    {
        IsRunning = false;
        while (iterators.TryPop(out var routine))
            Guard.Run(routine, static r => (r as IDisposable)?.Dispose());
    }
}
