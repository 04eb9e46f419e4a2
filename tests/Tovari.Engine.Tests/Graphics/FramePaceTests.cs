namespace Tovari.Engine.Tests;

public class FramePaceTests
{
    [Theory]
    [InlineData(false, true, false, 60, 60)]
    [InlineData(false, true, true, 5, 60)]
    [InlineData(false, true, true, 60, 30)]
    [InlineData(false, false, false, 0, 30)]
    [InlineData(true, true, false, 0, 20)]
    public void A_window_gets_the_frames_that_somebody_sees(bool isHidden, bool isFocused, bool mayRest, int untouchedSeconds, int expected)
    {
        var pace = new FramePace(new Clock { MayRest = mayRest });
        Assert.Equal(expected, pace.FindRate(isHidden, isFocused, TimeSpan.FromSeconds(untouchedSeconds)));
    }
}
