using Tovari.Month;

namespace Tovari.Battles;

/// <summary>To examine a failure, run Tovari.Month with --hours, which shows how the player spent time and gold.</summary>
public class MonthTests
{
    private const int DAYS = 14;

    public MonthTests() => GameContent.LoadOnce();

    [Fact]
    public void The_first_fortnight_is_never_empty_and_nothing_is_won_in_vain() => Assert.Empty(Habit.All.Zip(PlayedMonth.PlayAll(Habit.All, DAYS))
        .SelectMany(static month => PlayedMonth.Judge(month.First, month.Second, DAYS).Select(fault => $"{month.First.Name}: {fault}")));
}
