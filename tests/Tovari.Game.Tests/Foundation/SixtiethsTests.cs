namespace Tovari;

public sealed class SixtiethsTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>No frame of a usual screen is exactly a sixtieth long, and yet each moves a gauge by one step.</summary>
    [Theory]
    [InlineData(0.0155f, 1)]
    [InlineData(0.0178f, 1)]
    [InlineData(0.1f, 6)]
    public void A_frame_is_worth_as_many_steps_as_it_is_long(float seconds, int expected)
    {
        world.Step(seconds);
        Assert.Equal(expected, Sixtieths.InFrame);
    }
}
