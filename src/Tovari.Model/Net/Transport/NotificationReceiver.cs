namespace Tovari;

/// <summary>The connection on which the server sends notifications.</summary>
public abstract class NotificationReceiver
{
    public abstract bool IsDisconnection { get; }

    /// <summary>Runs the timers of the connection, and detects its loss.</summary>
    public abstract void Update(DateTime utcNow);

    /// <summary>Removes and returns the oldest unread notification; null if there is none.</summary>
    public abstract object? GetNotification();

    public abstract void Close();
}
