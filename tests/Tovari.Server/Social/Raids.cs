/*
 * Lets a simulated player raid the town of a user who is away, and keeps the results for battle
 * histories and replays. Visit decides whether a raid is due, Fight simulates it at once on copies
 * of both players, and Plan supplies the attacker's moves in advance. The finished battle is
 * stored in the BattleBook before its losses are taken from the user's real record. Of, Find and
 * Describe then read the stored battles.
 */
namespace Tovari.Server;

/// <summary>Battles between users, the oldest first.</summary>
public sealed class BattleBook
{
    public List<PastBattle> Battles { get; set; } = [];
}

public sealed class PastBattle
{
    public long Id { get; set; }

    public long Attacker { get; set; }

    public long Defender { get; set; }

    public DateTime Date { get; set; }

    public int Percent { get; set; }

    public int Stars { get; set; }

    public int Seconds { get; set; }

    /// <summary>
    /// The loss after the cap in Fight, which is what Visit takes from the user. It can be less
    /// than the units stole in the simulation.
    /// </summary>
    public int Gold { get; set; }

    public int Wheat { get; set; }

    public int Milk { get; set; }

    /// <summary>As it travels.</summary>
    public byte[] Replay { get; set; } = [];
}

/// <summary>Once a day a simulated player attacks the town of a user who is away. The battle is fought here, and can be watched.</summary>
internal sealed class Raids(GameServer server)
{
    /// <summary>
    /// Limits what Of returns; older battles stay in the book.
    /// </summary>
    private const int MaxBattles = 10;
    private const int CampDepth = 2;
    private const int CardDepth = 5;
    private const int CardDistance = 4;

    private BattleBook Book => server.State<BattleBook>();

    /// <summary>The newest first.</summary>
    public IEnumerable<PastBattle> Of(long userId, BattleHistoryType type)
        => Book.Battles.Where(battle => (type == BattleHistoryType.ATTACK ? battle.Attacker : battle.Defender) == userId).Reverse().Take(MaxBattles);

    public PastBattle? Find(long id) => Book.Battles.Find(battle => battle.Id == id);

    /// <summary>
    /// Describes the battle from the side given by the type, so the name and leader are those of
    /// the opponent.
    /// </summary>
    public BattleHistorySummary Describe(PastBattle battle, BattleHistoryType type)
    {
        var other = server.Accounts.Find(type == BattleHistoryType.ATTACK ? battle.Defender : battle.Attacker)!.Player;
        return new BattleHistorySummary
        {
            BattleHistoryId = battle.Id, ReplayId = battle.Id, ReplayVersion = Masters.VERSION,
            BuildVersionAndroid = ApplicationUtils.GetBuildNumber(), BuildVersionIOS = ApplicationUtils.GetBuildNumber(), OwnerName = other.Name,
            LeaderCardTypeId = other.LeaderCard?.Type.Id ?? 0, CreateDate = battle.Date, BreakPercent = battle.Percent, Stars = battle.Stars,
            BattleTime = battle.Seconds, StealGold = battle.Gold, StealWheat = battle.Wheat, StealMilk = battle.Milk,
            IsWin = battle.Stars > 0 == (type == BattleHistoryType.ATTACK),
        };
    }

    /// <summary>Call it before the user comes back. Newcomers have their first day in peace.</summary>
    public void Visit(Account away)
    {
        // Without an earlier raid the day of installation counts as the last one, which gives
        // newcomers their peaceful day. Calendar days in UTC are compared, not spans of 24 hours:
        // after a raid at 23:50, the next can come at 00:10.
        var last = Of(away.Id, BattleHistoryType.DEFENCE).FirstOrDefault()?.Date ?? away.InstallTime;
        if (last.Date == TimeService.UtcNow.Date || server.Accounts.All.LastOrDefault(static account => account.IsSimulated) is not { } raider)
            return;
        var battle = Fight(raider, away);
        Book.Battles.Add(battle);
        server.Save<BattleBook>();
        // The battle changed only copies, so the losses have to be applied to the real player
        // here.
        server.Act(away, player =>
        {
            player.Resources.Gold.Subtract(battle.Gold, ResourceChangeReason.UNKNOWN, "", "");
            player.Resources.Wheat.Subtract(battle.Wheat, ResourceChangeReason.UNKNOWN, "", "");
            player.Resources.Milk.Subtract(battle.Milk, ResourceChangeReason.UNKNOWN, "", "");
        });
    }

    /// <summary>
    /// A round trip through the serializer yields a separate object graph, so a simulation can
    /// alter it without touching the account.
    /// </summary>
    private static Player Copy(Player player) => SerializeUtils.GetObject<Player>(SerializeUtils.GetByteArray(player))!;

    private PastBattle Fight(Account from, Account to)
    {
        // Ids continue from the last entry, so battles must be appended in order. An empty book
        // starts at 1.
        var (attacker, defender, id) = (Copy(from.Player), Copy(to.Player), Book.Battles.Count == 0 ? 1 : Book.Battles[^1].Id + 1);
        // The id doubles as the random seed. The replay gets the same seed, start time and inputs
        // as the battle, so that it can repeat the same course.
        var (seed, start, field) = ((int)id, TimeService.UtcNow, defender.Field);
        // Set for the whole simulation and reset in the finally block, so that a failing battle
        // doesn't leave its time behind for later code.
        TimeService.CommandTime = start;
        try
        {
            attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
            field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
            var inputs = Plan(field, attacker);
            var battle = BattlePlayer.Create(field, attacker, inputs, seed, BattleMode.Multi, null, default);
            field.CalculateLootableResources(false, attacker);
            battle.BattleStatus.StartBattle();
            // Runs the logic step by step without waiting for real time, until the battle is
            // decided or the scheduler ends.
            while (!battle.BattleStatus.IsBattleOver && !battle.Scheduler.IsOver)
                battle.LogicUpdate();
            inputs.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
            var replay = new Replay(inputs, attacker.SelectedTeamIndex, seed, start);
            // Takes fresh copies, because the battle has already changed the first pair and a
            // replay must begin with the state before it.
            replay.SetPlayers(Copy(from.Player), Copy(to.Player));
            // Testers have other things to do than to fill their storages again.
            int Stolen(ResourceType type) => Math.Min(battle.BattleStatus.GetStolenResourceByType(type).Amount, to.Player.Resources.GetResourceAmountByType(type) / 10);
            return new PastBattle
            {
                Id = id, Attacker = from.Id, Defender = to.Id, Date = start, Replay = SerializeUtils.GetByteArray(replay),
                Percent = battle.BattleResult.CurrentValue, Stars = battle.BattleResult.CurrentStars, Seconds = battle.BattleResult.BattleEndTime / Scheduler.FIXED_FPS,
                Gold = Stolen(ResourceType.Gold), Wheat = Stolen(ResourceType.Wheat), Milk = Stolen(ResourceType.Milk),
            };
        }
        finally
        {
            TimeService.CommandTime = default;
        }
    }

    /// <summary>A camp at the middle of an edge, and the team in a row before it.</summary>
    private static EventRecorder Plan(Field field, Player attacker)
    {
        // The attack is centred on this coordinate; the depths are measured along the other axis,
        // which puts the cards at 5, further in than the camp at 2.
        const int Middle = Field.EXPECTED_WIDTH / 2;
        var inputs = new EventRecorder(field, new Scheduler());
        var rooms = HQ.GetBaseRooms();
        inputs.Add(new HQCreationEvent(field.FindEmptySpace(rooms.GetLength(1), rooms.GetLength(0), field.Map.GetPosFromXY(CampDepth, Middle), field.CheckEmptySpaceHQ), -1));
        inputs.Add(new AssaultEvent(-1));
        var place = 0;
        foreach (var card in attacker.SelectedTeam.CardList)
        {
            // Cards alternate around the middle. The integer division truncates towards zero, so
            // places 0 to 4 get the offsets 0, 4, -4, 8 and -8. Dividing after multiplying by
            // CardDistance would change this row.
            var cell = new VectorFixedPoint2(CardDepth, Middle + (place % 2 == 0 ? -1 : 1) * (place + 1) / 2 * CardDistance) + VectorFixedPoint2.HALF;
            inputs.Add(new SummonEvent(card.Id, cell, cell, false, ++place));
        }
        return inputs;
    }
}
