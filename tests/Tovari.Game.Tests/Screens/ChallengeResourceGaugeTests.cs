namespace Tovari;

public class ChallengeResourceGaugeTests
{
    [Theory]
    [InlineData(2, 5, 9, "2:05:09")]
    [InlineData(0, 4, 30, "4:30")]
    [InlineData(0, 0, 10, "10")]
    [InlineData(0, 0, 9, "9")]
    public void The_time_to_the_next_try_begins_with_what_there_is(int hours, int minutes, int seconds, string text) =>
        Assert.Equal(text, ChallengeResourceGaugeComponent.GetTimeLabelString(new(hours, minutes, seconds)));
}
