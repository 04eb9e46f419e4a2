namespace Tovari;

/// <summary>Schedules notifications that appear even if the game isn't running.</summary>
public interface INoticeDevice
{
    /// <summary>Schedules a notification that appears after this number of seconds. Replaces a notification with the same id.</summary>
    void Schedule(int id, string body, int seconds);

    void Cancel(int id);

    void CancelAll();
}
