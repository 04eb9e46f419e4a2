/*
 * Checks the flags that leagues and tournaments derive from their dates and state. The first two
 * tests move a TestClock and then read properties that take no time argument, so the models must
 * get the time from the clock it controls. xUnit creates the class anew for each case, and Dispose
 * releases the clock afterwards.
 */
namespace Tovari;

/// <summary>Tests leagues and tournaments.</summary>
[Collection("Shared state")]
public sealed class ClassBattleTests : IDisposable
{
    private static readonly DateTime start = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly TestClock clock = new(start);

    public void Dispose() => clock.Dispose();

    [Theory]
    [InlineData(-1, false, false)]
    [InlineData(0, true, false)]
    [InlineData(60, false, true)]
    public void A_league_group_is_playable_from_its_start_to_its_end(int minutes, bool isPlayable, bool isEnd)
    {
        // The 60-minute case falls exactly on EndDate: the start belongs to the playable period,
        // the end doesn't.
        var group = new LeagueMatching { StartDate = start, EndDate = start.AddHours(1) };
        clock.UtcNow = start.AddMinutes(minutes);
        Assert.Equal((isPlayable, isEnd), (group.IsPlayable, group.IsEnd));
    }

    [Theory]
    [InlineData(-1, -1, true)]
    [InlineData(-1, 5, false)]
    [InlineData(0, -1, false)]
    public void Withdrawing_is_possible_until_entry_ends_or_a_round_is_assigned(int minutes, long termUserId, bool canCancel)
    {
        // Both conditions must hold: TermUserId is -1, so no round is assigned, and EntryEndDate,
        // which is itself too late, hasn't been reached.
        var tournament = new TournamentCurrentData { EntryEndDate = start, SummaryData = { TermUserId = termUserId } };
        clock.UtcNow = start.AddMinutes(minutes);
        Assert.Equal(canCancel, tournament.CanCancelEntry);
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void A_round_with_neither_opponent_nor_win_counts_as_force_finished(bool hasOpponent, bool isWin, bool isForceFinished)
    {
        var round = new TournamentRound { MyRoundUser = { IsWin = isWin }, EnemyRoundUser = hasOpponent ? new() : null };
        Assert.Equal(isForceFinished, round.IsForceFinished);
    }
}
