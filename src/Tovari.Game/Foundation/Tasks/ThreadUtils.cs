using Tovari.Engine;

namespace Tovari;

/// <summary>Creates threads, and interrupts each <see cref="UserThread"/> when the game closes.</summary>
public static class ThreadUtils
{
    /// <summary>Each running <see cref="UserThread"/> of the current world. A process can contain several worlds, for example in tests.</summary>
    private static HashSet<UserThread> AliveThreads => World.Current.State<HashSet<UserThread>>();

    /// <summary>
    /// Whether any <see cref="UserThread"/> of the current world is running. Threads that <see cref="KillAllThreads"/> has interrupted don't count.
    /// </summary>
    internal static bool AnyThreadIsRunning => CopyAliveThreads().Length > 0;

    /// <summary>
    /// Interrupts each <see cref="UserThread"/> of the current world, so that it stops as soon as it waits. A thread that never waits isn't stopped.
    /// </summary>
    public static void KillAllThreads()
    {
        var threads = AliveThreads;
        lock (threads)
        {
            foreach (var thread in threads)
                thread.Abort();
            threads.Clear();
        }
    }

    public static void KillAllThreadsAndWaitEnd()
    {
        var threads = CopyAliveThreads();
        KillAllThreads();
        WaitForThreads(threads);
    }

    public static void WaitAllThreads() => WaitForThreads(CopyAliveThreads());

    /// <summary>Creates a thread that <see cref="KillAllThreads"/> doesn't stop. The caller must start it.</summary>
    public static Thread CreateServerThread(ThreadStart threadStart) => new(threadStart);

    /// <summary>Makes the calling thread a background thread, which doesn't keep the program running.</summary>
    public static void SetAsBackground() => Thread.CurrentThread.IsBackground = true;

    private static UserThread[] CopyAliveThreads()
    {
        var threads = AliveThreads;
        lock (threads)
            return [.. threads];
    }

    /// <summary>Waits for threads to end. Must be called without the lock on the set of threads, because they may need it to end.</summary>
    private static void WaitForThreads(UserThread[] threads) => Array.ForEach(threads, static thread => thread.Thread.Join());

    /// <param name="ts">The method that the thread runs. It must catch all exceptions except <see cref="ThreadInterruptedException"/>.</param>
    /// <param name="abortAction">Called before the thread is interrupted.</param>
    public sealed class UserThread(Action ts, Action? abortAction = null, ThreadPriority prio = ThreadPriority.Normal)
    {
        private readonly HashSet<UserThread> aliveThreads = AliveThreads;

        public Thread Thread { get; private set; } = null!;

        public void Start()
        {
            Thread = new Thread(Run) { Priority = prio, IsBackground = true };
            lock (aliveThreads)
                aliveThreads.Add(this);
            Thread.Start();
        }

        internal void Abort()
        {
            abortAction.Call();
            Thread.Interrupt();
        }

        private void Run()
        {
            try
            {
                ts();
                lock (aliveThreads)
                    aliveThreads.Remove(this);
            }
            catch (ThreadInterruptedException)
            {
                // Interrupted, perhaps while waiting for the lock. KillAllThreads removes the thread from the set.
            }
        }
    }
}
