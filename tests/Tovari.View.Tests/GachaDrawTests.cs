/*
 * Drives the gacha and prize shop screens, the birth date prompt before the gem shop and an age
 * rule from the player's side, with the server's answers supplied by the test. A typical test
 * performs a UI action, answers the pending command with Respond, advances time with Step, clicks
 * named buttons, and then checks the player's resources, the labels or the received commands. The
 * order matters: a screen has no offers until its command is answered, and a popup needs a step
 * before its button is clicked. The tests share the static player and view state, while the offer
 * they draw from is built anew for each test.
 */
using Velmora;

namespace Tovari;

/// <summary>
/// xUnit runs the tests of one collection one after another, which the static Player.Instance,
/// GUIView.CreatedViews and VIEW_ROOT used here require. It also creates a new instance of the
/// class for each test case, so changes to step and gacha don't leak into the next case.
/// </summary>
[Collection("Shared state")]
public sealed class GachaDrawTests : OnlineTest
{
    /// <summary>
    /// The ids form the button name that the tests click: gacha 5 and step 7 give "PlayButton_5_7".
    /// Changing either id breaks those clicks.
    /// </summary>
    private readonly GachaPriceSetting step = new()
    {
        Id = 7, Resource = ResourceType.Gems, DefaultPrice = 30, BaseNumber = 3, Played = new() { IsCurrentStep = true },
    };

    /// <summary>
    /// Holds a reference to step, not a copy, so a test can still adjust step before it sends the
    /// lineup or opens the details.
    /// </summary>
    private readonly GachaBaseSetting gacha;
    /// <summary>
    /// Reads the instance anew at each use, so it stays correct if the player object is replaced
    /// during a test, for example by a new session.
    /// </summary>
    private static Player Owner => Player.Instance!;

    public GachaDrawTests()
    {
        gacha = new() { Id = 5, EndTimestamp = DateTime.MaxValue, PriceSettings = { [step.Id] = step } };
        // Enough for the price of 30, and a known starting point: one paid draw must leave 70.
        Owner.Resources.Gems!.SetAmount(100);
    }

    [Fact]
    public void Draw_is_paid_when_the_server_answers_and_cards_are_added_after_the_animation()
    {
        // The second value is a card type that the player doesn't own yet, so that owning it later
        // can be put down to the draw. First throws if the player already has them all.
        var (cards, other) = (Owner.Cards.Count, Master<CardType>.GetList().First(type => !Owner.IsGotCardType(type)));
        new PremiumGachaUIAction(-1, -1).Perform();
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha } });
        RequestDraw();
        // A failed draw must cost nothing: the gems stay at 100 and the card count is unchanged.
        RespondWithError<PlayGachaCommand>();
        Assert.Equal((100, cards), (Owner.Resources.Gems!.Amount, Owner.Cards.Count));
        // Closing the error message leads to the home screen.
        Click<MessageBoxUIView>("OkButton");
        // The screen can be opened again after loading has finished and the session exists.
        // Performing the action earlier would race with the return to the home screen.
        Step(0.5f);
        WaitUntil(() => !Loader.IsLoading && session.IsCreatedField);
        // No second lineup answer is given here, so the offers have to come from the lineup
        // received before the error.
        new PremiumGachaUIAction(-1, -1).Perform();
        RequestDraw();
        // The request has been sent but not answered, so this proves that gems aren't deducted in
        // advance.
        Assert.Equal(100, Owner.Resources.Gems.Amount);
        // The three results match the draw's BaseNumber of 3: two are cards to add, and the third
        // is listed as not added to the card box.
        Respond<PlayGachaCommand>(new PlayGachaResult
        {
            AddCardTypeIds = [Player.INITIAL_CARD_ID, Player.INITIAL_CARD_ID],
            NotAddCardTypeIds = [other.Id],
            Playeds = { [step.Id] = new() { IsCurrentStep = true, IsPlayed = true } },
        });
        // The answer takes effect in two stages. The price (100 - 30 = 70) and the played state
        // are applied at once, but the card count must not change while the animation runs, as it
        // would reveal the result.
        Assert.Equal((70, cards, true), (Owner.Resources.Gems.Amount, Owner.Cards.Count, step.Played.IsPlayed));

        // Going back ends the animation, which adds the cards and opens the result screen.
        GUIStackableView.BackWindow();
        Step(1);
        // The count rises by 2 and not by 3, because the third card came in NotAddCardTypeIds. Its
        // type still counts as obtained.
        Assert.Equal((cards + 2, true), (Owner.Cards.Count, Owner.IsGotCardType(other)));
        // The result screen lists the card that wasn't added too, hence 3.
        Assert.Equal(3, GUIViewNGUI.GetFirstView<PremiumGachaResultUIView>()!.CardTypes.Count);

        // Leaves a PlayGachaCommand waiting, so the caller has to answer it. The steps let the
        // offers and then the confirmation appear before they are clicked.
        void RequestDraw()
        {
            Step(1);
            Click<PremiumGachaUIView>("PlayButton_5_7");
            Step(0.5f);
            Click<MessageBoxUIView>("OkButton");
            Step(0.5f);
        }
    }

    [Fact]
    public void A_click_on_a_drawn_card_reveals_the_next_one()
    {
        var (cards, hasEnded) = (Master<CardType>.GetList()[..3], false);
        new PremiumGachaEffectUIAction(cards, () => hasEnded = true).Perform();
        Step(0.5f);
        foreach (var card in cards)
        {
            // Checked before each click: three cards take three clicks to show, and the callback
            // may not run until a fourth click closes the last card.
            Assert.False(hasEnded);
            // The first click skips the opening of the door. Later clicks remove the previous card.
            Click<PremiumGachaEffectUIView>("FullScreen");
            Step(1.2f);
            Assert.Equal((card.NickName, card.NameShort), (GetText("NickNameLabel"), GetText("CardNameLabel")));
        }
        Click<PremiumGachaEffectUIView>("FullScreen");
        Step(0.5f);
        Assert.True(hasEnded);
    }

    /// <summary>A click stops the sounds of the step that it skips. They play on the same source as the sound of the click.</summary>
    [Fact]
    public void A_click_during_the_animation_of_a_draw_has_a_sound()
    {
        // The sound manager must exist and be loaded before the action runs, otherwise there would
        // be no audio source to check.
        SoundManager.Create();
        SoundManager.Load();
        new PremiumGachaEffectUIAction(Master<CardType>.GetList()[..1], null).Perform();
        // Short enough that the opening animation is still running when the click arrives.
        Step(0.3f);
        Click<PremiumGachaEffectUIView>("FullScreen");
        Assert.True(SoundManager.GetMainAudioSource(AudioSourceType.SYSTEM_SE, AudioSourceMultiType.PRIMARY)!.IsPlaying);
    }

    [Fact]
    public void Without_a_click_a_drawn_card_stays_for_three_seconds_after_its_voice()
    {
        var cards = Master<CardType>.GetList()[..2];
        new PremiumGachaEffectUIAction(cards, static () => { }).Perform();
        Step(0.5f);
        Click<PremiumGachaEffectUIView>("FullScreen");
        // Brackets the automatic change: 3.8 seconds after the click the first card is still
        // shown, and at 3.8 + 1.5 = 5.3 seconds the second one has replaced it.
        Step(3.8f);
        Assert.Equal(cards[0].NickName, GetText("NickNameLabel"));
        Step(1.5f);
        Assert.Equal(cards[1].NickName, GetText("NickNameLabel"));
    }

    /// <summary>After a draw, the screen with the offers opens again behind the drawn cards.</summary>
    [Fact]
    public void Offers_can_load_while_the_drawn_cards_cover_the_screen()
    {
        new PremiumGachaUIAction(-1, -1).Perform();
        // Performed before the lineup is answered, so the answer arrives while the offers are
        // covered by the results.
        new PremiumGachaResultUIAction(Master<CardType>.GetList()[..2]).Perform();
        Step(0.5f);
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha } });
        // A message box here would mean that loading behind the results had raised an error.
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is MessageBoxUIView);
        GUIStackableView.BackWindow();
        Step(1);
        Click<PremiumGachaUIView>("PlayButton_5_7");
        Step(0.5f);
        // The uncovered screen must react to the click with exactly one confirmation, which shows
        // that its buttons were set up while it was hidden.
        Assert.Single(GUIView.CreatedViews.OfType<MessageBoxUIView>());
    }

    [Fact]
    public void Recommended_draw_and_its_price_are_in_place_when_the_screen_opens()
    {
        // Uses the same step as gacha, so this offer costs 30 gems as well. The two differ by
        // their id.
        var free = new GachaBaseSetting { Id = 6, EndTimestamp = DateTime.MaxValue, PriceSettings = { [step.Id] = step } };
        var lineup = new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha, [free.Id] = free } };
        // Taking the offer with the lowest priority makes sure that the recommendation decides the
        // page, since the screen opens on index 0 without one.
        var last = lineup.GetBaseSettingsByPriority()[^1];
        var screen = new PremiumGachaUIAction(last.Id, -1);
        screen.Perform();
        Respond<GetGachaLineupCommand>(lineup);
        Step(2);
        Assert.Same(last, screen.BaseSettings[screen.View.Subview!.LastUpdatedIndex]);
        GUIStackableView.BackWindow();
        Step(1);
        // The lineup is cached now, so the pages already exist before the next frame.
        screen = new PremiumGachaUIAction(last.Id, -1);
        screen.Perform();
        // Read without a Step after Perform, so the recommended page has to be centred at X = 0
        // immediately instead of scrolling there.
        var page = screen.View.RootObject!.GetComponentsInChildren<PremiumGachaScrollItemComponent>()[^1];
        Assert.Equal(0, page.Transform.Position.X, 0.001);
        var price = page.SceneObject.GetComponentInNamedChild<Widget>("Price")!.Transform;
        // The position is taken before the first frame and compared after it, so a price label
        // that jumps into place late fails the test.
        var firstPosition = price.LocalPosition;
        Step(0.1f);
        Assert.Equal(price.LocalPosition, firstPosition);
    }

    [Fact]
    public void First_draw_is_selected_without_a_recommendation()
    {
        var screen = new PremiumGachaUIAction(-1, -1);
        screen.Perform();
        // Three offers, so that the first page can be told apart from the middle and the last one.
        Respond<GetGachaLineupCommand>(new GachaLineup
        {
            NextUpateTime = DateTime.MaxValue,
            BaseSettings = Enumerable.Range(1, 3).ToDictionary(static id => id, id => new GachaBaseSetting { Id = id, EndTimestamp = DateTime.MaxValue, PriceSettings = { [step.Id] = step } }),
        });
        Step(1);
        Assert.Equal(0, screen.View.Subview!.LastUpdatedIndex);
    }

    [Fact]
    public void Draw_is_not_requested_if_the_card_box_is_full()
    {
        new PremiumGachaUIAction(-1, -1).Perform();
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha } });
        Step(1);
        // Leaves room for one card less than the draw gives. With 10 cards and a draw of 3, the
        // limit becomes 12 and two places are free.
        Owner.InitialMaxCardCount = Owner.Cards.Count + step.Number - 1;
        Click<PremiumGachaUIView>("PlayButton_5_7");
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        // Checked after the confirmation, since that click is what would otherwise send the
        // command.
        Assert.DoesNotContain(Server.ReceivedCommands, static command => command is PlayGachaCommand);
    }

    [Fact]
    public void Free_draw_is_recommended_until_it_is_used()
    {
        // This is a delegate and not a result, so each call below evaluates the condition again
        // for the current state.
        var isAdvised = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.NORMAL_GACHA)!;
        var free = new GachaPriceSetting { Id = 8, Resource = ResourceType.Time, DefaultPrice = 60, BaseNumber = 1, Played = new() { IsCurrentStep = true } };
        var daily = new GachaBaseSetting { Id = 6, EndTimestamp = DateTime.MaxValue, PriceSettings = { [free.Id] = free } };
        Owner.Field.OverwriteMapElement(Owner.Field.Castle!, 1, Owner.Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        // No lineup has been received yet, so no free draw is known and nothing is recommended.
        Assert.False(isAdvised(Owner));
        NaviSystem.Instance.ProcessAction(NaviSystem.ActionType.NORMAL_GACHA)!(Owner, null);
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha, [daily.Id] = daily } });
        Step(1);
        Assert.Single(GUIView.CreatedViews.OfType<PremiumGachaUIView>());
        // The lineup now contains the unused draw that is paid with time. The gem draw of the
        // other offer isn't what triggers the advice, as the last check shows.
        Assert.True(isAdvised(Owner));
        (free.Played.IsPlayed, free.Played.LastPlayedTime) = (true, TimeService.UtcNow);
        // The played state was changed on the object that the lineup refers to, so the advice ends
        // without a new answer from the server.
        Assert.False(isAdvised(Owner));
    }

    /// <summary>Null counts as a missing text, like an empty string.</summary>
    [Fact]
    public void A_draw_without_ribbon_and_heading_shows_its_price_and_its_odds()
    {
        (step.RibbonName, step.DetailsTabText, gacha.DisplayRateMaps[step.Id]) = (null!, null!, []);
        new PremiumGachaUIAction(-1, -1).Perform();
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.MaxValue, BaseSettings = { [gacha.Id] = gacha } });
        Step(1);
        Assert.Equal("30", GetText("GemsLabel"));
        Click<PremiumGachaUIView>("DetailsButton");
        Step(0.5f);
        // With DetailsTabText missing, the page falls back to this general heading for the odds by
        // number of stars.
        Assert.Equal("★別提供割合", GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("TitleLabel")!.GetComponent<Label>()!.Text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Odds_page_is_complete_despite_unknown_or_missing_cards(bool hasCards)
    {
        step.RarityRates[CardRarity.R] = 100;
        // Without cards, the map gets no entry for the step, unlike the empty list in the test
        // above. Both cases must still produce the whole page.
        if (hasCards)
            gacha.DisplayRateMaps[step.Id] = [new() { CardTypeId = 987654, Rate = 100 }];
        new PremiumGachaDetailsUIAction(gacha).Perform();
        Step(0.5f);
        var texts = GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<Label>(includeInactive: true).Select(static label => label.Text).ToList();
        // Rarity R is written as three stars, and its rate of 100 with two decimals. EndsWith
        // tolerates text in front of them.
        Assert.Contains(texts, static text => text?.EndsWith("★★★：100.00％") == true);
        Assert.Contains("注意事項", texts);
    }

    [Fact]
    public void Odds_pages_show_arrows_only_towards_existing_pages()
    {
        // Id 7 replaces the entry that the constructor made for step, so the offer ends up with
        // three pages and not four.
        foreach (var id in (int[])[7, 8, 9])
        {
            gacha.PriceSettings[id] = new() { Id = id, DetailsTabText = $"{id}回目" };
            gacha.DisplayRateMaps[id] = [];
        }
        new PremiumGachaDetailsUIAction(gacha).Perform();
        Assert.Equal(("7回目", false, true), ReadPage());
        // There is no Step between the click and the reading, because the new page must be there
        // in the same frame.
        Click<PremiumGachaDetailsUIView>("RightArrowButton");
        Assert.Equal(("8回目", true, true), ReadPage());
        Click<PremiumGachaDetailsUIView>("RightArrowButton");
        Assert.Equal(("9回目", true, false), ReadPage());
        Click<PremiumGachaDetailsUIView>("LeftArrowButton");
        Assert.Equal(("8回目", true, true), ReadPage());

        (string?, bool, bool) ReadPage()
        {
            // The page must be complete in its first frame.
            var list = (PremiumGachaDetailsSubview)GUIViewNGUI.GetFirstView<PremiumGachaDetailsUIView>()!.CameraScrollSubview!;
            Assert.True(list.IsCameraActive);
            // Comparing the rows before and after half a second detects a layout that is corrected
            // only in later frames.
            var positions = GetPositions();
            Step(0.5f);
            Assert.Equal(positions, GetPositions());
            return (GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("TitleLabel")!.GetComponent<Label>()!.Text, IsShown("LeftArrowButton"), IsShown("RightArrowButton"));

            // Rounded so that tiny floating point differences don't count as movement.
            List<float> GetPositions() => [.. list.ObjectList.Select(static row => MathF.Round(row.Transform.Position.Y, 3))];
        }

        // The search includes inactive objects because a hidden arrow has to be found before its
        // state can be read.
        static bool IsShown(string button) => GUIViewNGUI.GetFirstView<PremiumGachaDetailsUIView>()!.RootObject!.FindInChildren(button, includeInactive: true)!.ActiveSelf;
    }

    [Fact]
    public void Sold_out_offer_disappears_from_the_prize_shop()
    {
        Owner.Resources.TournamentPrizeResource.SetAmount(50);
        var gold = Owner.Resources.Gold.Amount;
        // The arguments are id, cost and limit. Offers 1 and 2 are affordable with 50, and a limit
        // of 0 means unlimited. Offer 3 is sold out once its traded count is 2 of 2, and offer 4
        // gets an unknown card, so neither is listed.
        var shop = new PrizeShop { Id = 1, Menus = { [1] = CreateOffer(1, 40, 1), [2] = CreateOffer(2, 40, 0), [3] = CreateOffer(3, 1, 2), [4] = CreateOffer(4, 1, 0) } };
        shop.Menus[3].TradedCount = 2;
        // This offer contains a card that this version of the game doesn't have.
        shop.Menus[4].Prize.ItemSet.Contents.Add(new(new ItemSet.CardData(987654, 0, 0, null), new(1)));
        new PrizeShopUIAction(1).Perform();
        Respond<GetPrizeShopCommand>(new PrizeShopCache { ChangeDate = DateTime.MaxValue, PrizeShops = { [1] = shop } });
        Step(1);
        Assert.Equal([(1, true), (2, true)], GetOffers());
        // Only the icons of cards can be clicked for details.
        Assert.False(GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("IconButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled);
        GUIView.CreatedViews.OfType<PrizeShopUIView>().Single().CreateSubview(shop);
        // The offers don't disappear for some frames when the list is replaced.
        Assert.Equal(2, GUICameraScrollSubview.VIEW_ROOT.GetComponentsInChildren<PrizeShopItemComponent>().Count);
        Step(1);
        Assert.Equal([(1, true), (2, true)], GetOffers());

        GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("TradeButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Respond<TradePrizeCommand>(0);
        Step(1);
        // Offer 1 reached its limit of 1 and is gone. Offer 2 stays because it is unlimited, but
        // its button is disabled, as the remaining 10 don't cover its cost of 40.
        Assert.Equal([(2, false)], GetOffers());
        Assert.Equal((10, gold + 5), (Owner.Resources.TournamentPrizeResource.Amount, Owner.Resources.Gold.Amount));

        // Returns the ids of the listed offers, and whether their buttons are enabled.
        static IEnumerable<(int, bool)> GetOffers() => GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<PrizeShopItemComponent>(includeInactive: true)
            .Select(static row => (row.Menu!.Id, row.buttonComp.IsEnabled));

        static PrizeShopMenu CreateOffer(int id, int cost, int limit) => new()
        {
            Id = id,
            LimitTradeCount = limit,
            Prize = new Prize { ItemSet = ItemSet.CreateByNotGemsResource(ResourceType.Gold, 5) },
            Cost = new PrizeResourceCost { Type = ResourceType.TournamentPrizeResource, Value = cost },
        };
    }

    /// <summary>
    /// 12 is the largest count that fits without scrolling and 13 the smallest that scrolls, so
    /// both sides of the limit are covered.
    /// </summary>
    [Theory]
    [InlineData(6)]
    [InlineData(12)]
    [InlineData(13)]
    public void All_drawn_cards_are_shown(int count)
    {
        // Repeats one card type on purpose: duplicates must each get their own icon instead of
        // being merged.
        new PremiumGachaResultUIAction([.. Enumerable.Repeat(Master<CardType>.Get(Player.INITIAL_CARD_ID), count)]).Perform();
        Step(1);
        // The list scrolls if there are more than 12 cards. A scrolling list isn't a child of the window.
        var root = count > 12 ? GUICameraScrollSubview.VIEW_ROOT! : GUIViewNGUI.GetFirstView<PremiumGachaResultUIView>()!.RootObject!;
        Assert.Equal(count, root.GetComponentsInChildren<SquareCardComponent>(includeInactive: true).Count());
    }

    /// <summary>
    /// With an hour left, the first answer is reused when the mode changes, giving 1 request. With
    /// a date an hour in the past, the mode change asks again, giving 2.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(-1, 2)]
    public void Prize_shop_offers_are_requested_again_after_their_change_date(int hoursLeft, int requestCount)
    {
        new PrizeShopUIAction(1).Perform();
        // The label for an empty shop must wait for the answer, or the shop would look empty while
        // it is loading.
        Assert.Null(FindEmptyLabel());
        Respond<GetPrizeShopCommand>(new PrizeShopCache { ChangeDate = TimeService.UtcNow.AddHours(hoursLeft) });
        Assert.NotNull(FindEmptyLabel());
        Step(0.5f);
        GUIView.CreatedViews.OfType<PrizeShopUIView>().Single().SetMode(2);
        Step(0.5f);
        Assert.Equal(requestCount, Server.ReceivedCommands.OfType<GetPrizeShopCommand>().Count());

        static SceneObject? FindEmptyLabel() => GUIView.CreatedViews.OfType<PrizeShopUIView>().Single().RootObject!.FindInChildren("EmptyLabel");
    }

    /// <summary>
    /// Someone born on 1 March 2005 still counts as 20 on 31 March 2026 and as 21 from 1 April,
    /// which is where the result changes.
    /// </summary>
    [Theory]
    [InlineData("2026-03-31", true)]
    [InlineData("2026-04-01", false)]
    public void Age_increases_only_in_the_month_after_the_birthday(string today, bool isYoung)
        => Assert.Equal(isYoung, AgeUtils.IsYoungman(new DateTime(2005, 3, 1), DateTime.Parse(today)));

    [Fact]
    public void Gem_shop_opens_automatically_after_the_birth_date_is_entered()
    {
        GemShopUIAction.GetWrapperAction(null).Perform();
        Step(0.5f);
        var view = GUIViewNGUI.GetFirstView<GUISinglePopupView>()!;
        Write("YearLabel", "1980");
        Write("MonthLabel", "4");
        Click<GUISinglePopupView>("OkButton");
        Step(0.5f);
        // The first click submits the date and the second confirms it in the popup that follows.
        // The command is answered after that.
        Click<GUISinglePopupView>("OkButton");
        // The input has no day, so the date is the first of the entered month.
        Respond<SetBirthDateCommand>(new DateTime(1980, 4, 1, 0, 0, 0, DateTimeKind.Utc));
        // Checked without a Step: the answer itself has to open the shop.
        Assert.NotNull(GUIViewNGUI.GetFirstView<GemShopUIView>());

        void Write(string name, string text)
        {
            // Clearing on focus is turned off before the text is set, so that gaining focus can't
            // erase it.
            var field = view.RootObject!.FindInChildren(name)!.GetComponent<TextInput>()!;
            (field.ClearsOnFocus, field.Text) = (false, text);
        }
    }
}
