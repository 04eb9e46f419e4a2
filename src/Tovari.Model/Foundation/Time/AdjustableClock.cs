namespace Tovari;

/// <summary>The device's clock, moved by the distance to the server's that the first synchronisation found.</summary>
public class AdjustableClock : TimeService.IClock
{
    private readonly Func<DateTime> deviceUtcNow;
    private bool isAdjusted;
    private TimeSpan adjustTimeSpan;

    public AdjustableClock(Func<DateTime> deviceUtcNow) => this.deviceUtcNow = deviceUtcNow;

    public DateTime UtcNow => isAdjusted ? deviceUtcNow() + adjustTimeSpan : deviceUtcNow();

    /// <summary>Takes a server time just received. A device clock that was changed since the first one ends the session.</summary>
    public void Adjust(DateTime utcTime)
    {
        var offset = utcTime - deviceUtcNow();
        if (!isAdjusted)
        {
            adjustTimeSpan = offset;
            isAdjusted = true;
            return;
        }
        if (Math.Abs((adjustTimeSpan - offset).TotalMinutes) > 5)
            throw new VokCommonException("時刻の同期ズレが発生しています。", true);
    }
}
