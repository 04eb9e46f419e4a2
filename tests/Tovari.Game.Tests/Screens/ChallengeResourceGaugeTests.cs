/*
 * Checks the gauge of a limited resource, both its sprites and its countdown text, using a small
 * template in place of the game's own.
 */
namespace Tovari;

public sealed class ChallengeResourceGaugeTests : UITest
{
    [Fact]
    public void Gauge_shows_one_sprite_per_available_attempt()
    {
        AddTemplate("Test/Gauge", """
            <Object>
              <_ChallengeResourceGaugeComponent valueSprites="#First; #Second; #Third"/>
              <SpriteWidget name="First"/><SpriteWidget name="Second"/><SpriteWidget name="Third"/>
            </Object>
            """);
        var gauge = Resources2.LoadAndInstantiatePrefab("Test/Gauge").GetComponent<ChallengeResourceGaugeComponent>()!;
        var resource = new TimedResource(FixedPoint.Create(60), ResourceType.ScoreEventResource);
        resource.SetMaxAmount(3);
        resource.SetAmount(2, TimeService.UtcNow);
        gauge.Initialize(resource);
        // With 2 of 3 attempts left, the sprites light up in the order of valueSprites, so the
        // third one is inactive.
        Assert.Equal([true, true, false], gauge.Transform.Children.Select(static child => child.SceneObject.ActiveSelf));
    }

    /// <summary>
    /// Parts after the first shown one are padded to two digits, but the first isn't: 2:05:09, yet
    /// 9 rather than 09.
    /// </summary>
    [Theory]
    [InlineData(2, 5, 9, "2:05:09")]
    [InlineData(0, 4, 30, "4:30")]
    [InlineData(0, 0, 10, "10")]
    [InlineData(0, 0, 9, "9")]
    public void Countdown_omits_leading_parts_that_are_zero(int hours, int minutes, int seconds, string text) =>
        Assert.Equal(text, ChallengeResourceGaugeComponent.GetTimeLabelString(new(hours, minutes, seconds)));
}
