namespace Tovari;

/// <summary>When a quest can be done. All times are universal.</summary>
public abstract class Schedule
{
    public virtual bool IsPermanent() => false;

    public abstract bool IsActive();

    /// <summary>Changes with each new period.</summary>
    public abstract int GetUniqueId();

    public abstract TimeSpan GetRemainingTime();

    public abstract DateTime GetExpirationDate();
}
