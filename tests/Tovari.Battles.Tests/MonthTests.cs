using Tovari.Month;

namespace Tovari.Battles;

/// <summary>To examine a failure, run Tovari.Month with --days 14 --hours, which shows how the players spent their time and resources.</summary>
public class MonthTests
{
    private const int DAYS = 14;

    public MonthTests() => GameContent.LoadOnce();

    [Fact]
    public void The_first_two_weeks_offer_enough_to_do_and_waste_few_rewards() => ErrorList.AssertEmpty(PlaySchedule.All.Zip(SimulatedMonth.PlayAll(PlaySchedule.All, DAYS))
        .SelectMany(static month => SimulatedMonth.FindFaults(month.First, month.Second, DAYS).Select(fault => $"{month.First.Name}: {fault}")));
}
