/*
 * Plays milestones, purchases and logins through AttributionUtils and checks which events reach a
 * fake client. Events leave only while the world is stepped, so tests trigger them first and then
 * collect them with StepAndTakeEvents. The conversion data takes another path: the test calls the
 * callbacks that the fake client has kept, and a fake server records the resulting commands. The
 * constructor deletes the stored attribution files, which makes each test begin as a new
 * installation.
 */
namespace Tovari;

/// <summary>Tests what the game reports to the attribution service, which counts installations, and to its own server.</summary>
[Collection("Shared state")]
public sealed class AttributionTests : IDisposable
{
    private readonly World world = new();
    private readonly FakeAttributionClient attributionClient = new();

    public AttributionTests()
    {
        TemplateNames.Register();
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        // These files outlive a world. Left in place, they would suppress milestones that an
        // earlier test has already reported.
        FileUtils.DeleteFiles(GameLogicComponent.attributionFilenames);
        AttributionUtils.Client = attributionClient;
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void Each_milestone_of_a_player_is_reported_once_per_installation()
    {
        // The same score is tracked before and after Initialize, yet each event may appear only
        // once. 450 passes the marks 200 and 400, and 599 adds no further one.
        AttributionUtils.TrackBattleScore(450);
        AttributionUtils.Initialize();
        AttributionUtils.TrackBattleScore(450);
        AttributionUtils.TrackBattleScore(599);
        PlayStatistics.Instance.ReportCastleLevel(2);
        AttributionUtils.OnLogin(7);
        FriendCache.Instance.Elements.AddRange([new() { AcceptDate = new DateTime(2020, 1, 1) }, new() { AcceptDate = new DateTime(2020, 1, 2) }]);
        AttributionUtils.TrackAcceptFriend();
        // Castle level 2 also reports level 1, and two accepted friends give two events. As these
        // share a name, the second is sent 20 seconds after the first, hence the 25 seconds.
        Assert.Equal("af_login battle_socre_200 battle_socre_400 castle_level_1 castle_level_2 regist_friend regist_friend", StepAndTakeEvents(25));

        // A second world plays the next start of the same installation. It gets the same client,
        // so that its events land in the same list.
        using var nextStart = new World();
        nextStart.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        AttributionUtils.Client = attributionClient;
        AttributionUtils.Initialize();
        AttributionUtils.OnLogin(7);
        AttributionUtils.TrackCastleLevel(3);
        AttributionUtils.TrackBattleScore(0);
        // This accept date equals that of a friend who was already reported, so it yields no
        // event. Only castle level 3 is new.
        FriendCache.Instance.Elements.Add(new() { AcceptDate = new DateTime(2020, 1, 2) });
        AttributionUtils.TrackAcceptFriend();
        Assert.Equal("castle_level_3", StepAndTakeEvents(25));
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(120, "gem_used_FINISH_BUILD_GoldFactory")]
    public void Only_spending_of_purchased_gems_is_reported(int price, string events)
    {
        AttributionUtils.Initialize();
        var spent = new PrioritizedResourcesChangeDetails(ResourceType.Gems, ResourceChangeReason.FINISH_BUILD, 0, default);
        // The price decides: 0 stands for gems that weren't bought and reports nothing. The event
        // name joins the reason of the change with the reporting name of the building, which is
        // GoldFactory for GoldMine.
        spent.AddDetail(default, -3, price, price / 12);
        PlayStatistics.Instance.ReportUsedGems(spent, StatisticsNames.GetAppsFlyerName(VKBuildingType.GoldMine));
        Assert.Equal(events, StepAndTakeEvents(1));
    }

    [Fact]
    public void Completed_castle_upgrade_is_reported()
    {
        using var home = new SampleHome();
        AttributionUtils.Client = attributionClient;
        AttributionUtils.Initialize();
        home.Player.Resources.Gold.ForceMax();
        var castle = home.Player.Field.Castle!;
        home.Execute(new StartMultiUpgradeCommand { BuildingIds = [castle.GetId()], Positions = [castle.MapPosition], AlertIds = [0] });
        // Moves the clock past the end of the upgrade, so that it can be completed.
        home.Clock.UtcNow += TimeSpan.FromDays(1);
        home.Execute(new CompleteUpgradeCommand { Building = home.Player.Field.Castle! });
        Assert.Equal("castle_level_1", StepAndTakeEvents(1));
    }

    [Fact]
    public void Events_with_the_same_name_are_sent_twenty_seconds_apart()
    {
        AttributionUtils.Initialize();
        foreach (var name in (string[])["tweet", "tweet", "sell_card", "tweet"])
            AttributionUtils.TrackSimpleEvent(name);
        // Different names don't delay each other, so "sell_card" goes out with the first "tweet".
        // The other two follow at about 20 and 40 seconds, inside the windows that end at 39 and
        // 59 seconds. The last window shows that nothing is left.
        Assert.Equal(["sell_card tweet", "tweet", "tweet", ""], [StepAndTakeEvents(19), StepAndTakeEvents(20), StepAndTakeEvents(20), StepAndTakeEvents(40)]);
    }

    [Fact]
    public void Server_receives_the_installation_id_first_and_the_conversion_data_later()
    {
        // These settings and the certification file are shared with other tests, so the finally
        // block resets them even if an assertion fails.
        var settings = GameEnvironment.GetVokSettings();
        settings.UseNetWork = true;
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7 });
        try
        {
            var server = new Server();
            new SceneObject("Session") { Tag = "GameLogic" }.AddComponent<IdleSession>().OnConnected(server);
            AttributionUtils.Initialize();
            Step(5);
            Assert.Equal(["7 phone-1 "], server.ReceivedCommands);

            // A failure must lead to a second request for the data, which the request count at the
            // end confirms. It must not send a command of its own.
            attributionClient.Callbacks!.OnConversionDataFailed("offline");
            Step(5);
            attributionClient.Callbacks.OnConversionDataReceived("a banner");
            // The server rejected the first command, so it is sent again.
            Step(15);
            Assert.Equal(["7 phone-1 ", "7 phone-1 ", "7 phone-1 a banner"], server.ReceivedCommands);
            Assert.Equal(2, attributionClient.RequestCount);
        }
        finally
        {
            settings.UseNetWork = false;
            FileUtils.DeleteFiles(GameLogicComponent.GetUserCertificationFilenames());
        }
    }

    /// <summary>
    /// Advances in slices of 0.1 seconds, as frames would. The rounding of the repeated subtraction
    /// can shift the end by a slice, so expected times should keep some distance from a limit.
    /// </summary>
    private static void Step(float seconds)
    {
        for (; seconds > 0; seconds -= 0.1f)
            World.Current.Step(0.1f);
    }

    /// <summary>
    /// Sorts the events, so their order within one window isn't tested, and clears them, so the
    /// next call returns only later ones.
    /// </summary>
    private string StepAndTakeEvents(float seconds)
    {
        Step(seconds);
        var events = string.Join(' ', attributionClient.Events.Order());
        attributionClient.Events.Clear();
        return events;
    }

    private sealed class FakeAttributionClient : IAttributionClient
    {
        public List<string> Events { get; } = [];

        public int RequestCount { get; private set; }

        public AttributionCallbacks? Callbacks { get; private set; }

        public string InstallationId => "phone-1";

        public void Start(string currencyCode, bool isDebug)
        {
        }

        public void SetCustomerUserId(string userId)
        {
        }

        /// <summary>
        /// Keeps the callbacks without answering, which lets the test choose when the data arrives
        /// or fails.
        /// </summary>
        public void RequestConversionData(AttributionCallbacks callbacks) => (Callbacks, RequestCount) = (callbacks, RequestCount + 1);

        public void SendEvent(string name, IReadOnlyDictionary<string, string> values) => Events.Add(name);
    }

    /// <summary>A server that rejects the first command.</summary>
    private sealed class Server : TransportCommandExecutor
    {
        public List<string> ReceivedCommands { get; } = [];

        /// <summary>
        /// Answers at once instead of sending anything. The command is added before the count is
        /// compared, so exactly the first one gets -1.
        /// </summary>
        protected override void Enqueue(TransportFuture future, byte[] request)
        {
            var command = SerializeUtils.GetObject<SendConversionDataCommand>(request)!;
            ReceivedCommands.Add($"{command.UserId} {command.AttributionId} {command.ConversionData}");
            future.Response = ReceivedCommands.Count == 1 ? -1L : 0L;
        }
    }
}
