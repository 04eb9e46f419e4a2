/*
 * Serves the league: the current group, past groups, prizes and the start of attacks. Reading the
 * Leagues property brings the league up to date first, while Groups reads the stored list as it
 * is. Client ids pass through Find, which accepts only groups that the account belongs to. The
 * CreateResponseData overloads then turn a group and its ranked members into client data, and
 * GetRank and GetPrize derive the prize from the same ranking.
 */
namespace Tovari.Server;

public class LeagueHandler : ServiceHandler, LeagueService
{
    /// <summary>
    /// Each access updates the league: due attacks of simulated members are fought, and an expired group without running battles is replaced by the
    /// next one.
    /// </summary>
    private Leagues Leagues
    {
        get
        {
            var leagues = new Leagues(Server);
            leagues.Update();
            return leagues;
        }
    }

    /// <summary>All groups, the oldest first. The client's id of a group, the "matching user id", is its index plus 1.</summary>
    private List<Group> Groups => Server.GetState<LeagueBook>().Groups;

    public LeagueUser GetLeagueUser() => CreateLeagueUser(Account.Id, Leagues.GetRate(Account.Id));

    /// <summary>
    /// The account joins before the answer is built, so that the answer can show it. FindLastIndex
    /// yields -1 if no finished group contains the account, which makes PrizeMatchingUserId 0;
    /// index 4 would give id 5.
    /// </summary>
    public LeagueCurrentData GetCurrentData()
    {
        var leagues = Leagues;
        leagues.GetOrAddMember(Account.Id);
        return new LeagueCurrentData
        {
            Matching = CreateResponseData(leagues.Current),
            MaxAttackCount = LeagueRules.MAX_ATTACKS,
            MaxDefendCount = LeagueRules.MAX_DEFENCES,
            ClassRates = ClassLadder<LeagueClass>.GetRatingRanges(),
            LeagueUser = GetLeagueUser(),
            PrizeMatchingUserId = Groups.FindLastIndex(group => group.IsOver && group.Members.ContainsKey(Account.Id)) + 1,
        };
    }

    /// <summary>
    /// Sends the attacks that are left, not those made: after two attacks this is MAX_ATTACKS - 2.
    /// Asking also makes the account a member if it wasn't one.
    /// </summary>
    public LeagueCountData GetCurrentCount() => new() { AttackCount = LeagueRules.MAX_ATTACKS - Leagues.GetOrAddMember(Account.Id).Attacks.Count };

    public LeagueMatching GetMatching(long matchingUserId) => CreateResponseData(Find(matchingUserId));

    public void ReceivePrize(long matchingUserId)
    {
        var group = Find(matchingUserId);
        // Find has already refused groups without this account, so the key exists.
        var member = group.Members[Account.Id];
        if (!group.IsOver || member.IsPaid)
            throw new VokCommonException("受け取る景品はありません。");
        // The mark makes a second request fail the check above. It belongs to the league's data,
        // so Leagues.Save is needed in addition to Save.
        member.IsPaid = true;
        new Letters(Server).GiveOrSend(Account, GetPrize(group, member), ResourceChangeReason.UNKNOWN, "階級戦の景品");
        Save();
        Leagues.Save();
    }

    public BattleTargetDetails RequestBattleStart()
    {
        var leagues = Leagues;
        // The end must be checked even after the update, because an expired group stays current
        // while battles are running. FindOpponent comes last, so an opponent is sought only if
        // nothing else forbids the battle.
        if (leagues.Current.End <= TimeService.UtcNow || GetCurrentCount().AttackCount <= 0 || !Player.CanAffordBattle() || Player.HasTeamError() || leagues.FindOpponent(Account.Id) is not { } opponent)
            throw new VokCommonException("今は対戦できません。");
        return new Matches(Server).Begin(leagues.CreateMatch(Account, opponent, TimeService.UtcNow));
    }

    /// <summary>
    /// Indexes are attached before filtering, so ids keep their place in the whole list: if only
    /// the first and third groups match, their ids are 1 and 3. Rate is the value at the start;
    /// with 1000 and a change of 30, the end rate is 1030.
    /// </summary>
    public LeagueHistorySummary[] GetLeagueHistorySummaries() =>
    [
        .. Groups.Select(static (group, i) => (group, i)).Where(entry => entry.group.IsOver && entry.group.Members.ContainsKey(Account.Id)).Select(entry =>
        {
            var (group, member) = (entry.group, entry.group.Members[Account.Id]);
            return new LeagueHistorySummary
            {
                MatchingUserId = entry.i + 1, StartDate = group.Start, EndDate = group.End, StartLeagueRate = member.Rate, EndLeagueRate = member.Rate + member.RateChange,
                LeagueClass = ClassLadder<LeagueClass>.GetClass(member.Rate), RankingOrder = GetRank(group, member), ReceiveDailyPrize = member.IsPaid,
            };
        }),
    ];

    /// <summary>
    /// Id 1 means index 0. Id 0 becomes index -1, for which ElementAtOrDefault returns null, so it
    /// is refused like a group without the account.
    /// </summary>
    private Group Find(long matchingUserId) => Groups.ElementAtOrDefault((int)matchingUserId - 1) is { } group && group.Members.ContainsKey(Account.Id)
        ? group
        : throw new VokCommonException("その階級戦の記録はありません。");

    /// <summary>
    /// Ranks start at 1. A member who isn't in the group would get 0, because FindIndex returns -1.
    /// </summary>
    private int GetRank(Group group, Member member) => Leagues.Rank(group).FindIndex(entry => entry.Value == member) + 1;

    /// <summary>
    /// The class comes from the rate before RateChange, so a promotion through this group doesn't
    /// alter its prize.
    /// </summary>
    private ItemSet GetPrize(Group group, Member member) => LeagueRules.GetPrize(ClassLadder<LeagueClass>.GetClass(member.Rate), GetRank(group, member));

    /// <summary>
    /// The group needs at least one member, because Average throws on an empty sequence.
    /// </summary>
    private LeagueMatching CreateResponseData(Group group)
    {
        var classes = Enum.GetValues<LeagueClass>();
        return new LeagueMatching
        {
            Users = Leagues.Rank(group).Select((entry, i) => CreateResponseData(group, entry.Key, entry.Value, i + 1)).ToDictionary(static user => user.LeagueUser.UserId),
            StartDate = group.Start,
            EndDate = group.End,
            AttackPrizes = [.. classes.Select(static value => new Pair<LeagueAttackPrizeKey, ItemSet>(new() { LeagueClass = value }, LeagueRules.GetAttackPrize(value)))],
            DailyPrizes = [.. classes.SelectMany(LeagueRules.GetPrizes)],
            AverageLeagueRate = (decimal)group.Members.Values.Average(static member => member.Rate),
        };
    }

    private LeagueMatchingUser CreateResponseData(Group group, long id, Member member, int rank)
    {
        // Find is the local function below, not the method that looks up groups. OfType drops null
        // and everything else that isn't a PastBattle, so the averages may cover fewer battles
        // than the counts, which use the id lists.
        var (attacks, defences) = (Find(member.Attacks), Find(member.Defences));
        // An average time of -1 means that there were no attacks; otherwise fractions are cut off,
        // so 90 and 91 seconds give 90. Only the account's own unpaid prize in a finished group is
        // filled in.
        return new LeagueMatchingUser
        {
            LeagueUser = CreateLeagueUser(id, member.Rate), Point = Leagues.GetPoints(member), RankingOrder = rank,
            AverageAttackedBrokenRate = Average(attacks), AverageDefendedBrokenRate = Average(defences), TotalBrokenRate = attacks.Sum(static battle => battle.Percent),
            AverageBattleTime = attacks.Count == 0 ? -1 : (int)attacks.Average(static battle => battle.Seconds), ChangeLeagueRate = member.RateChange,
            AttackCount = LeagueRules.MAX_ATTACKS - member.Attacks.Count, DefendedCount = member.Defences.Count,
            PrizeItemSet = group.IsOver && !member.IsPaid && id == Account.Id ? GetPrize(group, member) : null,
        };

        List<PastBattle> Find(List<long> ids) => [.. ids.Select(Server.GetState<BattleBook>().Find).OfType<PastBattle>()];

        static decimal Average(List<PastBattle> battles) => battles.Count == 0 ? 0 : (decimal)battles.Average(static battle => battle.Percent);
    }

    /// <summary>
    /// The id must belong to an existing account. A leader card id of 0 means that the player has
    /// no leader card.
    /// </summary>
    private LeagueUser CreateLeagueUser(long id, int rate)
    {
        var (player, leagueClass) = (Server.Accounts.Find(id)!.Player, ClassLadder<LeagueClass>.GetClass(rate));
        return new LeagueUser
        {
            UserId = id, LeaderCardTypeId = player.LeaderCard?.Type.Id ?? 0, Name = player.Name, LeagueRate = rate, LeagueClass = leagueClass,
            NextLeagueClass = ClassLadder<LeagueClass>.GetNext(leagueClass), BestLeagueRate = rate,
        };
    }
}
