/*
 * Tests RaisableValue, a number that buffs raise or lower for a limited time, and the events it
 * sends when they start and end. The buffs are handled by the global RaiserManager, which the
 * constructor connects to the scheduler of the current test and Dispose removes. Run advances
 * both, so game time passes only when a test calls it.
 */
namespace Tovari;

public sealed class RaisableValueTests : IDisposable
{
    private readonly Scheduler scheduler = new();
    private readonly List<string> events = [];

    public RaisableValueTests() => RaiserManager.Instance = new RaiserManager(scheduler);

    public void Dispose() => RaiserManager.Instance = null;

    [Fact]
    public void The_berserk_bonus_is_applied_first_then_sums_then_percentages()
    {
        var value = new RaisableValue(100);
        value.SetBerserk(20);
        Raise(value, RaisableValue.RaiseType.Add, 15, 10);
        Raise(value, RaisableValue.RaiseType.Mul, 50, 10);
        Raise(value, RaisableValue.RaiseType.Mul, 30, 10);
        Raise(value, RaisableValue.RaiseType.Div, 10, 10);
        // 100 with the berserk bonus is 120, and adding 15 gives 135. Of the two increases just
        // the larger one counts: 135 * 1.5 * 0.9 = 182.25, which becomes 182.
        Assert.Equal(182, value.Value);
    }

    /// <summary>
    /// Without the bounds 1 and 99, the results would be -5, 210 and -990.
    /// </summary>
    [Theory]
    [InlineData(RaisableValue.RaiseType.Div, 150, 1)]
    [InlineData(RaisableValue.RaiseType.Mul, 2000, 99)]
    [InlineData(RaisableValue.RaiseType.Sub, 1000, 1)]
    public void Raised_values_never_leave_their_bounds(RaisableValue.RaiseType type, int amount, int expected)
    {
        var value = new RaisableValue(10, 1, 99);
        Raise(value, type, amount, 10);
        Assert.Equal(expected, value.Value);
    }

    [Fact]
    public void A_buff_ends_automatically_and_raises_events_at_start_and_end()
    {
        var value = new RaisableValue(200);
        value.ChangeValueObservers += isInvalid => events.Add($"{scheduler.GameTime} {value.Value} {isInvalid}");
        value.BuffEffectObservers += effect => events.Add($"{scheduler.GameTime} {effect.flag} {effect.deleteDelay}");
        scheduler.SetGameTime(100);
        Raise(value, RaisableValue.RaiseType.Mul, 50, 150);
        Raise(value, RaisableValue.RaiseType.Mul, 20, 10);
        Run(152);
        // The buff of 20 percent changes nothing beside the one of 50, so its start is not
        // reported, but its end at 110 is. The delay of 3 stands for 150 frames, 50 for each unit.
        // The effect is switched off at 251, one frame after the value has returned to 200.
        Assert.Equal(["100 300 False", "100 True 3", "110 300 False", "250 200 False", "251 False 0"], events);
    }

    [Fact]
    public void Cancelling_buffs_removes_only_cancellable_ones()
    {
        var value = new RaisableValue(10);
        Raise(value, RaisableValue.RaiseType.Add, 5, 100);
        value.Raise(RaisableValue.RaiseType.Add, 3, 100, Raiser.Type.Skill, false, null);
        // Added after both buffs, so that the list contains just the event of the cancellation.
        value.ChangeValueObservers += isInvalid => events.Add(isInvalid.ToString());
        value.InvalidBuff();
        Assert.Equal(13, value.Value);
        Assert.Equal(["True"], events);
    }

    [Fact]
    public void The_highest_active_static_value_replaces_the_base_value()
    {
        var value = new RaisableValue(3);
        Set(5, 100);
        Set(4, 300);
        Assert.Equal(5, value.Value);
        // The 5 has ended and the 4 still has 199 frames left, so it takes over.
        Run(101);
        Assert.Equal(4, value.Value);
        Set(7, 400);
        Set(6, 50);
        Assert.Equal(7, value.Value);
        // By now all static values have ended, and the base value 3 returns.
        Run(401);
        Assert.Equal(3, value.Value);

        void Set(int amount, int time) => value.SetStaticValue(amount, time, Raiser.Type.Skill, true, null);
    }

    private static void Raise(RaisableValue value, RaisableValue.RaiseType type, int amount, int time) =>
        value.Raise(type, amount, time, Raiser.Type.Skill, true, null);

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // The manager comes first because the scheduler's update advances the game time. The
            // times expected in the events depend on this order.
            RaiserManager.Instance!.LogicUpdate();
            scheduler.LogicUpdate();
        }
    }
}
