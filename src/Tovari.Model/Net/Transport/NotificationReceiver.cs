namespace Tovari;

/// <summary>The connection on which the server speaks by itself.</summary>
public abstract class NotificationReceiver
{
    public abstract bool IsDisconnection { get; }

    /// <summary>Runs the timers of the connection, and notices when it is lost.</summary>
    public abstract void Update(DateTime utcNow);

    /// <summary>Takes the oldest notice that waits; null when there is none.</summary>
    public abstract object? GetNotification();

    public abstract void Close();
}
