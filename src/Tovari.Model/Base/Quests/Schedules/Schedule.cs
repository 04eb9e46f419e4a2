namespace Tovari;

/// <summary>Determines when a quest is available. All times are in UTC.</summary>
public abstract class Schedule
{
    public virtual bool IsPermanent() => false;

    public abstract bool IsActive();

    /// <summary>Returns a number that changes with each new period.</summary>
    public abstract int GetUniqueId();

    public abstract TimeSpan GetRemainingTime();

    /// <summary>Returns the end of the current period; for a permanent schedule, the current time.</summary>
    public abstract DateTime GetExpirationDate();
}
