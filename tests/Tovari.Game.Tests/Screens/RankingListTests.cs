/*
 * Checks ranking and prize lists on three levels: static formatting helpers, prize rows and
 * subviews built directly from dictionaries, and the whole ranking screen fed with a simulated
 * server response. PrizeRow turns thresholds or rank ranges into rows, and PrizeSubview spreads
 * them over pages and scrolls its own camera. The screen tests register the service, perform the
 * ranking action and then answer its command, and look the view up after that. Scroll positions
 * are read from the camera's local Y, which is 0 at the start of a list and negative further down.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests how rankings and prizes are displayed.</summary>
[Collection("Shared state")]
public sealed class RankingListTests : OnlineTest
{
    /// <summary>
    /// An upper rank of int.MaxValue stands for an open range, and a range of one rank is written
    /// as a single number.
    /// </summary>
    [Theory]
    [InlineData(1, 1, "1位")]
    [InlineData(11, 20, "11～20位")]
    [InlineData(1001, 2000, "1,001～2,000位")]
    [InlineData(101, int.MaxValue, "101位以降")]
    public void Rank_ranges_are_written_with_their_first_and_last_rank(int low, int high, string title)
        => Assert.Equal(title, ScoreEventPrizeItemComponent.ToTitle(low, high, "位"));

    [Theory]
    [InlineData(RankingScrollItemComponent.ValueType.ScoreEvent, "12,800pt")]
    [InlineData(RankingScrollItemComponent.ValueType.RaidEvent, "12,800")]
    [InlineData(RankingScrollItemComponent.ValueType.Rate, "12800")]
    public void Ranking_values_use_the_number_format_of_their_event(RankingScrollItemComponent.ValueType type, string text)
        => Assert.Equal(text, RankingScrollItemComponent.ToText(12800, type));

    [Theory]
    [InlineData(12, 2, 3)]
    [InlineData(23, 3, 3)]
    [InlineData(0, 1, 3)]
    public void Prize_list_opens_on_the_page_with_the_next_prize(int reachedPrizes, int page, int pages)
    {
        // 23 prizes fill three pages. With 12 reached, the next is the 13th, on page 2; with all
        // 23 reached there is no next prize and the last page opens. The thresholds go in from
        // 2300 down to 100, so the result can't rely on ascending input.
        var prizes = Enumerable.Range(1, 23).Reverse().ToDictionary(static i => i * 100L, static _ => new List<ItemSet>());
        var list = new PrizeSubview(new StageClearTimeRankingPrizeUIView(), PrizeRow.CreatePointRows(prizes, reachedPrizes * 100), isForRanks: false, static _ => { });

        Assert.Equal((page, pages), (list.CurrentPageNumber, list.MaxPageNumber));
    }

    [Fact]
    public void Next_page_of_prizes_opens_at_its_start_without_showing_its_end_first()
    {
        var view = new StageClearTimeRankingPrizeUIView();
        view.Create();
        var prizes = Enumerable.Range(1, 20).ToDictionary(static i => i * 100L, static _ => new List<ItemSet>());
        var list = new PrizeSubview(view, PrizeRow.CreatePointRows(prizes, 0), isForRanks: false, static _ => { });
        list.Create();
        Step(0.5f);
        // The focus goes to the last row of page 1, so that a camera left at the old position
        // would be noticed below.
        list.SetFocus(list.ObjectList[^1]);
        list.ToNextPage();
        // No Step lies between the page change and this check: a reset delayed to a later frame
        // would show the end of the new page first.
        Assert.Equal((2, 0), (list.CurrentPageNumber, list.ViewCamera!.Transform.LocalPosition.Y));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Received_prizes_are_darkened_except_for_their_seal(bool isAchieved)
    {
        var row = Scene.Instantiate(SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.SCORE_EVENT_PRIZE_SCROLL_ITEM));
        row.GetComponent<ScoreEventPrizeItemComponent>()!.Initialize(
            ScoreEventPrizeItemComponent.Type.Horizontal, new PrizeRow(1000, 1000, [ItemSet.CreateByFreeGems(3)], IsAchieved: isAchieved), "pt達成");

        // Splits the pictures into the seal and the rest. A lookup gives an empty sequence for a
        // missing key, so a row without a seal needs no special case.
        var pictures = row.GetComponentsInChildren<SpriteWidget>().ToLookup(static picture => picture.SpriteName == "seal_done", static picture => picture.Color);
        Assert.Equal(isAchieved ? [Color.Neutral] : [], pictures[true]);
        // The < is evaluated before the ==: four pictures must be darker than neutral in a
        // received row, and four must not be darker in the other one.
        Assert.Equal(4, pictures[false].Count(color => color.G < Color.Neutral.G == isAchieved));
    }

    [Fact]
    public void Icons_of_prizes_show_only_amounts_above_1()
    {
        var row = Scene.Instantiate(SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.SCORE_EVENT_PRIZE_SCROLL_ITEM));
        ItemSet[] prizes = [
            ItemSet.CreateByFreeGems(1), ItemSet.CreateByFreeGems(3), ItemSet.CreateByCardType(Player.INITIAL_CARD_ID, 0, 0, 1),
            ItemSet.CreateByItemBoxItem(ItemBox.CategoryType.EvolutionMaterial, 80000101, 1), ItemSet.CreateByStoreble(DecorationType.StatueOdrin, 1),
        ];
        row.GetComponent<ScoreEventPrizeItemComponent>()!.Initialize(ScoreEventPrizeItemComponent.Type.Horizontal, new PrizeRow(1000, 1000, [.. prizes]), "pt達成");

        // Labels that are hidden or empty count as showing no amount, so of the five icons only
        // the one with three gems may remain.
        Assert.Equal(["×3"], row.GetComponentsInChildren<SquareCardComponent>().Select(static icon => icon.Label!).Where(static label => label.SceneObject.ActiveSelf && label.Text != "").Select(static label => label.Text));
    }

    [Fact]
    public void Only_the_prize_for_the_rank_of_the_player_is_marked()
    {
        // The ranges are given out of order, because the rows have to come out sorted by their
        // first rank.
        var prizes = new Dictionary<IntRangeKey, List<ItemSet>> { [new(11, 50)] = [], [new(1, 1)] = [], [new(2, 10)] = [] };

        Assert.Equal([(1, false), (2, false), (11, true)], PrizeRow.CreateRankRows(prizes, 15).Select(static row => ((int)row.Low, row.IsMine)));
        // A rank of -1 stands for a player without a rank, whereas 15 above falls into the range
        // from 11 to 50.
        Assert.DoesNotContain(PrizeRow.CreateRankRows(prizes, -1), static row => row.IsMine);
    }

    [Fact]
    public void Short_prize_list_does_not_scroll_to_the_prize_of_the_player()
    {
        // Covers no rank, a rank in the first row and one in the last; with just two rows the
        // camera has to stay at 0 for all three.
        Assert.Equal([0, 0, 0], Array.ConvertAll([-1, 1, 4], GetScrollPosition));

        float GetScrollPosition(int rank)
        {
            var view = new StageClearTimeRankingPrizeUIView();
            view.Create();
            var list = new PrizeSubview(view, PrizeRow.CreateRankRows(new() { [new(1, 3)] = [], [new(4, 20)] = [] }, rank), isForRanks: true, static _ => { });
            list.Create();
            Step(0.2f);
            return list.ViewCamera!.Transform.LocalPosition.Y;
        }
    }

    [Fact]
    public void Rows_appear_in_the_frame_in_which_they_arrive()
    {
        var view = new StageClearTimeRankingPrizeUIView();
        view.Create();
        Step(0.5f);
        // Rank 6 belongs to the last of six rows, which puts the player's row far enough down for
        // the list to scroll.
        var rows = PrizeRow.CreateRankRows(
            new() { [new(1, 1)] = [], [new(2, 2)] = [], [new(3, 3)] = [], [new(4, 4)] = [], [new(5, 5)] = [], [new(6, 9)] = [] }, 6);
        var list = new PrizeSubview(view, rows, isForRanks: true, static _ => { });
        list.Create();
        // Checked without a Step after Create, so rows built a frame later would fail.
        Assert.NotEmpty(list.GetCreatedRows<ScoreEventPrizeItemComponent>());
        // The list has already scrolled to the player's own row.
        var position = list.ViewCamera!.Transform.LocalPosition.Y;
        Assert.True(position < 0);
        Step(0.2f);
        Assert.Equal(position, list.ViewCamera.Transform.LocalPosition.Y, 0.5);
    }

    [Theory]
    [InlineData(-1, new[] { 500, 0, 900 }, false, false)]
    [InlineData(27, new[] { 21, 40 }, true, true)]
    [InlineData(44, new[] { 41, 45 }, false, true)]
    public void Own_rank_button_shows_the_ranks_around_the_player(int ownRank, int[] expectedIds, bool hasNext, bool hasPrevious)
    {
        RegisterService(new ScoreEventServiceExecutor());
        // Ids run from 1 to 45 while the scores fall from 999, which gives the pages 1 to 20, 21
        // to 40 and 41 to 45.
        var rows = Enumerable.Range(1, 45).Select(static i => new ScoreEventRankingUserData(i, 0, i, "", 1000 - i, 0)).ToArray();
        ScoreEventRankingUIAction.CreateAndPerform(new ScoreEventPlayer(1, 3001), ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All);
        // Ids 900 and 500 lie outside the 45 rows. For a player without a rank, the page consists
        // of these two and a row with id 0 between them.
        Respond<ScoreEventGetRankingDataCommand>(new ScoreEventRankingData(3001, rows, new(900, 0, 900, "", 1, 0), ownRank, new(500, 0, 500, "", 9, 0)));
        var view = GUIViewNGUI.GetFirstView<ScoreEventRankingUIView>()!;
        Assert.Equal((1L, 20), (GetIds()[0], GetIds().Count));
        Click<ScoreEventRankingUIView>("ToMyselfButton");
        Step(0.2f);

        var ids = GetIds();
        // For a ranked player the first and last id are enough; the page of an unranked one is
        // compared completely.
        Assert.Equal(expectedIds.Select(static id => (long)id), ownRank < 0 ? ids : [ids[0], ids[^1]]);
        Assert.Equal((hasNext, hasPrevious), (IsEnabled("ToNextButton"), IsEnabled("ToPrevButton")));

        List<long> GetIds() => [.. ((RankingSubview)view.CameraScrollSubview!).ObjectList.Select(static row => row.GetComponent<RecordPlaceholderComponent>()!.Id)];

        bool IsEnabled(string button) => view.RootObject!.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.IsEnabled;
    }

    [Fact]
    public void Own_rank_button_scrolls_back_to_the_player()
    {
        RegisterService(new ScoreEventServiceExecutor());
        ScoreEventRankingUIAction.CreateAndPerform(new ScoreEventPlayer(1, 3001), ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All);
        var rows = Enumerable.Range(1, 20).Select(static i => new ScoreEventRankingUserData(i, 0, i, "", 1000 - i, 0)).ToArray();
        // Rank 14 is on the first page of 20 rows, so the button has to scroll without changing
        // the page.
        Respond<ScoreEventGetRankingDataCommand>(new ScoreEventRankingData(3001, rows, null, 14, null));
        var list = (RankingSubview)GUIViewNGUI.GetFirstView<ScoreEventRankingUIView>()!.CameraScrollSubview!;
        var ownPosition = ClickOwnRank();
        list.ScrollToStart();
        // Lets the scroll to the start finish. If the list hadn't left the player's position, the
        // second click would prove nothing.
        Step(2);
        Assert.NotEqual(ownPosition, list.ViewCamera!.Transform.LocalPosition.Y, 0.5);

        Assert.Equal(ownPosition, ClickOwnRank(), 0.5);

        float ClickOwnRank()
        {
            Click<ScoreEventRankingUIView>("ToMyselfButton");
            // The list scrolls in the same frame. Otherwise, the new page would first be drawn at the old position.
            var position = list.ViewCamera!.Transform.LocalPosition.Y;
            Step(0.2f);
            Assert.Equal(position, list.ViewCamera.Transform.LocalPosition.Y, 0.5);
            return position;
        }
    }

    [Fact]
    public void List_stays_visible_below_a_popup()
    {
        RegisterService(new ScoreEventServiceExecutor());
        ScoreEventRankingUIAction.CreateAndPerform(new ScoreEventPlayer(1, 3001), ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All);
        Respond<ScoreEventGetRankingDataCommand>(
            new ScoreEventRankingData(3001, [new(1, 0, 1, "", 999, 0)], new(900, 0, 900, "", 1, 0), -1, new(500, 0, 500, "", 9, 0)));
        var list = GUIViewNGUI.GetFirstView<ScoreEventRankingUIView>()!.CameraScrollSubview!;
        // The camera has a target while a popup covers the list and none otherwise; it has to stay
        // active in both states.
        Assert.Null(list.ViewCamera!.Camera.Target);

        MessageBoxUIAction.CreatePopup("", "");
        Step(0.5f);
        Assert.True(list.IsCameraActive);
        Assert.NotNull(list.ViewCamera.Camera.Target);

        GUIView.CloseByType<GUIPopupView>(false);
        Step(0.5f);
        Assert.True(list.IsCameraActive);
        Assert.Null(list.ViewCamera.Camera.Target);
    }
}
