/*
 * Tests the window with the player's letters: its pages, its rows, the delivery of gifts and the
 * answers to friend requests. Most tests put letters into DirectMessageCache, directly or as the
 * answer to a refresh, open the window with CreateForNewestLetters, click its buttons and compare
 * the window, the cache and the player's resources. The cache holds the letters from oldest to
 * newest, while the pages count from the newest. CreateLetter and ReadPage keep the tests short:
 * one makes letters whose age follows from their ID, the other reads back which IDs a page shows.
 */
using Velmora;

namespace Tovari;

/// <summary>
/// The tests change static objects such as DirectMessageCache.Instance and Player.Instance, so they
/// must not run in parallel with other tests that use them. xUnit runs the tests of one collection
/// one after another.
/// </summary>
[Collection("Shared state")]
public sealed class LetterTests : OnlineTest
{
    /// <summary>
    /// A page has up to 20 letters, and start and end are inclusive positions in the cache, with -1
    /// for the newest page. With 45 letters, that page covers the positions 25 to 44, the second 5
    /// to 24 and the last 0 to 4. An empty cache has no page at all, hence "0/0".
    /// </summary>
    [Theory]
    [InlineData(0, -1, -1, "0/0")]
    [InlineData(20, -1, -1, "1/1")]
    [InlineData(21, -1, -1, "1/2")]
    [InlineData(21, 0, 0, "2/2")]
    [InlineData(45, -1, -1, "1/3")]
    [InlineData(45, 5, 24, "2/3")]
    [InlineData(45, 0, 4, "3/3")]
    public void Page_number_of_letters_counts_from_the_newest_ones(int count, int start, int end, string page)
    {
        DirectMessageCache.Instance.Elements.AddRange(Enumerable.Range(1, count).Select(static id => CreateLetter(id, null)));
        Assert.Equal(page, new DirectMessageUIAction(start, end).View.GetPagesInfo().Text);
    }

    [Fact]
    public void Letters_added_or_removed_while_a_page_is_open_leave_no_gaps_between_pages()
    {
        RegisterService(new DirectMessageServiceExecutor());
        DirectMessageCache.Instance.Refresh();
        Respond<GetDirectMessagesCommand>(Enumerable.Range(1, 45).Select(static id => (DirectMessage)CreateLetter(id, null)).ToArray());
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        session.ProcessNotificationOnce(new AddDirectMessageNotify { DirectMessage = CreateLetter(46, null) });
        // The new letter joins the open page, which still reaches down to 26 and so shows 21
        // letters for the moment.
        Assert.Equal((46, 26, "1/3"), ReadPage());
        Click<DirectMessageUIView>("ScrollRightButton");
        // Turning the page divides the 46 letters anew: 46 to 27, 26 to 7 and 6 to 1. Letter 26 is
        // therefore shown a second time, which is accepted, while a skipped letter would not be.
        Assert.Equal((26, 7, "2/3"), ReadPage());
        // Removes one letter of this page and one of an older page.
        session.ProcessNotificationOnce(new RemoveDirectMessageNotify { Id = 10 });
        session.ProcessNotificationOnce(new RemoveDirectMessageNotify { Id = 1 });
        Click<DirectMessageUIView>("ScrollLeftButton");
        // 44 letters are left. Both removed ones are older than the newest 20, so the first page
        // is again full, from 46 to 27, and there are still three pages.
        Assert.Equal((46, 27, "1/3"), ReadPage());
    }

    [Fact]
    public void Letters_are_paged_from_newest_to_oldest_and_new_ones_come_first()
    {
        RegisterService(new DirectMessageServiceExecutor());
        DirectMessageCache.Instance.Refresh();
        Respond<GetDirectMessagesCommand>(Enumerable.Range(1, 45).Select(static id => (DirectMessage)CreateLetter(id, null)).ToArray());
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Assert.Equal((45, 26, "1/3"), ReadPage());
        Click<DirectMessageUIView>("ScrollRightButton");
        Assert.Equal((25, 6, "2/3"), ReadPage());
        Click<DirectMessageUIView>("ScrollRightButton");
        // The last page holds the remaining 45 - 40 = 5 letters.
        Assert.Equal((5, 1, "3/3"), ReadPage());
        Click<DirectMessageUIView>("ScrollLeftButton");
        Assert.Equal((25, 6, "2/3"), ReadPage());
        Click<DirectMessageUIView>("ScrollLeftButton");
        Assert.Equal((45, 26, "1/3"), ReadPage());
        // The letters count as read only after the window was closed.
        Assert.Empty(Server.ReceivedCommands.OfType<UpdateLastReadDateCommand>());
        GUIStackableView.BackWindow();
        Step(0.1f);
        Assert.Single(Server.ReceivedCommands.OfType<UpdateLastReadDateCommand>());
    }

    /// <summary>
    /// The first text has 14 characters and is shown as it is. The second has 15, which is enough
    /// to add " ...". In the third, the line break becomes a space.
    /// </summary>
    [Theory]
    [InlineData("今日も来てくれてありがとうね", "今日も来てくれてありがとうね")]
    [InlineData("今日も来てくれてありがとうね。", "今日も来てくれてありがとうね。 ...")]
    [InlineData("ありがとう。\nまた明日。", "ありがとう。 また明日。")]
    public void Row_of_a_letter_shows_its_first_words_in_one_line(string text, string firstWords)
    {
        DirectMessageCache.Instance.Elements.Add(new SupportMessage(1, -1, "", null, "便り", "", text, null));
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Step(0.3f);
        Assert.Equal(firstWords, GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("MessageLabel")!.GetComponent<Label>()!.Text);
    }

    [Fact]
    public void Receiving_all_letters_leaves_gifts_without_room_in_their_letters()
    {
        RegisterService(new DirectMessageServiceExecutor());
        Server.Responses[typeof(ReceiveSupportItemCommand)] = true;
        var player = Player.Instance!;
        // One card more than the player can own, so this gift has no room even if the player had
        // no cards.
        var (gemGift, largeGift) = (CreateLetter(1, ItemSet.CreateByFreeGems(5)), CreateLetter(2, ItemSet.CreateByCardType(Player.INITIAL_CARD_ID, 0, 0, player.MaxCardCount + 1)));
        DirectMessageCache.Instance.Elements.AddRange([largeGift, gemGift, CreateLetter(3, null)]);
        var before = player.Resources.GetResourceAmountByType(ResourceType.Gems);
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Step(0.3f);
        Click<DirectMessageUIView>("ReceiveAllButton");
        Step(0.5f);
        Assert.Equal(before + 5, player.Resources.GetResourceAmountByType(ResourceType.Gems));
        // The delivered gift is taken out of its letter, while the other one stays complete and
        // can be received later.
        Assert.Equal((true, false), (gemGift.ItemSet!.IsEmpty(), largeGift.ItemSet!.IsEmpty()));
        Assert.Contains("一部受け取れませんでした", Message);
    }

    [Fact]
    public void Gifts_unknown_to_this_version_cannot_be_received()
    {
        // One unknown card and one unknown item, as the two kinds of content are looked up
        // differently. The IDs must not exist in the game's data.
        foreach (var content in (ItemSet.ContentData[])[new ItemSet.CardData(987654, 0, 0, null), new ItemSet.ItemData(ItemBox.CategoryType.EventItem, 987654)])
        {
            var items = ItemSet.CreateEmpty();
            // The content is added directly to an empty set and not through one of the Create
            // methods for known gifts.
            items.Contents.Add(new(content, new(1)));
            DirectMessageCache.Instance.Elements.Add(CreateLetter(DirectMessageCache.Instance.Elements.Count, items));
        }
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Step(0.3f);
        var buttons = GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<VKUIButtonComponent>().Where(static it => it.RootObjectOrSelf.Name == "PrizeButton").ToList();
        Assert.Equal([false, false], buttons.Select(static it => it.IsEnabled));
        Assert.False(DirectMessageSelectorSubview.CanReceiveAny());
    }

    [Fact]
    public void Button_in_the_details_of_a_letter_delivers_its_gift_and_shows_what_is_left()
    {
        RegisterService(new DirectMessageServiceExecutor());
        Server.Responses[typeof(ReceiveSupportItemCommand)] = true;
        var letter = CreateLetter(1, ItemSet.CreateByFreeGems(5));
        letter.ItemSet!.Add(ItemSet.CreateByNotGemsResource(ResourceType.Gold, 500));
        DirectMessageCache.Instance.Elements.Add(letter);
        var gems = Player.Instance!.Resources.Gems!;
        var before = gems.Amount;
        // Fills the gold up to its limit, so that of the two gifts in the letter only the gems can
        // be delivered.
        Player.Instance.Resources.Gold.ForceMax();
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Step(0.3f);
        var row = GUICameraScrollSubview.VIEW_ROOT!.GetComponentInChildren<SupportMessageScrollItemComponent>()!;
        // The gems were added to the set first, and their icon is shown as long as they are in the
        // letter. The icon changes to the gold when the gems are gone.
        Assert.Equal("icon_stone", OpenDetails());
        Click<SupportMessageDetailUIView>("ReceiveButton");
        Step(0.5f);
        Assert.Equal(before + 5, gems.Amount);
        // The gold had no room, so it is left in the letter.
        Assert.Equal("icon_gold", OpenDetails());

        string? OpenDetails()
        {
            new SupportMessageDetailUIAction(letter, row).Perform();
            Step(0.3f);
            return GUIViewNGUI.GetFirstView<SupportMessageDetailUIView>()!.RootObject!.FindInChildren("ItemSprite")!.GetComponent<SpriteWidget>()!.SpriteName;
        }
    }

    /// <summary>
    /// The same 500 gold meets a full store in both cases. From a letter, the message reports it as
    /// received, otherwise as not yet received, and never as both.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Gold_without_room_counts_as_received_only_if_a_letter_delivers_it(bool isFromLetter)
    {
        Player.Instance!.Resources.Gold.ForceMax();
        ItemSetUIAction.ReceiveItemSet(null, ItemSet.CreateByNotGemsResource(ResourceType.Gold, 500), null, isFromLetter, silent: false);
        Step(0.3f);
        var text = Message!;
        Assert.Equal((isFromLetter, !isFromLetter), (text.Contains("獲得しました"), text.Contains("未受け取り")));
    }

    /// <summary>
    /// The type of the result selects the button and the command, its value decides about the
    /// letter. A full friend list on either side can change later, so the request stays. With the
    /// other results there is nothing left to accept or refuse, and it is removed.
    /// </summary>
    [Theory]
    [InlineData(AcceptFriendRequestResult.Success, true)]
    [InlineData(AcceptFriendRequestResult.AlreadyExistFriends, true)]
    [InlineData(AcceptFriendRequestResult.UnknownFriendRequest, true)]
    [InlineData(AcceptFriendRequestResult.MyFriendIsMax, false)]
    [InlineData(AcceptFriendRequestResult.TargetFriendIsMax, false)]
    [InlineData(CancelFriendRequestResult.Success, true)]
    [InlineData(CancelFriendRequestResult.UnknownRequest, true)]
    public void Friend_request_stays_listed_only_while_it_can_still_be_accepted(Enum result, bool isRemoved)
    {
        RegisterService(new FriendServiceExecutor());
        RegisterService(new DirectMessageServiceExecutor());
        var isAccepting = result is AcceptFriendRequestResult;
        DirectMessageCache.Instance.Elements.Add(new FriendRequestMessage(1, 5, "友", null) { CreateDate = DateTime.UtcNow });
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        Step(0.3f);
        GUICameraScrollSubview.VIEW_ROOT!.GetComponentInChildren<FriendRequestScrollItemComponent>()!.SceneObject
            .FindInChildren(isAccepting ? "AcceptButton" : "RefuseButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.3f);
        Click<MessageBoxUIView>("OkButton");
        Step(0.3f);
        if (isAccepting)
            Respond<AcceptFriendRequestCommand>(result);
        else
            Respond<CancelFriendRequestCommand>(result);
        // The answer alone doesn't remove the letter yet. That happens after the message with the
        // result was confirmed, so checking the final state here would be too early.
        Assert.Single(DirectMessageCache.Instance.Elements);
        Step(0.3f);
        Click<MessageBoxUIView>("OkButton");
        Step(0.3f);
        Assert.Equal(isRemoved, DirectMessageCache.Instance.Elements.Count == 0);
    }

    /// <summary>Returns the IDs of the newest and the oldest letter of the open page, and the page number, such as "1/3".</summary>
    private (long NewestId, long OldestId, string? PageNumber) ReadPage()
    {
        Step(0.5f);
        // Inactive placeholders are included so that the result covers the whole page and not just
        // its active rows. Shifting a key by two bits gives the letter's ID: the keys 184 to 187
        // all belong to letter 46.
        var letters = GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<RecordPlaceholderComponent>(includeInactive: true);
        var page = GUIViewNGUI.GetFirstView<DirectMessageUIView>()!.RootObject!.FindInChildren("PagesLabel")!.GetComponent<Label>()!.Text;
        // The rows have the keys from DirectMessageSelectorSubview.GetKey, whose lowest two bits are the kind of the letter.
        return (letters.Max(static letter => letter.Id >> 2), letters.Min(static letter => letter.Id >> 2), page);
    }

    /// <param name="id">Below 100, so that the date of the letter is in the past. Letters with higher IDs are newer.</param>
    private static SupportMessage CreateLetter(int id, ItemSet? items) => new(id, -1, "", null, "便り", "", "", items) { CreateDate = DateTime.UtcNow.AddMinutes(id - 100) };
}
