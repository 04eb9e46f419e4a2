/*
 * Checks the estimated progress of an item that never reports any, with a clock that the test
 * moves by hand.
 */
namespace Tovari;

[Collection("Shared state")]
public class LoadingProgressTests
{
    private static readonly DateTime Start = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The expected values fit 500000 / 140 = 3571 times the square root of the milliseconds: 10 *
    /// 3571 = 35710, and 141 * 3571 = 503511 is capped at 500000.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(100, 35710)]
    [InlineData(19600, 499940)]
    [InlineData(19881, 500000)]
    [InlineData(100000000, 500000)]
    public void Progress_of_items_that_do_not_report_it_is_estimated_from_time(int milliseconds, int expected)
    {
        using var clock = new TestClock(Start);
        var set = new DLCComponent.ProgressSetEstimate(140);
        set.AddToProcess(500000);
        set.AddLoadStart("Master", new(clock.UtcNow, 500000), overwrite: true);

        clock.UtcNow = Start.AddMilliseconds(milliseconds);
        // Without overwrite, the first start time must survive, or the elapsed time would be zero.
        set.AddLoadStart("Master", new(clock.UtcNow, 500000), overwrite: false);
        Assert.Equal(expected, set.AmountProcessed);

        set.MarkProcessed("Master");
        Assert.Equal(1, set.Progress);
    }
}
