/*
 * Checks the rate that FramePace picks from window state and idle time: 60 seconds without a touch
 * lower it to 30 only if the clock allows that, and a hidden window gets 20 even while focused.
 */
namespace Tovari.Engine.Tests;

public class FramePaceTests
{
    [Theory]
    [InlineData(false, true, false, 60, 60)]
    [InlineData(false, true, true, 5, 60)]
    [InlineData(false, true, true, 60, 30)]
    [InlineData(false, false, false, 0, 30)]
    [InlineData(true, true, false, 0, 20)]
    public void Frame_rate_drops_for_hidden_unfocused_or_idle_windows(bool isHidden, bool isFocused, bool mayRest, int untouchedSeconds, int expected)
    {
        var pace = new FramePace(new Clock { AllowsLowFrameRate = mayRest });
        Assert.Equal(expected, pace.GetFrameRate(isHidden, isFocused, TimeSpan.FromSeconds(untouchedSeconds)));
    }
}
