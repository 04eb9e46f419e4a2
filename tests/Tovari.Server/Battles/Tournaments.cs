namespace Tovari.Server;

/// <summary>Runs the tournament: pairs the users who have entered, lets simulated players attack and decides the rounds.</summary>
internal sealed class Tournaments(GameServer server)
{
    /// <summary>One period for entries, and one for each round.</summary>
    private const int PeriodsPerTerm = TournamentRules.ROUNDS + 1;
    private const int RateGapBetweenSimulatedPlayers = 35;

    private TournamentBook Book => server.GetState<TournamentBook>();

    private BattleBook Battles => server.GetState<BattleBook>();

    /// <summary>Index of the current entry period, or of the next one if none is open. Every term starts with an entry period.</summary>
    private int EntryPeriodIndex => (Book.Periods + PeriodsPerTerm - 1) / PeriodsPerTerm * PeriodsPerTerm;

    private bool IsEntryTime => Book.Periods % PeriodsPerTerm == 0;

    public int Season => Book.Periods / (PeriodsPerTerm * TournamentRules.TERMS_PER_SEASON);

    public Contestant GetContestant(long userId)
    {
        if (!Book.Contestants.TryGetValue(userId, out var contestant))
            Book.Contestants.Add(userId, contestant = new Contestant { UserId = userId });
        return contestant;
    }

    public void Save() => server.Save<TournamentBook>();

    public (DateTime Start, DateTime End) GetPeriod(int index) => (Book.Begin + server.TournamentRoundDuration * index, Book.Begin + server.TournamentRoundDuration * (index + 1));

    public (DateTime Start, DateTime End) GetSeason(int index)
    {
        const int Length = PeriodsPerTerm * TournamentRules.TERMS_PER_SEASON;
        return (GetPeriod(index * Length).Start, GetPeriod((index + 1) * Length).Start);
    }

    /// <summary>Returns the current entry period, or the next one if none is open.</summary>
    public (DateTime Start, DateTime End) GetEntryPeriod() => GetPeriod(EntryPeriodIndex);

    /// <summary>
    /// Returns the period of the user's next round: in his running term if it has another one, otherwise the first round after the current or next
    /// entry period.
    /// </summary>
    public (DateTime Start, DateTime End) GetNextRound(Contestant contestant)
        => GetPeriod(contestant.RunningEntry != null && Book.Periods + 1 < EntryPeriodIndex ? Book.Periods + 1 : EntryPeriodIndex + 1);

    /// <summary>Ends each period that is over and has no unfinished battle, and starts the next one.</summary>
    public void Update()
    {
        if (Book.Begin == default)
        {
            Book.Begin = TimeService.UtcNow;
            var rate = TournamentRules.INITIAL_RATE;
            foreach (var account in server.Accounts.All.Where(static account => account.IsSimulated))
                GetContestant(account.Id).Rate = GetContestant(account.Id).BestRate = rate += RateGapBetweenSimulatedPlayers;
            Save();
        }
        var matches = new Matches(server);
        matches.EndOverdueMatches();
        var previousPeriods = Book.Periods;
        while (GetPeriod(Book.Periods).End is var end && end <= TimeService.UtcNow && !matches.HasUnfinishedBattle(BattleMode.Tournament, end))
        {
            if (!IsEntryTime)
                DecideRound();
            Book.Periods++;
            if (IsEntryTime)
                EndTerm();
            else
                BeginRound();
        }
        // Save only once: after a jump of the clock, the loop may have ended thousands of periods.
        if (Book.Periods != previousPeriods)
            Save();
    }

    /// <summary>Adds a finished attack to the attacker's current round.</summary>
    public void AddAttack(PastBattle battle)
    {
        // An attack that began before this round belongs to an earlier one.
        if (GetContestant(battle.Attacker).RunningEntry?.Bouts[^1] is not { IsFinished: false, OwnBattle: 0 } bout || battle.Date < bout.Start)
            return;
        bout.OwnBattle = battle.Id;
        // The opponent sees this attack in his own round, too.
        if (GetContestant(bout.Enemy).RunningEntry?.Bouts[^1] is { IsFinished: false } other && other.Enemy == battle.Attacker)
            other.EnemyBattle = battle.Id;
        Save();
    }

    private List<Contestant> GetRanking() => [.. Book.Contestants.Values.OrderByDescending(static contestant => contestant.Rate).ThenBy(static contestant => contestant.UserId)];

    private IEnumerable<Contestant> RealContestants => Book.Contestants.Values.Where(contestant => server.Accounts.Find(contestant.UserId) is { IsSimulated: false });

    private void BeginRound()
    {
        var (start, end) = GetPeriod(Book.Periods);
        // The first round of a term: start the term for all users who have entered.
        if (Book.Periods % PeriodsPerTerm == 1)
        {
            foreach (var contestant in RealContestants.Where(static contestant => contestant.IsEntered))
            {
                contestant.IsEntered = false;
                contestant.IsAutoEntered = true;
                contestant.Entries.Add(new Entry
                {
                    Id = contestant.Entries.Count + 1, Start = start, End = end + server.TournamentRoundDuration * (TournamentRules.ROUNDS - 1), StartRate = contestant.Rate,
                });
            }
        }
        var waiting = new Queue<Contestant>(RealContestants.Where(static contestant => contestant.RunningEntry != null).OrderBy(static contestant => contestant.Rate));
        while (waiting.TryDequeue(out var contestant))
        {
            if (waiting.TryDequeue(out var other))
            {
                AddBout(contestant, other, start, end);
                AddBout(other, contestant, start, end);
            }
            else
                AddBoutWithSimulatedPlayer(contestant, start, end);
        }
    }

    /// <summary>
    /// Pairs the user with a simulated player whom he hasn't met in this term. The opponent attacks immediately, with one more card each round.
    /// </summary>
    private void AddBoutWithSimulatedPlayer(Contestant contestant, DateTime start, DateTime end)
    {
        var previousOpponentIds = contestant.RunningEntry!.Bouts.ConvertAll(static bout => bout.Enemy);
        var level = server.Accounts.Find(contestant.UserId)!.Player.Field.GetCastleLevel();
        var enemy = server.Accounts.All.Where(account => account.IsSimulated && !previousOpponentIds.Contains(account.Id))
            .OrderBy(account => Math.Abs(account.Player.Field.GetCastleLevel() - level)).ThenBy(static account => account.Id).FirstOrDefault();
        if (enemy == null)
        {
            contestant.RunningEntry.Bouts.Add(new Bout { Start = start, End = end });
            return;
        }
        AddBout(contestant, GetContestant(enemy.Id), start, end);
        var match = CreateMatch(enemy, server.Accounts.Find(contestant.UserId)!, null, start);
        contestant.RunningEntry.Bouts[^1].EnemyBattle = new Matches(server).AddToHistory(match, SimulatedAttack.Fight(match, contestant.RunningEntry.Bouts.Count)).Id;
    }

    private void AddBout(Contestant contestant, Contestant enemy, DateTime start, DateTime end) => contestant.RunningEntry!.Bouts.Add(new Bout
    {
        Start = start, End = end, Enemy = enemy.UserId, EnemyRate = enemy.Rate,
        Town = SerializeUtils.GetByteArray(server.Accounts.Find(enemy.UserId)!.Player),
    });

    /// <param name="town">The defender's serialized record from the start of the round; null for his current record.</param>
    /// <param name="date">The start of the battle. May be long ago if the clock has jumped.</param>
    public Match CreateMatch(Account attacker, Account defender, byte[]? town, DateTime date)
    {
        var (owner, loot) = (town == null ? defender.Player : SerializeUtils.GetObject<Player>(town)!, TournamentRules.GetLoot(GetContestant(attacker.Id).Class));
        return new Match
        {
            Attacker = attacker, Defender = defender, Town = Match.SerializeTown(owner, loot), Mode = BattleMode.Tournament, Seed = Battles.GetNextSeed(attacker.Id),
            Start = date, SearchTime = date, FixedLoot = loot, AttackerRecord = SavedRecord.Write(attacker.Player),
        };
    }

    private void DecideRound()
    {
        var isFinal = Book.Periods % PeriodsPerTerm == TournamentRules.ROUNDS;
        var running = RealContestants.Where(static contestant => contestant.RunningEntry != null).ToList();
        foreach (var contestant in running)
        {
            var bout = contestant.RunningEntry!.Bouts[^1];
            (bout.IsFinished, bout.IsWon) = (true, HasWonBout(contestant, bout));
            contestant.PendingWins += bout.IsWon ? 1 : 0;
        }
        foreach (var contestant in running.Where(contestant => isFinal || !contestant.RunningEntry!.Bouts[^1].IsWon))
            End(contestant, contestant.RunningEntry!);
    }

    /// <summary>
    /// Returns whether the user has won the round: by stars, then destruction, then time, then the lower user id. A user who didn't attack loses,
    /// unless he had no opponent.
    /// </summary>
    private bool HasWonBout(Contestant contestant, Bout bout)
    {
        if (bout.Enemy == 0)
            return true;
        if (Battles.Find(bout.OwnBattle) is not { } own)
            return false;
        return Battles.Find(bout.EnemyBattle) is not { } enemy
            || (own.Stars, own.Percent, -own.Seconds, -contestant.UserId).CompareTo((enemy.Stars, enemy.Percent, -enemy.Seconds, -bout.Enemy)) > 0;
    }

    private void End(Contestant contestant, Entry entry)
    {
        var before = contestant.Class;
        contestant.Rate = TournamentRules.GetRateAfterTerm(contestant.Rate, entry.Wins);
        contestant.BestRate = Math.Max(contestant.BestRate, contestant.Rate);
        (entry.EndRate, entry.IsFinished, entry.End) = (contestant.Rate, true, TimeService.UtcNow);
        contestant.Result = new() { TermUserId = entry.Id, Round = entry.Bouts.Count, ChangeFromClass = before };
    }

    /// <summary>
    /// Enters users with automatic entry for the next term. At the end of a season, also stores its ranking, sends the prizes and calculates the
    /// ratings for the next season.
    /// </summary>
    private void EndTerm()
    {
        foreach (var contestant in RealContestants.Where(static contestant => contestant.IsAutoEntered))
            contestant.IsEntered = true;
        if (Book.Periods % (PeriodsPerTerm * TournamentRules.TERMS_PER_SEASON) != 0)
            return;
        var (ranking, (start, end)) = (GetRanking(), GetSeason(Season - 1));
        Book.Seasons.Add(ranking.ConvertAll(static contestant => new SeasonPlace(contestant.UserId, contestant.Rate)));
        for (var i = 0; i < ranking.Count; i++)
        {
            var contestant = ranking[i];
            var next = TournamentRules.GetRateOfNextSeason(contestant.Rate);
            if (contestant.Entries.Exists(entry => entry.Start >= start))
            {
                contestant.SeasonResult = new()
                {
                    LastRate = contestant.Rate, Rank = i + 1, BestRate = contestant.BestRate, NextRate = next, StartDate = start, EndDate = end,
                    BestClass = ClassLadder<TournamentClass>.GetClass(contestant.BestRate), NextClass = ClassLadder<TournamentClass>.GetClass(next),
                };
                if (server.Accounts.Find(contestant.UserId) is { IsSimulated: false } account)
                    new Letters(server).Send(account, "勝ち抜き戦 シーズン報酬", $"シーズンを{i + 1}位で終えました。", TournamentRules.GetSeasonPrize(i + 1));
            }
            contestant.Rate = contestant.BestRate = next;
        }
    }
}
