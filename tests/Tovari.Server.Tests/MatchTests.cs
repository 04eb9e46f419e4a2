/*
 * Checks attacks between two players from the search for a target to the settled result. The
 * constructor leaves the attacker online and the defender offline, and the fields server, attacker
 * and defenderCertification carry this state into each test. A test calls BeginAttack, usually
 * plays the battle with Fight, and then lets it end by a report, a cancellation, a disconnection,
 * the passing of time or the server's shutdown. The effects are read from the server's accounts,
 * from histories, or from the defender's attempts to log in.
 */
namespace Tovari.Server;

public sealed class MatchTests : IDisposable
{
    private readonly GameServer server = new();
    private readonly TestClient attacker;
    private readonly UserCertification defenderCertification;

    public MatchTests()
    {
        attacker = new TestClient(server, "アオイ");
        // The client is disposed at the end of the constructor, because a player who is online
        // cannot be attacked.
        using var defender = new TestClient(server, "ハルト");
        // The certification outlives the client. Tests use it to log in as the defender and to
        // find his account.
        defenderCertification = defender.Certification;
        server.RunOnServer(() => server.ChangePlayer(defender.Account, static player =>
        {
            player.Resources.Gold.ForceMax();
            // The tests only count the gold in the storages, so the attacker must not find any in the mines.
            player.Field.MapElements.OfType<ResourceProduceBuilding>().ToList().ForEach(static mine => mine.StoredResource.Clear());
        }));
    }

    /// <summary>
    /// Some tests have already disposed the attacker or the server, so both must accept a second
    /// call.
    /// </summary>
    public void Dispose()
    {
        attacker.Dispose();
        server.Dispose();
    }

    /// <summary>When the list has expired, the game requests it again on the home screen, and the player has to wait for the answer.</summary>
    [Fact]
    public void List_of_available_materials_is_valid_for_more_than_a_minute()
        => Assert.True(attacker.SendRequest(new GetEvolutionMaterialTypesCommand()).UpdateTime > DateTime.UtcNow.AddMinutes(1));

    [Fact]
    public void Settled_battle_changes_both_players_and_appears_in_their_histories()
    {
        var details = BeginAttack();
        Assert.Equal(LoginResult.ErrorType.Attacked, TryLoginAsDefender().Error);
        // The gold is read after the attack has begun but before it is settled, so the difference
        // below is the loss from this battle alone.
        var before = GetGold(defenderCertification.UserId);
        var battle = attacker.Fight(details, BattleMode.Multi);
        var reward = attacker.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime));

        Assert.Equal(battle.BattleResult.GetTrophy(), reward.DiffPoint);
        Assert.True(battle.BattleResult.Won);
        // The defender loses on the server exactly what the attacker's client has counted as
        // stolen.
        Assert.Equal(battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Amount, before - GetGold(defenderCertification.UserId));
        // Storages lose only a small part of their gold.
        Assert.InRange(before - GetGold(defenderCertification.UserId), 1, before / 10);
        // The settled battle has given the defender a shield, which refuses another attack at
        // once.
        Assert.Equal(SelectBattleTargetErrorType.SHIELDED, attacker.SendRequest(new RequestBattleStartCommand(defenderCertification.UserId)).ErrorType);
        var summary = attacker.SendRequest(new GetBattleHistoryCommand(BattleHistoryType.ATTACK, 0)).BattleHistorySummaries!.Single();
        Assert.Equal(("ハルト", battle.BattleResult.CurrentStars), (summary.OwnerName, summary.Stars));

        using var defender = new TestClient(server, defenderCertification);
        var report = new OpenBattleHistoryCommand(BattleHistoryType.DEFENCE, ReadDateType.DefenceReport, [BattleKind.NORMAL]);
        Assert.Equal("アオイ", defender.SendRequest(report).BattleHistorySummaries!.Single().OwnerName);
        // Opening the report marks its entries as read, so the same command returns nothing the
        // second time.
        Assert.Empty(defender.SendRequest(report).BattleHistorySummaries!);
        // The replay must keep the seed that the attacker received, since another seed could make
        // the same inputs play out differently.
        Assert.Equal(details.RngSeed, defender.SendRequest(new GetReplayCommand(summary.ReplayId, defenderCertification.UserId)).Replay!.VerInfo.rngSeed);

        // Only the attacked player may take revenge for this battle, not the one who started it.
        Assert.Equal(SelectBattleTargetErrorType.WRONG_TARGET, attacker.SendRequest(new RequestRevengeCommand(summary)).ErrorType);
        // The revenge needs an offline target, so the attacker has to leave first.
        attacker.Dispose();
        Assert.Equal(SelectBattleTargetErrorType.NONE, defender.SendRequest(new RequestRevengeCommand(summary)).ErrorType);
    }

    [Fact]
    public void Attackers_shield_ends_with_the_assault_but_not_with_scouting()
    {
        server.RunOnServer(() => server.GetState<BattleBook>().Shields[attacker.PlayerRecord.Id] = DateTime.UtcNow.AddHours(1));
        BeginAttack();
        // Cancelling before Fight means that the town was only scouted, so the shield remains. The
        // same command after Fight finds the shield gone.
        attacker.SendRequest(new BattleCancelCommand());
        Assert.True(attacker.SendRequest(new CheckShieldCommand()).IsShielded);
        attacker.Fight(BeginAttack(), BattleMode.Multi);
        attacker.SendRequest(new BattleCancelCommand());
        Assert.False(attacker.SendRequest(new CheckShieldCommand()).IsShielded);
    }

    [Fact]
    public void Battle_reported_with_a_wrong_end_time_is_refused_without_changes()
    {
        var details = BeginAttack();
        var battle = attacker.Fight(details, BattleMode.Multi);
        var before = (GetGold(defenderCertification.UserId), GetGold(attacker.PlayerRecord.Id));
        // Half of the real time contradicts the battle that was played, so the server refuses the
        // report.
        Assert.ThrowsAny<Exception>(() => attacker.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime / 2)));

        Assert.Equal(before, (GetGold(defenderCertification.UserId), GetGold(attacker.PlayerRecord.Id)));
        // The refused report has nevertheless ended the attack, and the defender can log in again.
        // That is why the correct report below comes too late and is refused too.
        Assert.Equal(LoginResult.ErrorType.Success, TryLoginAsDefender().Error);
        Assert.ThrowsAny<Exception>(() => attacker.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime)));
    }

    [Fact]
    public void Waiting_player_is_notified_when_the_attack_on_his_base_ends()
    {
        BeginAttack();
        // The test keeps this connection, because the notification goes to the session whose login
        // was refused.
        var connection = new LocalConnection(server);
        Assert.Equal(LoginResult.ErrorType.Attacked, TryLoginAsDefender(connection).Error);
        // Recording starts before the cancellation, otherwise the notification could arrive
        // unnoticed.
        var notices = server.RecordNotifications(connection.Session);
        attacker.SendRequest(new BattleCancelCommand());
        notices.Await<EndLoginWaitNotify>();
    }

    [Fact]
    public void Owner_can_log_in_after_the_attacker_has_disconnected()
    {
        BeginAttack();
        attacker.Dispose();
        // Each check of the condition is a new login attempt on a new connection, repeated while
        // time passes on the server.
        server.PassTimeUntil(() => TryLoginAsDefender().Error == LoginResult.ErrorType.Success, "The attack on the town never ended");
    }

    [Fact]
    public void Unreported_battle_is_settled_by_the_server()
    {
        attacker.Fight(BeginAttack(), BattleMode.Multi);
        // No report is sent. After ten minutes the server ends the battle itself, which frees the
        // defender's login and creates the history entry.
        server.MoveClock(TimeSpan.FromMinutes(10));
        Assert.Equal(LoginResult.ErrorType.Success, TryLoginAsDefender().Error);
        Assert.Single(attacker.SendRequest(new GetBattleHistoryCommand(BattleHistoryType.ATTACK, 0)).BattleHistorySummaries!);
    }

    [Fact]
    public void Server_shutdown_settles_running_battles()
    {
        attacker.Fight(BeginAttack(), BattleMode.Multi);
        var before = GetGold(defenderCertification.UserId);
        server.Dispose();
        // The account is read directly, since the server has been shut down and GetGold would need
        // it to run an action.
        Assert.True(server.Accounts.Find(defenderCertification.UserId)!.Player.Resources.Gold.Amount < before);
    }

    [Fact]
    public void Battle_with_invalid_inputs_ends_without_loss_for_the_defender()
    {
        BeginAttack();
        var before = GetGold(defenderCertification.UserId);
        // The inputs are added straight to the running battle on the server. They include a null
        // and a skill with the id -1, which the server meets only when it settles the battle after
        // the ten minutes.
        server.RunOnServer(() => server.GetState<MatchList>().Running.Single().Inputs.AddRange([new AssaultEvent(1), null!, new SkillEvent(-1, int.MinValue)]));
        server.MoveClock(TimeSpan.FromMinutes(10));
        Assert.Equal(LoginResult.ErrorType.Success, TryLoginAsDefender().Error);
        Assert.Equal(before, GetGold(defenderCertification.UserId));
    }

    /// <summary>
    /// If the server kept the spell, its copy of the laboratory could be full and refuse the next spell, and the game would have to restart.
    /// </summary>
    [Fact]
    public void Spell_cast_in_a_battle_is_removed_on_the_server()
    {
        server.RunOnServer(() => server.ChangePlayer(attacker.Account, static player =>
        {
            // The castle already occupies this position, so findEmpty is needed to get a free
            // place for the laboratory.
            var laboratory = (MagicLaboratory)player.Field.CreateMapElement(
                player.Field.Castle!.MapPosition, MapType.MagicLaboratory, 0, 0, findEmpty: true)!;
            laboratory.InitializeSpells();
            // The server's copy now holds one spell, and casting it must bring the number back to
            // 0.
            laboratory.GetSpellBy(SpellLogicType.Heal)!.AddNum();
        }));
        var battle = attacker.Fight(BeginAttack(), BattleMode.Multi, new SpellEvent(SpellLogicType.Heal, VectorFixedPoint2.HALF, 100));
        attacker.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime));
        Assert.Equal(0, attacker.Account.Player.GetSpellBy(SpellLogicType.Heal)!.Num);
    }

    [Fact]
    public void Only_offline_players_from_the_search_result_can_be_attacked()
    {
        // The attacker has not searched yet, so even an existing, offline player is a wrong
        // target.
        Assert.Equal(SelectBattleTargetErrorType.WRONG_TARGET, attacker.SendRequest(new RequestBattleStartCommand(defenderCertification.UserId)).ErrorType);
        attacker.SendRequest(new GetBattleTargetsCommand(null));
        using var defender = new TestClient(server, defenderCertification);
        // The defender was in the search result but has logged in since, so the server checks his
        // state again when the attack starts.
        Assert.Equal(SelectBattleTargetErrorType.ACTIVE, attacker.SendRequest(new RequestBattleStartCommand(defenderCertification.UserId)).ErrorType);
        // With the only candidate online, the list is null and not empty.
        Assert.Null(attacker.SendRequest(new GetBattleTargetsCommand(null)).BattleTargetInfos);
    }

    /// <summary>
    /// Searches first, because the server accepts only targets from the attacker's last search.
    /// Single also ensures that the defender is the only candidate.
    /// </summary>
    private BattleTargetDetails BeginAttack()
    {
        Assert.Equal(defenderCertification.UserId, attacker.SendRequest(new GetBattleTargetsCommand(EvolutionMaterialKind.Ring)).BattleTargetInfos!.Single().UserId);
        return attacker.SendRequest(new RequestBattleStartCommand(defenderCertification.UserId));
    }

    /// <summary>
    /// Returns the result of the login without requiring success, so that tests can check a refusal
    /// as well. Unless a connection is given, each call opens a new one.
    /// </summary>
    private LoginResult TryLoginAsDefender(LocalConnection? connection = null)
        => TestClient.Wait(new ServerServiceExecutor(connection ?? new LocalConnection(server)).Execute(new LoginCommand(defenderCertification, Masters.VERSION, Masters.CRC, new())));

    /// <summary>
    /// Reads the amount in an action on the server. The local variable carries it out, which relies
    /// on RunOnServer returning only after the action has run.
    /// </summary>
    private int GetGold(long userId)
    {
        var gold = 0;
        server.RunOnServer(() => gold = server.Accounts.Find(userId)!.Player.Resources.Gold.Amount);
        return gold;
    }
}
