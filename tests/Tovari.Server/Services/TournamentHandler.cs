/*
 * Lets users enter tournaments, fight and scout their current enemy, collect prizes and view
 * rankings. Every access to the Tournaments property brings the periods up to date first, so each
 * request sees the current state without a separate step. Methods change the user's Contestant or
 * one of its entries and then call Tournaments.Save; the player's own record needs Save as well
 * where it changes. The CreateResponseData overloads turn entries, bouts and places into the
 * client's types.
 */
namespace Tovari.Server;

public class TournamentHandler : ServiceHandler, TournamentService
{
    /// <summary>Each access first ends the periods that are over and have no running battles, and starts the next ones.</summary>
    private Tournaments Tournaments
    {
        get
        {
            var tournaments = new Tournaments(Server);
            tournaments.Update();
            return tournaments;
        }
    }

    /// <summary>
    /// Looks the contestant up again on each use. Changes made through it last only because
    /// Tournaments.Save follows.
    /// </summary>
    private Contestant OwnContestant => Tournaments.GetContestant(Account.Id);

    /// <summary>
    /// Not a pure query: it hands over the pending wins and resets them, so a second call reports
    /// 0. GetCurrentData calls it too.
    /// </summary>
    public TournamentSummaryData GetSummaryData()
    {
        var (own, running) = (OwnContestant, OwnContestant.RunningEntry);
        // The last bout is the current one, and a running entry must have at least one. Without a
        // running entry, the summary gets false, −1 and 0. An enemy id of 0 also rules out an
        // attack.
        var summary = new TournamentSummaryData
        {
            CanAttack = running?.Bouts[^1] is { CanAttack: true, Enemy: not 0 },
            IsEntry = own.IsEntered,
            IsNotifyTown = own.IsNotifiedInTown,
            TermUserId = running?.Id ?? -1,
            FinishedRoundCount = running?.Bouts.Count(static bout => bout.IsFinished) ?? 0,
            ResultPopupData = own.Result,
            SeasonResultPopupData = own.SeasonResult,
            PendingWinCount = own.PendingWins,
        };
        // The client counts these wins for its quests when it receives them, so the server does the same now.
        if (own.PendingWins > 0)
        {
            Player.QuestData.UpdateWithCount(QuestConditionType.WinTournamentBattle, own.PendingWins, []);
            // The summary already holds the number, so the reset doesn't hide the wins from the
            // client.
            own.PendingWins = 0;
            Save();
            Tournaments.Save();
        }
        return summary;
    }

    public TournamentCurrentData GetCurrentData()
    {
        // Tournaments is read once into a local variable, so that both periods below come from the
        // same object.
        var (tournaments, own) = (Tournaments, OwnContestant);
        var (entry, round) = (tournaments.GetEntryPeriod(), tournaments.GetNextRound(own));
        // The prizes cover every possible number of wins, the highest first: three rounds would
        // give the prizes for 3, 2, 1 and 0 wins.
        return new TournamentCurrentData
        {
            ClassRates = ClassLadder<TournamentClass>.GetRatingRanges(),
            TermPrizes = [.. Enumerable.Range(0, TournamentRules.ROUNDS + 1).Reverse()
                .Select(wins => new Pair<TournamentTermPrizeKey, ItemSet>(new(own.Class, wins), TournamentRules.GetPrize(own.Class, wins)))],
            Term = own.RunningEntry is { } running ? CreateResponseData(running) : null,
            TournamentUser = new() { TournamentClass = own.Class, NextTournamentClass = ClassLadder<TournamentClass>.GetNext(own.Class), TournamentRate = own.Rate },
            IsAutoEntry = own.IsAutoEntered,
            IsReadFirstSenario = own.HasReadScenario,
            LootableResources = TournamentRules.GetLoot(own.Class),
            EntryStartDate = entry.Start,
            EntryEndDate = entry.End,
            RoundStartDate = round.Start,
            RoundEndDate = round.End,
            SummaryData = GetSummaryData(),
        };
    }

    /// <summary>Returns the tournament terms in which the user has taken part, the newest first.</summary>
    public List<TournamentTermUser> GetHistories() => [.. OwnContestant.Entries.Select(CreateTermUser).Reverse()];

    /// <summary>
    /// Finds only the user's own entries; other ids end in an exception.
    /// </summary>
    public TournamentTerm GetTerm(long termUserId) => CreateResponseData(FindEntry(termUserId));

    /// <summary>
    /// Enters the user or withdraws him, and sets the automatic entry to the same value.
    /// CancelAutoEntry, in contrast, leaves the present entry alone.
    /// </summary>
    public void Entry(bool isEntry)
    {
        if (!Player.Field.Castle!.IsReleasedLeague)
            throw new VokCommonException("参戦できません。");
        // During a running entry, neither entering nor withdrawing is possible.
        if (OwnContestant.RunningEntry != null)
            throw new VokCommonException("階級戦はもう始まっています。");
        // Only entering has to wait for the start of the entry period; withdrawing doesn't.
        if (isEntry && Tournaments.GetEntryPeriod().Start > TimeService.UtcNow)
            throw new VokCommonException("参戦の受付は、まだ始まっていません。");
        (OwnContestant.IsEntered, OwnContestant.IsAutoEntered) = (isEntry, isEntry);
        Tournaments.Save();
    }

    /// <summary>
    /// The match uses the town stored in the bout, the same one that Scout shows, and not the
    /// enemy's present town.
    /// </summary>
    public BattleTargetDetails RequestBattleStart()
    {
        var (bout, enemy) = FindBoutAndEnemy();
        if (!Player.CanAffordBattle() || Player.HasTeamError())
            throw new VokCommonException("出撃できません。", true);
        return new Matches(Server).Begin(Tournaments.CreateMatch(Account, enemy, bout.Town, TimeService.UtcNow));
    }

    public void CancelAutoEntry()
    {
        OwnContestant.IsAutoEntered = false;
        Tournaments.Save();
    }

    public void SetNotifyTown(bool isNotifyTown)
    {
        OwnContestant.IsNotifiedInTown = isNotifyTown;
        Tournaments.Save();
    }

    /// <summary>
    /// Pays the prize of a finished entry once. The paid mark is part of the tournament data, while
    /// the prize can change the player's record, so both are saved.
    /// </summary>
    public void ReceivePrize(long termUserId)
    {
        var entry = FindEntry(termUserId);
        if (entry is not { IsFinished: true, IsPaid: false })
            throw new VokCommonException("受け取る景品はありません。");
        entry.IsPaid = true;
        new Letters(Server).GiveOrSend(Account, TournamentRules.GetPrize(entry.Class, entry.Wins), ResourceChangeReason.UNKNOWN, "階級戦の景品");
        Save();
        Tournaments.Save();
    }

    public TournamentScoutResults Scout()
    {
        var (bout, _) = FindBoutAndEnemy();
        // The bout holds the town as a serialized player, which is why the date given with it is
        // the start of the bout.
        return new() { Player = SerializeUtils.GetObject<Player>(bout.Town), FreezeDate = bout.Start };
    }

    public void ReadFirstSenario()
    {
        OwnContestant.HasReadScenario = true;
        Tournaments.Save();
    }

    public void SawResultPopup()
    {
        OwnContestant.Result = null;
        Tournaments.Save();
    }

    public void SawSeasonResultPopup()
    {
        OwnContestant.SeasonResult = null;
        Tournaments.Save();
    }

    public TournamentSeasonRankingPage GetTournamentSeasonRankingPage(int seasonIndex, int pageIndex)
    {
        // A negative page index counts as the first page, and a season without ratings gives an
        // empty page. If a page held 10 places, page 2 would skip 20 and need the top 30.
        var (ratings, first) = (GetRatings(seasonIndex) ?? [], Math.Max(0, pageIndex) * TournamentSeasonRankingPage.COUNT_PER_PAGE);
        var end = first + TournamentSeasonRankingPage.COUNT_PER_PAGE;
        return new([.. new Standings(ratings, end).TopPlaces.Skip(first).Select(CreateResponseData)], first > 0, end < ratings.Count);
    }

    public TournamentSeasonRankingHeader GetTournamentSeasonRankingHeader(int seasonIndex)
    {
        if (GetRatings(seasonIndex) is not { } ratings)
            return new(isInvalid: true);
        // No top places are requested, because only the user's own place is needed here.
        var (season, own) = (Tournaments.Season + seasonIndex, new Standings(ratings, 0).Find(Account.Id));
        // Ranks start at 1 and rows at 0. If a page held 10 places, rank 25 would be row 24, on
        // page 2 at position 4. A user without a place gets page 0 and position −1.
        var ((start, end), row) = (Tournaments.GetSeason(season), own?.Rank - 1);
        return new(start, end, null, own is { } place ? CreateResponseData(place) : null, (row ?? 0) / TournamentSeasonRankingPage.COUNT_PER_PAGE,
            row % TournamentSeasonRankingPage.COUNT_PER_PAGE ?? -1, season > 0, seasonIndex < 0);
    }

    /// <summary>Returns the ratings of all contestants in any order; null for a season that didn't take place.</summary>
    /// <param name="seasonIndex">0 for the current season, −1 for the previous one and so on.</param>
    private List<(long UserId, long Rate)>? GetRatings(int seasonIndex)
    {
        // Past seasons are stored by their number: in season 3, an index of −1 reads element 2.
        // Numbers outside the list give null. Season is read before the book, so the periods are
        // up to date by then.
        var (season, book) = (Tournaments.Season, Server.GetState<TournamentBook>());
        return seasonIndex == 0
            ? [.. book.Contestants.Values.Select(static contestant => (contestant.UserId, (long)contestant.Rate))]
            : book.Seasons.ElementAtOrDefault(season + seasonIndex)?.ConvertAll(static place => (place.UserId, (long)place.Rate));
    }

    /// <summary>
    /// A place whose account can't be found keeps its rank and value, with an empty name and card
    /// id 0.
    /// </summary>
    private TournamentSeasonRankingUser CreateResponseData(Place place)
    {
        var player = Server.Accounts.Find(place.UserId)?.Player;
        return new(place.Rank, player?.LeaderCard?.Type.Id ?? 0, player?.Name ?? "", (int)place.Value);
    }

    private Entry FindEntry(long id) => OwnContestant.Entries.Find(entry => entry.Id == id) ?? throw new VokCommonException("その階級戦の記録はありません。");

    /// <summary>
    /// Shared by scouting and attacking, so both accept the same bouts. Having no running entry, a
    /// bout that can't be attacked and an enemy without an account lead to the same exception.
    /// </summary>
    private (Bout Bout, Account Enemy) FindBoutAndEnemy() => OwnContestant.RunningEntry?.Bouts[^1] is { CanAttack: true } bout && Server.Accounts.Find(bout.Enemy) is { } enemy
        ? (bout, enemy)
        : throw new VokCommonException("今は対戦できません。");

    /// <summary>
    /// A prize is included only while it can be collected, under the same condition that
    /// ReceivePrize checks. Rounds are numbered from 1.
    /// </summary>
    private TournamentTerm CreateResponseData(Entry entry) => new()
    {
        TermUser = CreateTermUser(entry),
        PrizeItemSet = entry is { IsFinished: true, IsPaid: false } ? TournamentRules.GetPrize(entry.Class, entry.Wins) : null,
        Rounds = [.. entry.Bouts.Select((bout, i) => CreateResponseData(entry, bout, i + 1))],
    };

    /// <summary>
    /// Round is the number of bouts so far, so it grows while the entry runs.
    /// </summary>
    private static TournamentTermUser CreateTermUser(Entry entry) => new()
    {
        StartDate = entry.Start, EndDate = entry.End, TermUserId = entry.Id, Round = entry.Bouts.Count, WinCount = entry.Wins, TotalRount = TournamentRules.ROUNDS,
        StartTournamentRate = entry.StartRate, EndTournamentRate = entry.EndRate, IsFinished = entry.IsFinished, IsReceivedPrize = entry.IsPaid, HasPrize = true,
        TournamentClass = entry.Class,
    };

    /// <summary>
    /// The user appears with his rate from the start of the entry in each round. The enemy counts
    /// as the winner only once the bout is finished; until then, a bout not yet won isn't shown as
    /// lost. Without an enemy account, his side is null.
    /// </summary>
    private TournamentRound CreateResponseData(Entry entry, Bout bout, int round) => new()
    {
        Round = round, StartDate = bout.Start, EndDate = bout.End, IsFinished = bout.IsFinished,
        MyRoundUser = CreateResponseData(Account, entry.StartRate, bout.OwnBattle, bout.IsWon),
        EnemyRoundUser = Server.Accounts.Find(bout.Enemy) is { } enemy ? CreateResponseData(enemy, bout.EnemyRate, bout.EnemyBattle, bout is { IsFinished: true, IsWon: false }) : null,
    };

    /// <summary>
    /// The class is derived from the given rate, so it fits the time of the bout. If no battle is
    /// found for the id, the side counts as not having attacked, with 0 stars, percent and seconds.
    /// </summary>
    private TournamentRoundUser CreateResponseData(Account account, int rate, long battleId, bool isWon)
    {
        var battle = Server.GetState<BattleBook>().Find(battleId);
        return new TournamentRoundUser
        {
            Name = account.Player.Name, TournamentClass = ClassLadder<TournamentClass>.GetClass(rate), TournamentRate = rate, LeaderCardTypeId = account.Player.LeaderCard?.Type.Id ?? 0,
            ReplayId = battleId, IsAttacked = battle != null, Stars = battle?.Stars ?? 0, BrokenRate = battle?.Percent ?? 0, BattleTime = battle?.Seconds ?? 0, IsWin = isWon,
            ReplayVersion = Masters.VERSION, BuildVersionAndroid = ApplicationUtils.GetBuildNumber(), BuildVersionIOS = ApplicationUtils.GetBuildNumber(),
        };
    }
}
