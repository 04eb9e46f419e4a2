using System.Collections.Concurrent;

namespace Tovari.Server;

/// <summary>What the server does by itself it does by its clock. So nobody waits for the real one, on which a busy machine does little.</summary>
internal static class PassingTime
{
    /// <summary>Longer than anybody on the server thinks about anything.</summary>
    private const int MostSeconds = 200;

    /// <summary>Lets the server live through one second after another until it is done.</summary>
    /// <param name="otherwise">What the test says when it never is.</param>
    public static void PassTimeUntil(this GameServer server, Func<bool> isDone, string otherwise)
    {
        for (var seconds = 0; !isDone(); seconds++)
        {
            Assert.True(seconds < MostSeconds, otherwise);
            server.MoveClock(TimeSpan.FromSeconds(1));
        }
    }

    /// <summary>Begins to hear what the server says by itself.</summary>
    public static Notices Listen(this GameServer server, ClientSession session)
    {
        var notices = new Notices(server);
        server.Do(() => session.Listen(notices.Add));
        return notices;
    }
}

internal sealed class Notices(GameServer server)
{
    private readonly ConcurrentQueue<object> waiting = [];

    public void Add(byte[] notice) => waiting.Enqueue(SerializeUtils.GetObjectInternal(notice)!);

    /// <summary>The next notice of that kind. Others on the way are skipped.</summary>
    public T Await<T>() where T : class
    {
        T? wanted = null;
        server.PassTimeUntil(() =>
        {
            while (wanted == null && waiting.TryDequeue(out var notice))
                wanted = notice as T;
            return wanted != null;
        }, typeof(T).Name + " never came");
        return wanted!;
    }
}

/// <summary>For a server whose time passes only when the test moves it.</summary>
internal sealed class StoppedClock : TimeService.IClock
{
    public DateTime UtcNow { get; } = DateTime.UtcNow;
}
