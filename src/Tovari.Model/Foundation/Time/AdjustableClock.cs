namespace Tovari;

/// <summary>The device's clock, corrected by its difference from the server's time at the first synchronisation.</summary>
public class AdjustableClock : TimeService.IClock
{
    private readonly Func<DateTime> deviceUtcNow;
    private bool isAdjusted;
    private TimeSpan adjustTimeSpan;

    public AdjustableClock(Func<DateTime> deviceUtcNow) => this.deviceUtcNow = deviceUtcNow;

    public DateTime UtcNow => isAdjusted ? deviceUtcNow() + adjustTimeSpan : deviceUtcNow();

    /// <summary>
    /// The first call sets the clock to the server's current time. Later calls don't change it, but throw if the device's clock has gained or
    /// lost more than 5 minutes since then.
    /// </summary>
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
