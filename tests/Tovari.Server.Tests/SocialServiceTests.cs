/*
 * Plays social features end to end against an in-process GameServer: TestClients send commands as
 * a game client would, and the tests compare the answers with the notices that the server pushes
 * to a session. RecordNotifications is called before the steps whose notices are awaited. The
 * steps within a test depend on each other: friendship decides which posts are visible, and ids
 * from earlier answers feed later commands. The first two tests finish by checking server.Errors,
 * because a failure inside the server need not show up in an answer. The last one also simulates a
 * recorded attack again and compares the outcome with the battle history.
 */
namespace Tovari.Server;

public sealed class SocialServiceTests
{
    [Fact]
    public void Players_can_become_friends_post_messages_send_units_and_unfriend()
    {
        using var server = new GameServer();
        using var aoi = new TestClient(server, "アオイ");
        using var haru = new TestClient(server, "ハルト");
        var (toAoi, toHaru) = (aoi.RecordNotifications(), haru.RecordNotifications());

        // Posted before the two are friends. The timeline of haru is still empty on the next line,
        // but after the acceptance this post shows up there, ahead of the newer one and unread.
        var old = aoi.SendRequest(new TweetCommand("ひとりごと", TweetType.Default, TweetMessage.TARGET_ALL)).Tweet!;
        Assert.Empty(haru.SendRequest(new GetTimeLineCommand(haru.PlayerRecord.Id)));
        Assert.Equal(SendFriendRequestResult.Success, aoi.SendRequest(new SendFriendRequestCommand(haru.PlayerRecord.Id)));
        // A pending request is refused differently by direction: the sender learns that he already
        // sent one, the receiver that he already received one. Sending a request back doesn't
        // count as accepting it.
        Assert.Equal(SendFriendRequestResult.AlreadySendedFriendRequest, aoi.SendRequest(new SendFriendRequestCommand(haru.PlayerRecord.Id)));
        Assert.Equal(SendFriendRequestResult.AlreadyReceivedFriendRequest, haru.SendRequest(new SendFriendRequestCommand(aoi.PlayerRecord.Id)));
        Assert.Equal(aoi.PlayerRecord.Id, Assert.IsType<FriendRequestMessage>(toHaru.Await<AddDirectMessageNotify>().DirectMessage).OwnerId);
        Assert.Equal(AcceptFriendRequestResult.Success, haru.SendRequest(new AcceptFriendRequestCommand(aoi.PlayerRecord.Id)));
        Assert.Equal("ハルト", toAoi.Await<AddFriendNotify>().FriendInfo!.Name);
        // Accepting also removes the request from the inbox of haru, so the same request can't be
        // answered again from there.
        Assert.Empty(haru.SendRequest(new GetDirectMessagesCommand()));
        Assert.True(aoi.SendRequest(new GetOtherPlayerCommand(haru.PlayerRecord.Id)).IsFriend);

        var post = aoi.SendRequest(new TweetCommand("こんにちは", TweetType.Default, TweetMessage.TARGET_ALL)).Tweet!;
        // Index 1, because the timeline runs from old to new: the post from before the friendship
        // is at index 0.
        Assert.Equal((post.Id, false), (toHaru.Await<AddTweetNotify>().TweetMessage!.Id, haru.SendRequest(new GetTimeLineCommand(haru.PlayerRecord.Id))[1].IsRead));
        haru.SendRequest(new ReadTweetCommand([post.Id]));
        // Only the id that was passed to ReadTweetCommand turns read; the older post stays unread,
        // so reading a post doesn't mark the ones before it.
        Assert.Equal([(old.Id, false), (post.Id, true)], haru.SendRequest(new GetTimeLineCommand(aoi.PlayerRecord.Id)).Select(static read => (read.Id, read.IsRead)));
        // Refusals come in two forms. This one reaches the client as an exception that Wait
        // rethrows, while the text of 141 characters below gets a normal answer whose Tweet is
        // null.
        Assert.ThrowsAny<Exception>(() => haru.SendRequest(new TweetCommand("8", TweetType.Stamp, aoi.PlayerRecord.Id)));
        Assert.Null(aoi.SendRequest(new TweetCommand(new string('あ', 141), TweetType.Default, -1)).Tweet);

        // One side is enough to end the friendship. It disappears for both: aoi is notified and
        // has an empty friend list, and the timeline of haru loses the posts of aoi.
        Assert.Equal(RemoveFriendResult.Success, haru.SendRequest(new RemoveFriendCommand(aoi.PlayerRecord.Id)));
        Assert.Equal(haru.PlayerRecord.Id, toAoi.Await<RemoveFriendNotify>().Id);
        Assert.Empty(aoi.SendRequest(new GetFriendsCommand()));
        Assert.Empty(haru.SendRequest(new GetTimeLineCommand(haru.PlayerRecord.Id)));

        // Users can also send units to players who aren't their friends.
        var request = aoi.SendRequest(new TweetCommand("助けて", TweetType.Reinforcement, TweetMessage.TARGET_ALL)).Tweet!;
        Assert.Equal(SendUnitResult.ErrorType.None, haru.SendRequest(new SendUnitToReinforcementCommand(request.Id, request.UserId, haru.PlayerRecord.Cards[0].Id, 1)).Error);
        // ThrowsAny above would accept a crash as well as a refusal. Here VokCommonException is
        // tolerated, and any other recorded error fails the test.
        Assert.DoesNotContain(server.Errors, static error => error is not VokCommonException);
    }

    [Fact]
    public void Simulated_players_accept_friend_requests_ask_for_units_and_answer_posts()
    {
        using var server = new GameServer(simulatedPlayers: 2);
        using var player = new TestClient(server, "ユズ");
        var notices = player.RecordNotifications();
        // The gift arrives without a request from the player. With any other message type the cast
        // gives null, and the test fails where it reads the id.
        var gift = notices.Await<AddDirectMessageNotify>().DirectMessage as SupportMessage;
        // Read from the server's account, not from PlayerRecord: SendRequest doesn't run the
        // command on the client's copy, so the copy wouldn't show the gift.
        var gems = player.Account.Player.Resources.GetResourceAmountByType(ResourceType.Gems);
        Assert.True(player.SendRequest(new ReceiveSupportItemCommand(gift!.Id)));
        Assert.Equal(gems + 50, player.Account.Player.Resources.GetResourceAmountByType(ResourceType.Gems));
        // The gift is used up by the first receipt; a second one must fail instead of paying
        // another 50 gems.
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new ReceiveSupportItemCommand(gift!.Id)));

        var stranger = player.SendRequest(new SearchSameCastleLevelUsersCommand()).First();
        Assert.NotNull(stranger.LeaderCardType);
        // The answer isn't checked, because it wouldn't show whether the simulated player accepts.
        // The notice awaited next does.
        player.SendRequest(new SendFriendRequestCommand(stranger.UserId));
        Assert.Equal(stranger.UserId, notices.Await<AddFriendNotify>().FriendInfo!.UserId);
        var request = Assert.IsType<ReinfTweetMessage>(notices.Await<AddTweetNotify>().TweetMessage);
        Assert.Equal((0, true), (request.CurrentCost, request.MaxCost > 0));
        var card = player.PlayerRecord.Cards[0];
        // CurrentCost is 0, so the whole MaxCost is free and this donation takes as much of it as
        // the card can fill. That is why a single further unit is refused with AlreadyMaxSent
        // below.
        var units = card.CalcReinforcementUnitCount(request.MaxCost);
        Assert.Equal(SendUnitResult.ErrorType.None, player.SendRequest(new SendUnitToReinforcementCommand(request.Id, request.UserId, card.Id, units)).Error);
        // The request counts cost, while GiveDonation below counts units. With a unit cost of 5
        // and 4 units, TargetCost would be 20 and GiveDonation 4.
        Assert.Equal(card.Type.GetUnitCost() * units, notices.Await<UpdateReinfCastleCostsNotify>().TargetCost);
        Assert.Equal(SendUnitResult.ErrorType.AlreadyMaxSent, player.SendRequest(new SendUnitToReinforcementCommand(request.Id, request.UserId, card.Id, 1)).Error);
        Assert.Equal(units, player.SendRequest(new GetFriendsCommand()).Single().GiveDonation);
        var profile = player.SendRequest(new GetUserProfileCommand(player.PlayerRecord.Id));
        // Sorted on both sides, because two dictionaries with the same keys needn't enumerate them
        // in the same order.
        Assert.Equal(player.Account.Player.QuestData.QuestDictionary.Keys.Order(), profile.QuestData!.QuestDictionary.Keys.Order());
        Assert.Equal(player.Account.Player.QuestData.GlobalCount, profile.QuestData.GlobalCount);

        // The stamp is the simulated friend's reaction to this post. It comes as a notice of its
        // own, so the test has to wait for it.
        player.SendRequest(new TweetCommand("はじめまして", TweetType.Default, TweetMessage.TARGET_ALL));
        Assert.Equal(TweetType.Stamp, notices.Await<AddTweetNotify>().TweetMessage!.TweetType);
        Assert.DoesNotContain(server.Errors, static error => error is not VokCommonException);
    }

    [Fact]
    public void Second_day_brings_a_login_bonus_and_an_attack_with_exact_replay()
    {
        using var server = new GameServer(simulatedPlayers: 1);
        var newcomer = new TestClient(server, "レン");
        Assert.Empty(newcomer.SendRequest(new GetBattleHistoryCommand(BattleHistoryType.DEFENCE, 0)).BattleHistorySummaries!);
        // Closed here instead of by a using declaration, so that the player is offline while the
        // day passes. Afterwards only the certification is used, to log the same player in again.
        newcomer.Dispose();
        server.MoveClock(TimeSpan.FromHours(24));
        using var player = new TestClient(server, newcomer.Certification);
        var notices = player.RecordNotifications();
        player.SendRequest(new GetLoginBonusSettingCommand());
        Assert.Equal(1, notices.Await<LoginBonusNotify>().DayCount);

        // The history was empty before the clock moved, so this single entry is the attack that
        // happened during the absence.
        var summary = Assert.Single(player.SendRequest(new GetBattleHistoryCommand(BattleHistoryType.DEFENCE, 0)).BattleHistorySummaries!);
        var replay = player.SendRequest(new GetReplayCommand(summary.ReplayId, player.PlayerRecord.Id)).Replay!;
        // Runs on the server because the simulation sets TimeService.CommandTime, static state
        // that the server's own commands use too. It is reset to default after the battle.
        server.RunOnServer(() =>
        {
            var (attacker, field) = (replay.AttackingPlayer!, replay.AttackedPlayer!.Field);
            // Must precede the initialization of both fields, because the rules have to see the
            // time at which the battle began, not the current one.
            TimeService.CommandTime = replay.StartTime;
            attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
            field.InitializeCommonContext(replay.AttackedPlayer, true, replay.AttackedPlayer.MapElementMasterType);
            // The recorded inputs and the seed make the simulation repeatable. If either differed
            // from the real attack, the percentage and stars compared below could differ too.
            var battle = BattlePlayer.Create(field, attacker, replay.EventRecorder, replay.VerInfo.rngSeed, BattleMode.Multi, null, default);
            battle.BattleStatus.StartBattle();
            // Ends when the battle is decided or when the scheduler has run out, whichever comes
            // first.
            while (!battle.BattleStatus.IsBattleOver && !battle.Scheduler.IsOver)
                battle.LogicUpdate();
            TimeService.CommandTime = default;
            Assert.Equal((summary.BreakPercent, summary.Stars), (battle.BattleResult.CurrentValue, battle.BattleResult.CurrentStars));
        });
        Assert.Equal(TweetResultDetail.Success, player.SendRequest(new ShareReplayCommand("見て", summary.BattleHistoryId)).Detail);
        Assert.Equal(summary.ReplayId, Assert.IsType<ShareReplayTweetMessage>(notices.Await<AddTweetNotify>().TweetMessage).ReplayId);
        // Sharing the same battle again right away is refused through Detail in a normal answer,
        // not by an exception.
        Assert.Equal(TweetResultDetail.ShareIsFailedBecauseLastDate, player.SendRequest(new ShareReplayCommand("もう一度", summary.BattleHistoryId)).Detail);
    }
}
