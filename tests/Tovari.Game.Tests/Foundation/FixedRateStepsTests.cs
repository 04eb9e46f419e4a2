namespace Tovari;

public sealed class FixedRateStepsTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Frames of a 60 Hz screen don't take exactly 1/60 s, but each one must move a gauge by one step.</summary>
    [Theory]
    [InlineData(0.0155f, 1)]
    [InlineData(0.0178f, 1)]
    [InlineData(0.1f, 6)]
    public void Number_of_steps_in_a_frame_follows_the_frame_time(float seconds, int expected)
    {
        world.Step(seconds);
        Assert.Equal(expected, FixedRateSteps.CountInFrame);
    }
}
