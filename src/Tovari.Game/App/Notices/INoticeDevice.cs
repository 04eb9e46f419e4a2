namespace Tovari;

/// <summary>Schedules notifications, which appear even if the game isn't running.</summary>
public interface INoticeDevice
{
    /// <summary>Schedules a notification in this number of seconds. Replaces one with the same id.</summary>
    void Show(int id, string body, int seconds);

    void Cancel(int id);

    void CancelAll();
}
