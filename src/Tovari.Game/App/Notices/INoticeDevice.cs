namespace Tovari;

/// <summary>A device that shows notices by itself, also while the game isn't running. Phones do; a desktop has none.</summary>
public interface INoticeDevice
{
    /// <summary>Takes the place of a notice with the same number.</summary>
    void Show(int id, string body, int seconds);

    void Cancel(int id);

    void CancelAll();
}
