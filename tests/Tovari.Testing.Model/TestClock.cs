namespace Tovari;

/// <summary>
/// Sets the Clock and CommandTime of TimeService to a fixed time. <see cref="Dispose"/> removes the clock and sets CommandTime to the current time.
/// Only for tests of the collection "Shared state".
/// </summary>
public sealed class TestClock : TimeService.IClock, IDisposable
{
    private DateTime utcNow;

    public TestClock(DateTime utcNow)
    {
        UtcNow = utcNow;
        TimeService.Clock = this;
    }

    public DateTime UtcNow
    {
        get => utcNow;
        set => TimeService.CommandTime = utcNow = value;
    }

    public void Dispose()
    {
        TimeService.Clock = null;
        TimeService.CommandTime = DateTime.UtcNow;
    }
}
