using Tovari.Engine;

namespace Tovari;

/// <summary>Threads for work beside the game. All of them stop when it ends.</summary>
public static class ThreadUtils
{
    /// <summary>Those of this game alone: another one in the process, as in tests, goes on.</summary>
    private static HashSet<UserThread> AliveThreads => World.Current.State<HashSet<UserThread>>();

    /// <summary>Whether one of them still works.</summary>
    internal static bool AreAtWork => GetAliveThreads().Length > 0;

    /// <summary>Has every thread stop where it waits next; one that never waits ends with the program.</summary>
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

    /// <summary>The same, and waits until the last one has stopped.</summary>
    public static void KillAllThreadsAndWaitEnd()
    {
        var threads = GetAliveThreads();
        KillAllThreads();
        WaitEnd(threads);
    }

    /// <summary>Waits until all have done their work.</summary>
    public static void WaitAllThreads() => WaitEnd(GetAliveThreads());

    /// <summary>A thread that nobody stops and that must be started by the caller.</summary>
    public static Thread CreateServerThread(ThreadStart threadStart) => new(threadStart);

    /// <summary>The calling thread no longer keeps the program alive.</summary>
    public static void SetAsBackground() => Thread.CurrentThread.IsBackground = true;

    private static UserThread[] GetAliveThreads()
    {
        var threads = AliveThreads;
        lock (threads)
            return [.. threads];
    }

    /// <summary>Outside of the lock, which each thread takes at its end.</summary>
    private static void WaitEnd(UserThread[] threads) => Array.ForEach(threads, static thread => thread.Thread.Join());

    /// <param name="ts">What the thread does. An error in it is the caller's to catch.</param>
    /// <param name="abortAction">Runs before the thread is stopped from outside.</param>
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
                // Stopped from outside, perhaps while it waited for the lock. Whoever did so has forgotten it.
            }
        }
    }
}
