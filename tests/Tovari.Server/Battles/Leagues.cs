namespace Tovari.Server;

/// <summary>The league's groups, of which only the last one is running, and the users' ratings.</summary>
public sealed class LeagueBook
{
    public List<Group> Groups { get; set; } = [];

    public Dictionary<long, int> Rates { get; set; } = [];
}

public sealed class Group
{
    public DateTime Start { get; set; }

    public DateTime End { get; set; }

    /// <summary>Whether the group has ended and the ratings have been changed.</summary>
    public bool IsOver { get; set; }

    /// <summary>Members by user id.</summary>
    public Dictionary<long, Member> Members { get; set; } = [];
}

public sealed class Member
{
    public int Rate { get; set; }

    public int RateChange { get; set; }

    /// <summary>Whether the member has received his prize.</summary>
    public bool IsPaid { get; set; }

    /// <summary>Ids of the battles in which the member attacked.</summary>
    public List<long> Attacks { get; set; } = [];

    public List<long> Defences { get; set; } = [];
}

/// <summary>Runs the league: creates its groups, lets simulated members attack and changes the ratings at the end.</summary>
internal sealed class Leagues(GameServer server)
{
    private LeagueBook Book => server.GetState<LeagueBook>();

    private BattleBook Battles => server.GetState<BattleBook>();

    public Group Current => Book.Groups[^1];

    /// <summary>Duration of a group: the same as that of a tournament term.</summary>
    private TimeSpan GroupDuration => server.TournamentRoundDuration * (TournamentRules.ROUNDS + 1);

    public int GetRate(long userId) => Book.Rates.GetValueOrDefault(userId, TournamentRules.INITIAL_RATE);

    public void Save() => server.Save<LeagueBook>();

    /// <summary>Fights the due battles of the simulated members. Starts the next group when the current one and its battles have ended.</summary>
    public void Update()
    {
        RunSimulatedAttacks();
        var matches = new Matches(server);
        matches.EndOverdueMatches();
        if (Book.Groups.LastOrDefault() is { } group && (group.End > TimeService.UtcNow || matches.HasUnfinishedBattle(BattleMode.League, group.End)))
            return;
        if (Book.Groups.Count > 0)
            Settle(Current);
        Book.Groups.Add(new Group { Start = TimeService.UtcNow, End = TimeService.UtcNow + GroupDuration });
        foreach (var account in server.Accounts.All.Where(static account => account.IsSimulated))
            GetOrAddMember(account.Id);
        Save();
    }

    /// <summary>Returns the user's state in the current group, and adds him to it if necessary.</summary>
    public Member GetOrAddMember(long userId)
    {
        if (!Current.Members.TryGetValue(userId, out var member))
            Current.Members.Add(userId, member = new Member { Rate = GetRate(userId) });
        return member;
    }

    /// <summary>Returns the members, the one with the most points first. In a tie, real users come before simulated ones.</summary>
    public List<KeyValuePair<long, Member>> Rank(Group group)
        => [.. group.Members.OrderByDescending(entry => GetPoints(entry.Value)).ThenBy(entry => IsSimulated(entry.Key)).ThenBy(static entry => entry.Key)];

    public int GetPoints(Member member) => member.Attacks.Sum(id => Battles.Find(id) is { } battle ? LeagueRules.GetPoints(battle.Stars, battle.Percent) : 0);

    /// <summary>
    /// Returns the least attacked of the other members, except those whom the user has attacked already or who have been attacked
    /// <see cref="LeagueRules.MAX_DEFENCES"/> times. Null if nobody is left.
    /// </summary>
    public Account? FindOpponent(long userId)
    {
        var own = GetOrAddMember(userId);
        var previousOpponentIds = own.Attacks.Select(id => Battles.Find(id)?.Defender).ToList();
        return Current.Members.Where(entry => entry.Key != userId && !previousOpponentIds.Contains(entry.Key) && entry.Value.Defences.Count < LeagueRules.MAX_DEFENCES)
            .OrderBy(static entry => entry.Value.Defences.Count).ThenBy(entry => Math.Abs(entry.Value.Rate - own.Rate)).ThenBy(static entry => entry.Key)
            .Select(entry => server.Accounts.Find(entry.Key)).FirstOrDefault();
    }

    public void AddBattle(PastBattle battle)
    {
        // Battles from the previous group don't count, because its result is final.
        if (battle.Date < Current.Start)
            return;
        GetOrAddMember(battle.Attacker).Attacks.Add(battle.Id);
        GetOrAddMember(battle.Defender).Defences.Add(battle.Id);
        Save();
    }

    public Match CreateMatch(Account attacker, Account defender, DateTime date)
    {
        var loot = TournamentRules.GetLoot(ClassLadder<LeagueClass>.GetClass(GetRate(attacker.Id)));
        return new Match
        {
            Attacker = attacker, Defender = defender, Town = Match.SerializeTown(defender.Player, loot), Mode = BattleMode.League, Seed = Battles.GetNextSeed(attacker.Id),
            Start = date, SearchTime = date, FixedLoot = loot, AttackerRecord = SavedRecord.Write(attacker.Player),
        };
    }

    /// <summary>
    /// Fights the due battles of the simulated members. Each of them attacks at most once while the group lasts, and their attacks are spread evenly
    /// over that time. If the clock has jumped, the missed battles follow with their original dates.
    /// </summary>
    public void RunSimulatedAttacks()
    {
        // Not needed in a group without real users.
        if (Book.Groups.Count == 0 || Current.Members.Keys.All(IsSimulated))
            return;
        var simulatedMembers = Current.Members.Where(entry => IsSimulated(entry.Key)).ToList();
        for (var i = 0; i < simulatedMembers.Count; i++)
        {
            var date = Current.Start + (Current.End - Current.Start) * (i + 1) / (simulatedMembers.Count + 1);
            if (date > TimeService.UtcNow || simulatedMembers[i].Value.Attacks.Count > 0 || FindOpponent(simulatedMembers[i].Key) is not { } opponent)
                continue;
            var match = CreateMatch(server.Accounts.Find(simulatedMembers[i].Key)!, opponent, date);
            AddBattle(new Matches(server).AddToHistory(match, SimulatedAttack.Fight(match, maxCards: 2)));
        }
    }

    private bool IsSimulated(long userId) => server.Accounts.Find(userId) is { IsSimulated: true };

    private void Settle(Group group)
    {
        var ranking = Rank(group);
        for (var i = 0; i < ranking.Count; i++)
        {
            var (id, member) = ranking[i];
            member.RateChange = Math.Max(LeagueRules.GetRateChange(i + 1, ranking.Count), -member.Rate);
            Book.Rates[id] = member.Rate + member.RateChange;
        }
        group.IsOver = true;
    }
}
