/*
 * Runs a GameServer and its TestClients in one process and checks logins, saved data, time rules
 * and refused commands. A client created with a name gets a new player, and one created with an
 * earlier client's certification returns to that player. SendRequest and ExecuteCommand act as the
 * client, while RunOnServer reads or changes the server's own state. MoveClock makes waiting
 * periods pass at once. Tests that restart the server give both instances the same folder, which
 * carries the data over.
 */
namespace Tovari.Server;

public sealed class AccountTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees the accounts that
    /// another one has saved.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-server").FullName;

    /// <summary>
    /// Runs after the test method, when its using declarations have already disposed the servers
    /// that work in the folder.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Player_record_is_equal_on_client_and_server_and_after_a_restart()
    {
        UserCertification certification;
        byte[] record;
        // The block ends the first server's life before the second one opens the same folder. The
        // client is disposed first, then the server.
        using (var server = new GameServer(folder))
        {
            using var player = new TestClient(server, "アオイ");
            certification = player.Certification;
            player.PlayerRecord.Field.InitializeCommonContext(player.PlayerRecord, false, MapElementMasterType.Normal);
            // Changes the record through a command, so that the comparison covers a change made on
            // both sides and not only the state after login.
            player.ExecuteCommand(new ChangeCardLockCommand { TargetLockCardId = player.PlayerRecord.Cards[0].Id });
            record = SerializeUtils.GetByteArray(player.PlayerRecord);
            // Equal bytes mean that client and server hold the same state after the command. The
            // client's bytes are kept, because they are also the expected result after the
            // restart.
            server.RunOnServer(() => Assert.Equal(record, SerializeUtils.GetByteArray(player.Account.Player)));
            Assert.Empty(server.Errors);
        }
        using var again = new GameServer(folder);
        using var returned = new TestClient(again, certification);
        Assert.Equal(record, SerializeUtils.GetByteArray(returned.PlayerRecord));
    }

    /// <summary>In the tutorial, new players learn how to collect resources.</summary>
    [Fact]
    public void New_players_can_collect_an_hour_of_production()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ミオ");
        // The stored amount must be at least one hour's output, so there is something to collect,
        // and at most what the building can hold.
        Assert.All(player.PlayerRecord.Field.MapElements.OfType<ResourceProduceBuilding>(),
            static producer => Assert.InRange(producer.StoredResource.Amount, producer.ResourcePerHour, producer.StoreLimit));
    }

    /// <summary>The server can't send spells to the client at login, so it deletes them and refunds their price.</summary>
    [Fact]
    public void Spells_lost_at_login_are_refunded_once()
    {
        using var server = new GameServer();
        var player = new TestClient(server, "ヒサメ");
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player =>
        {
            // The laboratory is placed at level 1 on a free position searched from the castle's,
            // because the castle already occupies the given one.
            var laboratory = (MagicLaboratory)player.Field.CreateMapElement(
                player.Field.Castle!.MapPosition, MapType.MagicLaboratory, 0, 1, findEmpty: true)!;
            laboratory.InitializeSpells();
            // Covers both states in which a spell can be lost: Heal is finished and in stock, Rage
            // is still in production.
            laboratory.GetSpellBy(SpellLogicType.Heal)!.AddNum();
            laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Rage);
        }));
        // Logs in twice. The first login deletes the spells and writes the letter, and a second
        // refund would show up as a second letter, which Assert.Single rejects.
        for (var visit = 0; visit < 2; visit++)
        {
            player.Dispose();
            player = new TestClient(server, player.Certification);
        }
        var letter = Assert.Single(player.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>());
        // Read after the logins and just before the claim, so that the difference is what the
        // letter gives.
        var wheat = player.Account.Player.Resources.Wheat.Amount;
        player.SendRequest(new ReceiveSupportItemCommand(letter.Id));
        // The letter must pay for both spells together, 400 + 600 = 1000 wheat, so refunding only
        // the finished or only the unfinished one fails.
        Assert.Equal(wheat + 400 + 600, player.Account.Player.Resources.Wheat.Amount);
        player.Dispose();
    }

    [Fact]
    public void Server_clock_keeps_its_offset_after_a_restart()
    {
        using (var server = new GameServer(folder))
        {
            using var player = new TestClient(server, "アオイ");
            server.MoveClock(TimeSpan.FromHours(24));
        }
        using var again = new GameServer(folder);
        // The server was moved ahead by 24 hours. The comparison with 23 leaves an hour of
        // tolerance, while a lost offset would give a difference near zero.
        again.RunOnServer(static () => Assert.True(TimeService.UtcNow > DateTime.UtcNow.AddHours(23)));
    }

    [Fact]
    public void Play_time_of_short_sessions_adds_up()
    {
        // With a stopped clock, time passes only through MoveClock, so the total can be compared
        // exactly.
        using var server = new GameServer(clock: new StoppedClock());
        var player = new TestClient(server, "ミオ");
        for (var visit = 0; visit < 3; visit++)
        {
            player.SendRequest(new GetQuestConditionsCommand(QuestConditionType.PlayTime));
            server.MoveClock(TimeSpan.FromSeconds(100));
            player.Dispose();
            // These 1000 seconds pass while the player is logged out and must not count. Three
            // visits of 100 seconds give 300, whereas counting the breaks would give 3300.
            server.MoveClock(TimeSpan.FromSeconds(1000));
            player = new TestClient(server, player.Certification);
        }
        Assert.Equal(300, player.PlayerRecord.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime)));
        player.Dispose();
    }

    [Fact]
    public void Play_time_reward_can_be_claimed_as_soon_as_it_is_due()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ヒサメ");
        var quest = player.PlayerRecord.QuestData.Quests.First(static it => it.Conditions[0].ConditionType == QuestConditionType.PlayTime);
        // Directly after login the time isn't reached, so the claim must fail. The session has to
        // survive this refusal, because the second claim uses it too.
        Assert.Throws<VokCommonException>(() => player.SendRequest(new ClaimQuestRewardCommand(quest.Id)));
        // Moves the clock by exactly the required seconds. No other request follows before the
        // claim, so the claim itself must take the time since login into account.
        server.MoveClock(TimeSpan.FromSeconds(quest.Conditions[0].CompleteCount));
        player.SendRequest(new ClaimQuestRewardCommand(quest.Id));
    }

    [Fact]
    public void Command_dated_an_hour_back_is_refused_with_a_desync_notification()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ハルト");
        var notices = new List<object?>();
        // Listens before the command is sent, so that the notification caused by the refusal isn't
        // missed. Each notice is unpacked into its object, so that its type can be checked.
        server.RunOnServer(() => player.Account.Session!.StartNotifications(notice => notices.Add(SerializeUtils.GetObjectInternal(notice))));
        var command = new ChangeCardLockCommand { TargetLockCardId = player.PlayerRecord.Cards[0].Id, CommandTime = DateTime.UtcNow.AddHours(-1) };
        Assert.Throws<VokCommonException>(() => player.SendRequest(new PlayerExecuteCommand(command)));
        server.RunOnServer(() => Assert.IsType<DesyncNotify>(Assert.Single(notices)));
    }

    [Fact]
    public void Login_with_a_forged_credential_fails()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ハルト");
        // The user id is real and only the hash is wrong, so the login can't fail merely because
        // the account is unknown.
        var forged = new UserCertification { UserId = player.Certification.UserId, Hash = "0" };
        var login = TestClient.Wait(new ServerServiceExecutor(new LocalConnection(server)).Execute(new LoginCommand(forged, Masters.VERSION, Masters.CRC, new())));
        // Besides the error, the answer must contain no executor, since that is what a client
        // would send its further requests through.
        Assert.Equal((LoginResult.ErrorType.LoginFailed, null), (login.Error, login.Executor));
    }

    [Fact]
    public void Account_with_a_password_can_be_transferred_to_another_device()
    {
        using var server = new GameServer(folder);
        using var player = new TestClient(server, "ミオ");
        Assert.Equal(TryRegisterAccountCommand.Result.SUCCESS, player.SendRequest(new TryRegisterAccountCommand("mio@example.jp", "himitsu1")));
        // The first argument is the current password. A wrong one must leave the password
        // unchanged, which the next line proves by still succeeding with the registered one.
        Assert.Equal(ChangeAccountPasswordCommand.Result.FAILED_PASSWORD, player.SendRequest(new ChangeAccountPasswordCommand("himitsu2", "himitsu3")));
        Assert.Equal(ChangeAccountPasswordCommand.Result.SUCCESS, player.SendRequest(new ChangeAccountPasswordCommand("himitsu1", "himitsu3")));
        Assert.Equal("mio@example.jp", player.SendRequest(new GetAccountCommand()).MailAddress);

        // Stands for the other device: it has its own connection and isn't logged in to any
        // account.
        var stranger = new ServerServiceExecutor(new LocalConnection(server));
        // The password from the registration no longer works after the change. Only the new one
        // returns a certification.
        Assert.False(TestClient.Wait(stranger.Execute(new TryInheritingAccountCommand("mio@example.jp", "himitsu1"))).IsSuccess);
        var certification = TestClient.Wait(stranger.Execute(new TryInheritingAccountCommand("mio@example.jp", "himitsu3"))).UserCertification!;
        using var moved = new TestClient(server, certification);
        Assert.Equal("ミオ", moved.PlayerRecord.Name);
        // The transfer replaces the credentials, so the first device can't log in any more with
        // the certification it still holds.
        var old = TestClient.Wait(stranger.Execute(new LoginCommand(player.Certification, Masters.VERSION, Masters.CRC, new())));
        Assert.Equal(LoginResult.ErrorType.LoginFailed, old.Error);
    }

    [Fact]
    public void Renaming_a_player_is_refused_until_the_waiting_period_is_over()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ミオ");
        // Replaces the castle in its place with one of the level at which renaming is allowed,
        // because a new player's castle doesn't serve for this test.
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player => player.Field.OverwriteMapElement(
            player.Field.Castle!, Player.CHANGE_NAME_LEVEL, player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UnixEpoch)));
        // The first change needs no waiting. It starts the period in which the next one is
        // refused.
        player.SendRequest(new ChangePlayerNameCommand("リク"));
        Assert.Throws<VokServiceException>(() => player.SendRequest(new ChangePlayerNameCommand("ユズ")));
        Assert.False(player.SendRequest(new GetPlayerCommand()).IsPermitChangeNameTime());

        // Moves the clock by the whole period, after which the name that was refused before is
        // accepted.
        server.MoveClock(TimeSpan.FromDays(Player.CHANGE_NAME_SPAN_DAYS));
        player.SendRequest(new ChangePlayerNameCommand("ユズ"));
        Assert.Equal("ユズ", player.SendRequest(new GetPlayerCommand()).Name);
    }

    [Fact]
    public void Invalid_requests_are_refused_and_change_nothing()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "ユズ");
        // Addresses a service id that doesn't belong to this player's login, over a connection
        // that never logged in.
        var foreign = new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE + 99) { TransportCommandExecutor = new LocalConnection(server) };
        Assert.Throws<VokServiceException>(() => TestClient.Wait(foreign.Execute(new GetPlayerCommand())));
        Assert.Throws<VokCommonException>(() => player.SendRequest(new PlayerExecuteCommand(new ChangeCardLockCommand { TargetLockCardId = player.PlayerRecord.Cards[0].Id, CommandTime = DateTime.UtcNow.AddHours(-3) })));
        // Asks the server for its own copy of the player, since the client's copy wouldn't show
        // whether the refused lock was applied there.
        Assert.False(player.SendRequest(new GetPlayerCommand()).Cards[0].IsLock);
    }

    /// <summary>A single slightly backdated command is accepted, because it could have been delayed by a slow connection.</summary>
    [Fact]
    public void Client_is_logged_out_when_it_backdates_every_other_command()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "アオイ");
        var gainedMinutes = 0.0;
        var error = Assert.Throws<VokCommonException>(() =>
        {
            // The loop adds 1.5 minutes after each accepted command with an even i, because i++
            // runs before the addition. A command that throws adds nothing.
            for (var i = 0; i < 20; i++, gainedMinutes += i % 2 * 1.5)
                player.SendRequest(new PlayerExecuteCommand(new UpdateRankCommand { CommandTime = DateTime.UtcNow.AddMinutes(i % 2 == 0 ? -1.5 : 0) }));
        });
        Assert.True(error.IsLogout);
        // Four accepted backdated commands, i = 0, 2, 4 and 6, make 6 minutes. A fifth would make
        // 7.5, so the logout must come at i = 8 at the latest.
        Assert.InRange(gainedMinutes, 0, 6);
    }
}
