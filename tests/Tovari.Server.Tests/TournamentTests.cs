/*
 * Plays tournaments against a GameServer with rounds of ten minutes by moving its clock instead of
 * waiting. Each test begins with a player strong enough to win, made by CreateStrongPlayer, who
 * enters and then fights through Attack or lets rounds pass. One round duration after the entry
 * the first round begins, and after three more the tournament is over. Summary asks the server
 * anew, so the assertions see the state at the moved clock.
 */
namespace Tovari.Server;

public sealed class TournamentTests : IDisposable
{
    /// <summary>
    /// The single simulated player is the only opponent unless a test creates another. Field
    /// initializers run before the constructor, so CreateStrongPlayer can already use the server.
    /// </summary>
    private readonly GameServer server = new(simulatedPlayers: 1) { TournamentRoundDuration = TimeSpan.FromMinutes(10) };
    private readonly TestClient player;

    public TournamentTests() => player = CreateStrongPlayer("ユズ");

    public void Dispose()
    {
        // The client goes first, so that its connection closes while the server still exists.
        player.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Winning_a_tournament_raises_the_class_and_pays_the_prize_once()
    {
        player.SendRequest(new EntryTournamentCommand(true));
        Assert.Equal((true, false), (Summary.IsEntry, Summary.HasRound));
        server.MoveClock(server.TournamentRoundDuration);
        var first = player.SendRequest(new GetCurrentTournamentDataCommand()).LastRound!;
        // IsAttacked means that this user has made his attack, not that he suffered one. The
        // simulated opponent has already done so, while the player still can.
        Assert.Equal((1, true, true), (first.Round, first.EnemyRoundUser!.IsAttacked, Summary.CanAttack));
        Assert.Equal(first.EnemyRoundUser.Name, player.SendRequest(new TournamentScoutCommand()).Player!.Name);
        Attack();
        Assert.False(Summary.CanAttack);
        // A tournament never repeats a simulated opponent, and this server has only one. So the player wins the next rounds without a battle.
        server.MoveClock(server.TournamentRoundDuration * 2);
        // Three durations have passed since the entry: one until the start and two for rounds 1
        // and 2. Round 3 is running, but without an opponent there is nothing to attack.
        Assert.Equal((2, false), (Summary.FinishedRoundCount, Summary.CanAttack));
        server.MoveClock(server.TournamentRoundDuration);
        var data = player.SendRequest(new GetCurrentTournamentDataCommand());
        Assert.Equal((false, TournamentClass.Bronze3, TournamentClass.Bronze2),
            (data.HasRound, data.SummaryData.ResultPopupData!.ChangeFromClass, data.TournamentUser.TournamentClass));
        // Participants are entered for the next tournament automatically.
        Assert.True(data.IsEntry);
        // The id comes from the result popup, because the player is already entered for the next
        // tournament and needs the finished one here.
        var term = player.SendRequest(new GetTournamentTermCommand(data.SummaryData.ResultPopupData.TermUserId));
        Assert.Equal((3, true), (term.TermUser.WinCount, term.TermUser.IsFinished));

        // The exact prize doesn't matter, only that it is paid once: the amount grows, and a
        // second receipt throws.
        var jade = player.Account.Player.Resources.TournamentPrizeResource.Amount;
        player.SendRequest(new ReceiveTournamentPrizeCommand(term.TermUser.TermUserId));
        Assert.True(player.Account.Player.Resources.TournamentPrizeResource.Amount > jade);
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new ReceiveTournamentPrizeCommand(term.TermUser.TermUserId)));
    }

    [Fact]
    public void Both_opponents_see_the_same_tournament_round()
    {
        using var other = CreateStrongPlayer("ハナ");
        player.SendRequest(new EntryTournamentCommand(true));
        other.SendRequest(new EntryTournamentCommand(true));
        server.MoveClock(server.TournamentRoundDuration);
        Attack();
        var round = other.SendRequest(new GetCurrentTournamentDataCommand()).LastRound!;
        // The same round from the other side: the attacker is now the enemy with 3 stars, and the
        // own attack is still missing.
        Assert.Equal((true, 3, false), (round.EnemyRoundUser!.IsAttacked, round.EnemyRoundUser.Stars, round.MyRoundUser!.IsAttacked));
        server.MoveClock(server.TournamentRoundDuration);
        // The winner goes on to the next round; the loser, who never attacked, has none.
        Assert.Equal((true, false), (Summary.HasRound, other.SendRequest(new GetSummaryTournamentDataCommand()).HasRound));
    }

    [Fact]
    public void Tournament_attack_counts_if_it_begins_before_the_round_ends()
    {
        player.SendRequest(new EntryTournamentCommand(true));
        // Round 1 lasts from minute 10 to minute 20 after the entry, so the attack begins in
        // minute 19. The callback moves the clock to minute 22, when the round is over but the
        // battle isn't reported yet.
        server.MoveClock(server.TournamentRoundDuration * 2 - TimeSpan.FromMinutes(1));
        Attack(() =>
        {
            server.MoveClock(TimeSpan.FromMinutes(3));
            Assert.Equal((true, 0, false), (Summary.HasRound, Summary.FinishedRoundCount, Summary.CanAttack));
        });
        // The reported win counts for round 1 although it arrived late. Otherwise the player would
        // be out, as after a round without an attack.
        Assert.Equal((true, 1), (Summary.HasRound, Summary.FinishedRoundCount));
    }

    [Fact]
    public void Entering_and_withdrawing_are_refused_once_the_tournament_has_begun()
    {
        player.SendRequest(new EntryTournamentCommand(true));
        // Withdrawing works until the start, so the tournament begins without the player and a
        // late entry can be tested.
        player.SendRequest(new EntryTournamentCommand(false));
        server.MoveClock(server.TournamentRoundDuration);
        Assert.False(AssertRefused(isEntry: true).IsLogout);

        // Together with the duration above this makes four, the start and three rounds, so the
        // first tournament is over and entering is possible again.
        server.MoveClock(server.TournamentRoundDuration * 3);
        player.SendRequest(new EntryTournamentCommand(true));
        server.MoveClock(server.TournamentRoundDuration);
        Assert.False(AssertRefused(isEntry: false).IsLogout);
        Assert.True(Summary.HasRound);

        // Returns the exception so that the caller can check IsLogout: a refused entry must not
        // end the session.
        VokCommonException AssertRefused(bool isEntry) => Assert.Throws<VokCommonException>(() => player.SendRequest(new EntryTournamentCommand(isEntry)));
    }

    [Fact]
    public void Not_attacking_loses_the_round_and_the_season_ends_with_ranking_prizes()
    {
        player.SendRequest(new EntryTournamentCommand(true));
        server.MoveClock(server.TournamentRoundDuration);
        Assert.True(Summary.HasRound);
        server.MoveClock(server.TournamentRoundDuration);
        Assert.False(Summary.HasRound);
        Assert.Equal(0, player.SendRequest(new GetTournamentHistoriesCommand()).Single().WinCount);

        // Long enough to pass the end of the season; only then is SeasonResultPopupData filled.
        server.MoveClock(server.TournamentRoundDuration * 14);
        var season = Summary.SeasonResultPopupData!;
        var header = player.SendRequest(new GetTournamentSeasonRankingHeaderCommand(-1));
        Assert.Equal((season.Rank, season.LastRate), (header.Myself!.Rank, header.Myself.Rate));
        // Two entries: the player and the simulated opponent.
        Assert.Equal(2, player.SendRequest(new GetTournamentSeasonRankingPageCommand(-1, 0)).Ranking!.Length);
        Assert.True(player.SendRequest(new GetTournamentSeasonRankingHeaderCommand(-2)).IsInvalid);
        // Exactly one letter brings the season's prize. Its text names the rank, such as "2位" for
        // rank 2.
        var letter = Assert.Single(player.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>());
        Assert.Contains($"{season.Rank}位", letter.Message);
        Assert.False(letter.ItemSet!.IsEmpty());
    }

    /// <summary>
    /// Sends a request at each access, so two uses in one assertion are two requests.
    /// </summary>
    private TournamentSummaryData Summary => player.SendRequest(new GetSummaryTournamentDataCommand());

    /// <summary>Creates a player whose castle allows the tournament, and whose cards can win a battle in it.</summary>
    private TestClient CreateStrongPlayer(string name)
    {
        var newcomer = new TestClient(server, name);
        // Changes the server's record only; PlayerRecord keeps the old castle and cards. Fight
        // isn't affected, because it reads Account.Player.
        server.RunOnServer(() => server.ChangePlayer(newcomer.Account, static player =>
        {
            player.Field.OverwriteMapElement(player.Field.Castle!, 3, player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
            new ItemSet.CardData(4001601, 0, 0, null).Give(player, 1, ResourceChangeReason.CHEAT);
            // Give puts the new card at the end of Cards, so this has to follow it directly. The
            // experience is added afterwards, so that the new card gets it too.
            player.SelectedTeam.CardList.Add(player.Cards[^1]);
            player.SelectedTeam.CardList.ForEach(static card => card.AddExp(100_000, ResourceChangeReason.CHEAT));
        }));
        return newcomer;
    }

    /// <summary>
    /// Fights and reports one battle. Fight has already sent the inputs when beforeReport runs, but
    /// the server doesn't have the result yet, so a test can move the clock in between.
    /// </summary>
    private void Attack(Action? beforeReport = null)
    {
        // Filled up first, so that the start of the battle can't fail for lack of wheat.
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player => player.Resources.Wheat.ForceMax()));
        var battle = player.Fight(player.SendRequest(new RequestTournamentBattleStartCommand()), BattleMode.Tournament);
        Assert.True(battle.BattleResult.Won);
        beforeReport?.Invoke();
        player.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime));
    }
}
