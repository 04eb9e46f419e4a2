namespace Tovari;

public class ServiceEndTests
{
    /// <summary>The refund period begins one hour after the end of the service. Its first and last moments are excluded.</summary>
    [Theory]
    [InlineData("2030-11-30 15:00:00", false)]
    [InlineData("2030-11-30 15:00:01", true)]
    [InlineData("2031-02-28 14:59:59", true)]
    [InlineData("2031-02-28 15:00:00", false)]
    public void Refunds_are_available_for_three_months_after_the_service_ends(string now, bool isAvailable)
        => Assert.Equal(isAvailable, GameEnvironment.IsInRefundPeriod(DateTime.Parse(now), new DateTime(2030, 11, 30, 14, 0, 0)));
}
