namespace Tovari.Server;

/// <summary>Finished battles between users, in the order of their ids, and the users' shields.</summary>
public sealed class BattleBook
{
    public List<PastBattle> Battles { get; set; } = [];

    /// <summary>End times of the shields that protect users from free battles, by user id.</summary>
    public Dictionary<long, DateTime> Shields { get; set; } = [];

    public long NextId => Battles.Count == 0 ? 1 : Battles[^1].Id + 1;

    /// <summary>Returns a seed for random numbers. It changes with each finished battle of the attacker, but is the same in each test run.</summary>
    public int GetNextSeed(long attacker) => Battles.Count(battle => battle.Attacker == attacker) + 1;

    public DateTime GetShieldEnd(long userId) => Shields.GetValueOrDefault(userId);

    /// <summary>Returns the user's latest attacks or defences. The battle that was added last comes first.</summary>
    public IEnumerable<PastBattle> GetBattles(long userId, BattleHistoryType type)
        => Battles.Where(battle => (type == BattleHistoryType.ATTACK ? battle.Attacker : battle.Defender) == userId).Reverse().Take(GetBattleHistoryCommand.SHOW_LIMIT);

    public PastBattle? Find(long id) => Battles.Find(battle => battle.Id == id);

    public PastBattle Add(Match match, BattlePlayer battle)
    {
        var (status, result) = (battle.BattleStatus, battle.BattleResult);
        var replay = new Replay(battle.EventRecorder, battle.AttackerPlayer.SelectedTeamIndex, match.Seed, match.Start);
        replay.SetPlayers(SavedRecord.Read(match.AttackerRecord), SerializeUtils.GetObject<Player>(match.Town)!);
        var trophies = match.Mode == BattleMode.Multi ? result.GetTrophy() : 0;
        var past = new PastBattle
        {
            Id = NextId,
            Kind = match.Mode switch
            {
                BattleMode.Tournament => BattleKind.TOURNAMENT,
                BattleMode.League => BattleKind.LEAGUE,
                _ => BattleKind.NORMAL,
            },
            Attacker = match.Attacker.Id,
            Defender = match.Defender.Id,
            Date = match.Start,
            Percent = result.CurrentValue,
            Stars = result.CurrentStars,
            Seconds = result.BattleEndTime / Scheduler.FIXED_FPS,
            Gold = status.GetStolenResourceByType(ResourceType.Gold).Amount,
            Wheat = status.GetStolenResourceByType(ResourceType.Wheat).Amount,
            Milk = status.GetStolenResourceByType(ResourceType.Milk).Amount,
            AttackPoint = match.Mode == BattleMode.League ? LeagueRules.GetPoints(result.CurrentStars, result.CurrentValue) : trophies,
            // Users can't have less than 0 trophies.
            DefendPoint = -Math.Min(trophies, match.Defender.Player.Trophy),
            Replay = SerializeUtils.GetByteArray(replay),
        };
        Battles.Add(past);
        return past;
    }
}

public sealed class PastBattle
{
    public long Id { get; set; }

    public BattleKind Kind { get; set; }

    /// <summary>User id of the attacker.</summary>
    public long Attacker { get; set; }

    /// <summary>User id of the defender.</summary>
    public long Defender { get; set; }

    /// <summary>Start of the battle.</summary>
    public DateTime Date { get; set; }

    /// <summary>Destruction of the town, in percent.</summary>
    public int Percent { get; set; }

    public int Stars { get; set; }

    /// <summary>Duration of the battle, in seconds.</summary>
    public int Seconds { get; set; }

    /// <summary>Stolen gold. <see cref="Wheat"/> and <see cref="Milk"/> are the same for their resources.</summary>
    public int Gold { get; set; }

    public int Wheat { get; set; }

    public int Milk { get; set; }

    /// <summary>Trophies for the attacker; in the league, his points for this battle.</summary>
    public int AttackPoint { get; set; }

    public int DefendPoint { get; set; }

    /// <summary>The serialized <see cref="Tovari.Replay"/>.</summary>
    public byte[] Replay { get; set; } = [];

    public BattleHistorySummary Describe(AccountStore accounts, BattleHistoryType type)
    {
        var other = accounts.Find(type == BattleHistoryType.ATTACK ? Defender : Attacker)!.Player;
        return new BattleHistorySummary
        {
            BattleHistoryId = Id, Kind = Kind, ReplayId = Id, ReplayVersion = Masters.VERSION,
            BuildVersionAndroid = ApplicationUtils.GetBuildNumber(), BuildVersionIOS = ApplicationUtils.GetBuildNumber(), OwnerName = other.Name,
            LeaderCardTypeId = other.LeaderCard?.Type.Id ?? 0, CreateDate = Date, BreakPercent = Percent, Stars = Stars,
            BattleTime = Seconds, StealGold = Gold, StealWheat = Wheat, StealMilk = Milk, AttackPoint = AttackPoint, DefendPoint = DefendPoint,
            IsWin = Stars > 0 == (type == BattleHistoryType.ATTACK),
        };
    }
}
