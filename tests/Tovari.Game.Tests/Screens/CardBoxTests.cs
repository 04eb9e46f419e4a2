namespace Tovari;

[Collection("Shared state")]
public sealed class CardBoxTests : SessionTest
{
    private static readonly string[] sortOrderFilenames = ["cbs.dat"];

    public CardBoxTests()
    {
        FileUtils.DeleteFiles(sortOrderFilenames);
        var type = Player.Cards[0].Type;
        while (Player.Cards.Count < 30)
            Player.AddCard(Card.CreateByLevel(Player.Id, 0, type, 1, 0), ResourceChangeReason.UNKNOWN);
    }

    private static Player Player => Player.Instance!;

    private static CardBoxUIView Box => GUIView.CreatedViews.OfType<CardBoxUIView>().Single();

    private static CardBoxSubview List => Box.CardBoxSubview!;

    [Theory]
    [InlineData(3, "0 1 2 3", "0 1 2")]
    [InlineData(3, "0 1 2 0 3", "1 2 3")]
    [InlineData(1, "0 1", "1")]
    [InlineData(1, "1 1", "")]
    public void Selection_is_limited_to_the_allowed_number_of_cards(int limit, string clickedIndexes, string selectedIndexes)
    {
        List<Card>? selectedCards = null;
        var state = CardBoxUIAction.GetBasicState();
        (state.SelectCallback, state.MultiSelectCallback, state.MaxSelectionAmount) = (static _ => true, cards => selectedCards = cards, limit);
        Open(state);
        foreach (var index in clickedIndexes.Split(' '))
            ClickCard(int.Parse(index));
        Scene.Find("OkButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Assert.Equal(selectedIndexes, string.Join(' ', selectedCards!.Select(card => List.InventoryBoxElements.IndexOf(card))));
        // Each selected card has a mark.
        Assert.Equal(selectedCards!.Count, List.ObjectList.Count(static square => square.GetComponentInChildren<SelectionLabelComponent>() != null));
    }

    [Fact]
    public void Card_reacts_to_a_press_and_then_shows_whether_it_is_selected()
    {
        var state = CardBoxUIAction.GetBasicState();
        (state.SelectCallback, state.MultiSelectCallback, state.MaxSelectionAmount) = (static _ => true, static _ => { }, 3);
        Open(state);
        var square = GetCardButton(1);
        var (cardSprite, position) = (square.SceneObject.GetComponentInChildren<SquareCardComponent>()!.CardSprite!,
            List.ViewCamera!.Camera.WorldToScreen(square.Transform.Position));
        var normal = cardSprite.Color;
        foreach (var isSelected in new[] { true, false })
        {
            var before = cardSprite.Color;
            Input.Press(new(position.X, position.Y));
            Input.Wait(0.15f);
            // A press brightens only a card that isn't selected yet: isSelected is the state after the click.
            Assert.Equal((isSelected, true), (cardSprite.Color.R > before.R, square.Transform.LocalScale.Y < 1));
            Input.Release();
            Input.Wait(0.5f);
            Assert.Equal((isSelected, !isSelected, 1), (List.MultiSelectionSet.Count == 1, cardSprite.Color == normal, square.Transform.LocalScale.Y));
        }
    }

    [Fact]
    public void Card_received_while_another_window_covers_the_box_appears_in_it()
    {
        Open(CardBoxUIAction.GetBasicState());
        new QuestUIAction().Perform();
        Step(0.5f);
        var card = Card.CreateByLevel(Player.Id, 0, Player.Cards[0].Type, 40, 0);
        Player.AddCard(card, ResourceChangeReason.UNKNOWN);
        GUIStackableView.BackWindow();
        Step(1);
        Assert.Contains(card, List.InventoryBoxElements);
        Assert.Equal($"{Player.Cards.Count}/{Player.MaxCardCount}", GetText("CardNumLabel"));
        Assert.Equal(Math.Min(Box.InventoryState.ItemsPerPage, Player.Cards.Count), List.ObjectList.Count);
    }

    [Fact]
    public void Locking_a_selected_card_deselects_and_disables_it()
    {
        var state = CardBoxUIAction.GetBasicState();
        (state.SelectCallback, state.MultiSelectCallback, state.MaxSelectionAmount) = (static _ => true, static _ => { }, 5);
        state.IsCheckProtected = true;
        state.FilterFunc = static card => !card.IsAssigning(Player);
        List<Card> reportedCards = [];
        state.ToggleCallback = cards => reportedCards = cards;
        state.GetDisabledTag = static _ => "保護中";
        Open(state);
        ClickCard(0);
        ClickCard(1);
        var card = List.MultiSelectionCards[0];
        Lock(0);
        Assert.DoesNotContain(card, List.MultiSelectionCards);
        Assert.Equal(List.MultiSelectionCards, reportedCards);
        ClickCard(0);
        Assert.Single(List.MultiSelectionCards);

        // A card that wasn't selected gets the tag as well.
        Lock(2);
        Assert.True(HasLockTag(2));
        // The tag also appears if the details were not opened by the card box itself.
        Lock(3, static index => new CardDetailsUIAction(List.GetCardBoxElementBy(index)!, Player, null, previewMode: false).Perform());
        Assert.True(HasLockTag(3));

        static bool HasLockTag(int index) => GetCardButton(index).SceneObject.GetComponentsInChildren<Label>().Exists(static label => label.Text == "保護中");

        void Lock(int index, Action<int>? open = null)
        {
            (open ?? LongPress)(index);
            session.ExecutePlayerCommand(new ChangeCardLockCommand { TargetLockCardId = List.GetCardBoxElementBy(index)!.Id });
            GUIStackableView.BackWindow();
        }
    }

    [Fact]
    public void Cards_that_cannot_be_selected_show_the_reason()
    {
        var state = CardBoxUIAction.GetBasicState();
        state.DisableCheckFunc = static card => IsDefending(card) ? CardBoxDisableLevel.Disabled : CardBoxDisableLevel.Enabled;
        state.GetDisabledTag = static _ => "守備中";
        Open(state);
        var hasReason = List.ObjectList.Select(static square => square.GetComponentsInChildren<Label>().Exists(static label => label.Text == "守備中"));
        Assert.Equal(List.InventoryBoxElements.Take(List.ObjectList.Count).Select(IsDefending), hasReason);
        Assert.Contains(true, hasReason);

        static bool IsDefending(Card? card) => card?.Id % 2 == 0;
    }

    [Fact]
    public void Cards_that_cannot_be_selected_are_darker_than_those_that_only_look_disabled()
    {
        CardBoxDisableLevel[] levels = [CardBoxDisableLevel.Disabled, CardBoxDisableLevel.DisplayDisabled, CardBoxDisableLevel.Enabled];
        var state = CardBoxUIAction.GetBasicState();
        state.DisableCheckFunc = card => levels[card!.Id % 3];
        Open(state);
        var shades = Enumerable.Range(0, 3).Select(static remainder => List.InventoryBoxElements.FindIndex(card => card!.Id % 3 == remainder))
            .Select(static index => GetCardButton(index).SceneObject.GetComponentInChildren<SquareCardComponent>()!.CardSprite!.Color.R).ToArray();
        Assert.True(shades[0] < shades[1] && shades[1] < shades[2]);
    }

    [Fact]
    public void Long_text_in_the_footer_does_not_cover_the_sort_button()
    {
        Open(CardBoxUIAction.GetBasicState());
        Box.UpdateFooterLabel(new string('長', 45));
        var (reason, order) = (Scene.Find("FooterLabel")!.GetComponent<Label>()!, Scene.Find("OrderButton")!.GetComponent<Widget>()!);
        Assert.True(reason.WorldCorners.Max(static corner => corner.X) < order.WorldCorners.Min(static corner => corner.X));
    }

    [Fact]
    public void Box_without_suitable_cards_shows_a_message()
    {
        var state = CardBoxUIAction.GetBasicState();
        state.FilterFunc = static _ => false;
        Open(state);
        Assert.Equal(("選べる将兵がいません。", "1/1"), (GetText("FooterLabel"), GetText("PagesLabel")));
    }

    [Fact]
    public void Exactly_full_page_is_not_followed_by_an_empty_one()
    {
        Open(CardBoxUIAction.GetBasicState());
        var full = Player.Cards.Take(List.ObjectList.Count).ToHashSet();
        Box.Back();
        Wait();
        var state = CardBoxUIAction.GetBasicState();
        state.FilterFunc = full.Contains;
        Open(state);
        Assert.Equal((full.Count, "1/1"), (List.ObjectList.Count, GetText("PagesLabel")));
    }

    [Fact]
    public void Swipe_and_mouse_wheel_turn_the_page_of_the_card_box()
    {
        var state = CardBoxUIAction.GetModifyTeamCardState(static _ => false, static _ => CardBoxDisableLevel.Enabled, true, Player.SelectedTeam);
        Open(state);
        var perPage = List.ObjectList.Count;
        Assert.InRange(perPage, 2, 30);
        Assert.Null(List.InventoryBoxElements[0]);
        Assert.Equal($"30/{Player.MaxCardCount}", GetText("CardNumLabel"));

        Swipe(-400);
        Assert.Equal((perPage, "2/2"), (state.DisplayRangeStart, GetText("PagesLabel")));
        Assert.Equal(31 - perPage, List.ObjectList.Count);
        // There is nothing after the last page.
        Swipe(-400);
        Assert.Equal(perPage, state.DisplayRangeStart);
        Swipe(400);
        Assert.Equal(0, state.DisplayRangeStart);

        Input.Scroll(new(640, 360), -1);
        Wait();
        Assert.Equal(perPage, state.DisplayRangeStart);
    }

    [Theory]
    [InlineData(-400, true)]
    [InlineData(400, false)]
    public void Cards_return_to_their_places_after_a_swipe_that_turns_no_page(float pixels, bool hasSideMenu)
    {
        var state = hasSideMenu
            ? CardBoxUIAction.GetSellCardState(static _ => true, static _ => CardBoxDisableLevel.Enabled, static _ => { })
            : CardBoxUIAction.GetBasicState();
        state.FilterFunc = Player.Cards.Take(3).ToHashSet().Contains;
        Open(state);
        var start = List.ViewCamera!.Transform.LocalPosition;
        Swipe(pixels);
        Wait();
        Assert.Equal(start.X, List.ViewCamera.Transform.LocalPosition.X, 1f);
    }

    [Fact]
    public void Sort_order_of_each_card_box_type_survives_a_restart()
    {
        Open(CardBoxUIAction.GetBasicState());
        Scene.Find("OrderButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.1f);
        Scene.Find("SortTypeButton_Mana")!.GetComponent<VKUIButtonComponent>()!.Click();
        Wait();
        Assert.Equal("兵糧", GetText("SortTypeLabel"));
        Box.Back();

        using var nextStart = new World();
        Assert.Equal(CardBoxSubview.SortType.Mana, CardBoxSortManager.Instance.GetSortType(CardBoxType.CardList).t1);
        Assert.Equal(CardBoxSubview.SortType.Default, CardBoxSortManager.Instance.GetSortType(CardBoxType.Team).t1);

        // A newer version of the game may have saved a sort order that this version doesn't know.
        CardBoxSortManager.Instance.SetSortType(CardBoxType.Team, new((CardBoxSubview.SortType)99, SortOrderType.Descending));
        Assert.Equal(CardBoxSubview.SortType.Default, CardBoxSortManager.Instance.GetSortType(CardBoxType.Team).t1);

        FileUtils.SaveLatestFile(sortOrderFilenames, [1, 2, 3]);
        using var afterDamage = new World();
        Assert.Equal(CardBoxSubview.SortType.Default, CardBoxSortManager.Instance.GetSortType(CardBoxType.CardList).t1);
    }

    [Fact]
    public void Displayed_cards_count_as_new_until_the_box_is_closed()
    {
        var before = Player.GetNewCardCount();
        Open(CardBoxUIAction.GetBasicState());
        Assert.Equal(before, Player.GetNewCardCount());
        var displayedNewCards = List.InventoryBoxElements.Take(List.ObjectList.Count).Count(static card => Player.IsCardNew(card!));
        Box.Back();
        Assert.Equal(before - displayedNewCards, Player.GetNewCardCount());
        Assert.True(displayedNewCards > 0);
    }

    [Fact]
    public void Quitting_with_the_card_list_open_marks_its_new_cards_as_seen()
    {
        Open(CardBoxUIAction.GetBasicState());
        var unseen = Player.GetNewCardCount() - Box.DisableBatchCards.Count;
        Assert.NotEmpty(Box.DisableBatchCards);
        World.CallQuitHooks();
        Assert.Equal(unseen, Player.GetNewCardCount());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Closing_or_refilling_a_loading_box_causes_no_hang_or_duplicates(int frames)
    {
        var exceptions = LoggedExceptions.Record();
        for (var round = 0; round < 2; round++)
        {
            new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList).Perform();
            for (var i = 0; i < frames; i++)
                World.Step(0.05f);
            if (round == 0)
                GUIStackableView.CloseAllWindows();
            else
                List.Create();
            Step(1);
            Assert.False(Loader.IsLoading);
        }
        Assert.Equal((Box.InventoryState.ItemsPerPage, 0), (List.ElementParent!.Children.Count(), exceptions.Count));
    }

    [Fact]
    public void Client_log_identifies_a_clicked_card_by_its_picture()
    {
        Open(CardBoxUIAction.GetBasicState());
        Assert.EndsWith("," + UIUtils.ToFaceSpriteName(List.InventoryBoxElements[1]!.Type), GetCardButton(1).LogName);
    }

    [Fact]
    public void Only_own_cards_can_be_locked()
        => Assert.Throws<VokCommonException>(static () => new ChangeCardLockCommand { TargetLockCardId = -1 }.Execute(Player));

    private void Open(InventoryState<Card> state)
    {
        new CardBoxUIAction(state, CardBoxType.CardList).Perform();
        Wait();
    }

    private void Wait() => Step(0.5f);

    private void LongPress(int index)
    {
        IPressHandler square = GetCardButton(index);
        square.OnPress(true);
        Step(1);
        square.OnPress(false);
    }

    private void Swipe(float pixels)
    {
        IDragHandler list = List.ViewCamera!;
        list.OnGrab();
        list.OnDrag(new(pixels, 0));
        list.OnRelease();
        Wait();
    }

    private static VKUIDelayLoadButtonComponent GetCardButton(int index) => List.ObjectList[index].GetComponent<VKUIDelayLoadButtonComponent>()!;

    private static void ClickCard(int index) => GetCardButton(index).Click();
}
