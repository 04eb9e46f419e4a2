using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>Lets tests wait for the server's timed actions and notifications by moving its clock, instead of in real time.</summary>
internal static class ServerTestExtensions
{
    /// <summary>Longer than any delay that the tests wait for.</summary>
    private const int MaxSeconds = 200;

    /// <summary>Moves the server's clock in steps of one second until the condition is met.</summary>
    /// <param name="message">Message of the failed test if the condition isn't met after <see cref="MaxSeconds"/>.</param>
    public static void PassTimeUntil(this GameServer server, Func<bool> isDone, string message)
    {
        for (var seconds = 0; !isDone(); seconds++)
        {
            Assert.True(seconds < MaxSeconds, message);
            server.MoveClock(TimeSpan.FromSeconds(1));
        }
    }

    /// <summary>Starts to record the notifications that the server sends to a session.</summary>
    public static RecordedNotifications RecordNotifications(this GameServer server, ClientSession session)
    {
        var notices = new RecordedNotifications(server);
        server.RunOnServer(() => session.StartNotifications(notices.Add));
        return notices;
    }
}

internal sealed class RecordedNotifications(GameServer server)
{
    private readonly ConcurrentQueue<object> waiting = [];

    public void Add(byte[] notice) => waiting.Enqueue(SerializeUtils.GetObjectInternal(notice)!);

    /// <summary>Waits for the next notification of type <typeparamref name="T"/>, and discards those of other types before it.</summary>
    public T Await<T>() where T : class
    {
        T? wanted = null;
        server.PassTimeUntil(() =>
        {
            while (wanted == null && waiting.TryDequeue(out var notice))
                wanted = notice as T;
            return wanted != null;
        }, typeof(T).Name + " was never received");
        return wanted!;
    }
}

/// <summary>A clock that always returns the time of its creation.</summary>
internal sealed class StoppedClock : TimeService.IClock
{
    public DateTime UtcNow { get; } = DateTime.UtcNow;
}
