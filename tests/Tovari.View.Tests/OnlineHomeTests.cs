/*
 * Checks the home screen while the tests play the server: the constructor opens the screen, and
 * Respond or RespondWithError then answers the requests it has sent. The advice and banner tests
 * answer them in a fixed order: tournament data, material types, then the draw lineup. Step lets
 * time pass before labels, banners and windows are examined. CreateLineup and CreateGacha build
 * draws that qualify for a banner unless a test changes them.
 */
namespace Tovari;

/// <summary>Tests the home screen with a server: its banners, labels and advice, and visits to other bases.</summary>
[Collection("Shared state")]
public sealed class OnlineHomeTests : OnlineTest
{
    private readonly BuildMainUIView home;

    /// <summary>
    /// xUnit creates a new instance for each test, so a test starts with a freshly opened home
    /// screen whose requests are still unanswered.
    /// </summary>
    public OnlineHomeTests()
    {
        var action = new BuildMainUIAction();
        action.Perform(null);
        home = action.View;
    }

    /// <summary>Displayed levels start at 1.</summary>
    [Theory]
    [InlineData(0, "城レベル2から")]
    [InlineData(1, null)]
    public void Event_banner_shows_the_required_castle_level(int castleLevel, string? text)
    {
        var (field, castle) = (Player.Instance!.Field, Player.Instance.Field.Castle!);
        // The stored level is one lower than the displayed one: 0 is displayed as 1, which is
        // below the required 2, while 1 is displayed as 2 and needs no text.
        field.OverwriteMapElement(castle, castleLevel, castle.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        Assert.Equal(text, AppealBannerTarget.CreateForEvent(new Velmora.RaidBossEvent.RaidBossEventMaster(), CampaignData.StageCategory.RaidBossEvent).RequiredCastleLevelText);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Shield_label_shows_whether_the_base_is_shielded(bool isShielded)
    {
        Respond<CheckShieldCommand>(new ShieldStatus { IsShielded = isShielded, ShieldEndDate = TimeService.UtcNow.AddHours(isShielded ? 3 : -3) });
        Assert.Equal(isShielded, session.IsShielded);
        home.UpdateProperties([ViewInfoFactory.Visible("Progress Bar(Shield)", true)]);
        Step(0.1f);
        var text = home.RootObject!.GetComponentInNamedChild<Label>("ShieldLabel", includeInactive: true)!.Text;
        // The label reads "なし" (none) without a shield. Any other text counts as a shield, so the
        // wording of the remaining time doesn't matter.
        Assert.Equal(isShielded, text != "なし");
    }

    [Fact]
    public void Home_advice_waits_for_the_servers_answers_without_blocking_the_player()
    {
        Assert.True(NaviSystem.Instance.IsWaitingCallback);
        Respond<GetSummaryTournamentDataCommand>(new TournamentSummaryData { PendingWinCount = 2 });
        Assert.False(Loader.IsPlayerAwaitingAnswer);
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes());
        Assert.False(Loader.IsPlayerAwaitingAnswer);
        // Two of the three answers aren't enough: the advice appears only after the draw lineup
        // has arrived, too.
        Assert.Null(home.CurrentNaviCache);
        Respond<GetGachaLineupCommand>(CreateLineup());
        Assert.NotNull(home.CurrentNaviCache);
        Assert.False(NaviSystem.Instance.IsWaitingCallback);

        home.CurrentNaviCache.ExecuteAction(Player.Instance!, home.RootObject);
        Assert.Contains(Server.PendingRequests, static future => future.Command is ClickedNavigationActionCommand);
    }

    [Fact]
    public void Home_advice_can_be_requested_again_after_a_server_error()
    {
        RespondWithError<GetSummaryTournamentDataCommand>();
        // The error has ended the first attempt. This call must send the tournament request again,
        // so that the next line has something to answer.
        home.ToggleNaviMessage();
        Respond<GetSummaryTournamentDataCommand>(new TournamentSummaryData());
        RespondWithError<GetEvolutionMaterialTypesCommand>();
        Respond<GetGachaLineupCommand>(CreateLineup());
        Assert.NotNull(home.CurrentNaviCache);
    }

    [Fact]
    public void Banners_rotate_through_events_and_available_draws()
    {
        Respond<GetSummaryTournamentDataCommand>(new TournamentSummaryData());
        Respond<GetEvolutionMaterialTypesCommand>(new SelectEvolutionMaterialTypes());
        Respond<GetGachaLineupCommand>(CreateLineup(
            CreateGacha(1, 5),
            CreateGacha(2, 9),
            // These offers have no banner: one without a picture, one that can't be used again yet, and one whose banner depends on another kind of
            // draw, which isn't available.
            CreateGacha(3, 7, gacha => gacha.Banners = 0),
            CreateGacha(4, 7, gacha => (gacha.PriceSettings[1].Resource, gacha.PriceSettings[1].Played.IsPlayed) = (ResourceType.Time, true)),
            CreateGacha(5, 7, gacha => gacha.PriceSettings[2] = new GachaPriceSetting { CheckBanner = true })));
        Step(0.5f);

        var row = home.RootObject!.FindInChildren("BannerRow")!;
        var centered = row.GetComponent<CenterOnChild>()!;
        // Draws 1 and 2 give two of the banners; the third is the event's.
        Assert.Equal(3, row.Transform.Children.Count);
        var first = centered.CenteredChild;
        Step(6);
        Assert.NotEqual(first, centered.CenteredChild);
        // With three banners, the third move leads back to the first one: one move happened above,
        // two follow here.
        Step(5);
        Step(5);
        Assert.Equal(first, centered.CenteredChild);
    }

    [Fact]
    public void Visitor_can_view_building_details_in_several_bases()
    {
        Server.Responses[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        Assert.NotNull(Scene.Find("CollectHoverButton"));
        foreach (var id in (long[])[7, 8])
        {
            var host = session.ClonePlayer(Player.Instance!);
            VisitMainUIAction.Visit(id);
            Respond<RequestVisitStartCommand>(host);
            // In the second round the mode is already VISITOR, so it is the comparison with the
            // host's field that shows that the new base has replaced the previous one.
            WaitUntil(() => session is { currentMode: GameMode.VISITOR, IsCreatedField: true } && session.Field == host.Field && !Loader.IsLoading);
            // Visitors can't collect resources.
            Assert.Null(Scene.Find("CollectHoverButton"));
            Assert.True(session.FieldComponent!.SelectBuilding(host.Field.Castle!, null));
            Step(0.5f);
            Click<VisitorGroupButtonUIView>("InfoButton");
            Step(0.5f);
            Assert.NotNull(GUIViewNGUI.GetFirstView<BuildingInfoUIView>());
        }
        Click<VisitMainUIView>("ReturnButton");
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Same(Player.Instance!.Field, session.Field);
    }

    /// <summary>
    /// The ids must differ, because ToDictionary throws on a duplicate key. Without arguments the
    /// lineup contains no draws.
    /// </summary>
    private static GachaLineup CreateLineup(params GachaBaseSetting[] gachas)
        => new() { NextUpateTime = TimeService.UtcNow.AddHours(1), BaseSettings = gachas.ToDictionary(static gacha => gacha.Id) };

    /// <summary>
    /// By default the draw is open from two days ago until two days ahead and has one price, under
    /// key 1. The change runs last, so it can override a default or add a price, as draw 5 does
    /// with key 2.
    /// </summary>
    private static GachaBaseSetting CreateGacha(int id, int priority, Action<GachaBaseSetting>? change = null)
    {
        var now = TimeService.UtcNow;
        var gacha = new GachaBaseSetting
        {
            Id = id,
            Priority = priority,
            Banners = 1,
            StartTimestamp = now.AddDays(-2),
            EndTimestamp = now.AddDays(2),
            PriceSettings =
            {
                [1] = new GachaPriceSetting { IsBanner = true, DefaultPrice = 60, Played = { IsCurrentStep = true, LastPlayedTime = now.AddMinutes(-1) } },
            },
        };
        change?.Invoke(gacha);
        return gacha;
    }
}
