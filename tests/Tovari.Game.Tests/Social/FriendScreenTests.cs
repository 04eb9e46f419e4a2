/*
 * Drives the game's social windows from the player's side and checks what reaches the server and
 * the caches. A test performs a UI action, calls Step so that the window can open, clicks a
 * button, and may then answer the pending command with Respond before it reads the result from
 * Message, the player's resources or the created views. The caches, the player and the views are
 * static state, so the class belongs to a shared collection, whose tests xUnit doesn't run in
 * parallel.
 */
namespace Tovari;

/// <summary>Tests the recipients of posts, the rewards of news and the search for friends, with a simulated server.</summary>
[Collection("Shared state")]
public sealed class FriendScreenTests : OnlineTest
{
    [Fact]
    public void Recipient_of_a_post_can_be_everybody_or_one_friend()
    {
        FriendCache.Instance.Elements.AddRange([new() { UserId = 5, Name = "後輩", Trophy = 10 }, new() { UserId = 6, Name = "先輩", Trophy = 90 }]);
        // The row of TARGET_ALL must call back with a null friend. The flag isSelected tells that
        // call apart from no call at all, as selectedFriend is null in both cases.
        foreach (var (row, expected) in new (long, long?)[] { (TweetMessage.TARGET_ALL, null), (6, 6), (5, 5) })
        {
            var (isSelected, selectedFriend) = (false, default(FriendInfo));
            var action = new SelectTweetFriendUIAction(friend => (isSelected, selectedFriend) = (true, friend));
            action.Perform();
            Step(0.5f);
            ((SelectTweetFriendSubview)action.View.CameraScrollSubview!).FindRow<SelectTweetFriendScrollItemComponent>(row)!.SceneObject.GetComponent<VKUIDragPanelContentComponent>()!.Click();
            Step(0.5f);
            Assert.Equal((true, expected, false), (isSelected, selectedFriend?.UserId, action.View.RootObject.Exists()));
        }
    }

    /// <summary>
    /// With Success, the five gems of the letter are added and no message appears. With the other
    /// results, the amount stays the same and the message gives the reason.
    /// </summary>
    [Theory]
    [InlineData(GetNewsRewardResult.Success, 5, null)]
    [InlineData(GetNewsRewardResult.AlreadyObtained, 0, "既に取得しています。")]
    [InlineData(GetNewsRewardResult.UnknownNews, 0, "現在存在しないお知らせです。")]
    public void News_reward_is_given_only_if_the_server_grants_it(GetNewsRewardResult result, int gemGain, string? errorMessage)
    {
        RegisterService(new NewsServiceExecutor());
        var gems = Player.Instance!.Resources.Gems!;
        var before = gems.Amount;
        NewsCache.Instance.Elements.Add(new() { NewsId = 3, Title = "祭り", IsRewardNews = true, CreatedDate = TimeService.UtcNow });
        new NewsUIAction().Perform();
        Step(0.5f);
        var row = GUICameraScrollSubview.VIEW_ROOT!.GetComponentInChildren<NewsScrollItemComponent>()!.SceneObject;
        ClickButton(row, "DetailButton");
        Respond<GetNewsDetailsCommand>(new RewardNews(NewsType.Official, 3, null) { Title = "祭り", Message = "どうぞ", ItemSet = ItemSet.CreateByFreeGems(5) });
        Step(0.5f);
        Click<NewsDetailUIView>("GetRewardButton");
        Respond<GetNewsRewardCommand>(result);
        Step(0.5f);
        Assert.Equal(before + gemGain, gems.Amount);
        Assert.Equal(errorMessage, Message);
        // The button in the list stays enabled after a refusal and is disabled once the reward was
        // given.
        Assert.Equal(errorMessage != null, row.FindInChildren("RewardButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled);
    }

    /// <summary>
    /// A null number stands for the valid case: the test then types the display form of user ID 77,
    /// so it doesn't depend on how such an ID is written.
    /// </summary>
    [Theory]
    [InlineData("123.456.78a", false)]
    [InlineData("", false)]
    [InlineData(null, true)]
    public void Player_search_accepts_only_valid_ids(string? number, bool isFound)
    {
        new SearchIdUIAction().Perform();
        Step(0.5f);
        var field = GUIView.CreatedViews.OfType<SearchIdUIView>().Single().RootObject!.FindInChildren("InputLabel")!.GetComponent<TextInput>()!;
        (field.ClearsOnFocus, field.Text) = (false, number ?? UserIdUtils.GetDisplayUserId(77));
        Click<SearchIdUIView>("OKButton");
        Step(0.5f);
        Assert.Equal(isFound, Server.ReceivedCommands.Exists(static command => command is GetOtherPlayerCommand));
        Assert.Equal(isFound ? null : "12桁のIDを入力してください。", Message);
    }

    [Fact]
    public void Closing_menu_ignores_clicks()
    {
        new SearchFriendsMenuUIAction().Perform();
        Step(0.5f);
        GUIStackableView.BackWindow();
        // This step is much shorter than the others, so the click arrives while the window is
        // still closing. It must not open the ID search.
        Step(0.05f);
        Click<SearchFriendsMenuUIView>("SearchIdButton");
        Step(0.5f);
        Assert.Empty(GUIView.CreatedViews.OfType<GUIStackableView>());
        Assert.Empty(GUIView.CreatedViews.OfType<SearchIdUIView>());
    }

    [Fact]
    public void Automatic_friend_requests_are_sent_only_after_confirmation()
    {
        RegisterService(new DirectMessageServiceExecutor());
        new SearchFriendsMenuUIAction().Perform();
        Step(0.5f);
        Click<SearchFriendsMenuUIView>("AutoRequestButton");
        Step(0.5f);
        // The first click only opens the message box. The command may be sent after its OK button.
        Assert.Empty(Server.ReceivedCommands.OfType<AutoFriendRequestCommand>());
        Click<MessageBoxUIView>("OkButton");
        Respond<AutoFriendRequestCommand>(new AutoFriendRequestResult { SendCount = 4 });
        Assert.Contains("4", Message);
    }

    private static void ClickButton(SceneObject owner, string button) => owner.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.Click();
}
