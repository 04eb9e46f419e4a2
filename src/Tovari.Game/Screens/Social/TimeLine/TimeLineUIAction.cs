using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The window for a timeline. The player writes to all his friends on his own timeline, and to another player on that player's timeline. Without
/// a server, only the player himself sees his posts.
/// </summary>
public class TimeLineUIAction : GUISharedViewAction<TimeLineUIView>
{
    private const int MaxPostLines = 5;

    private long targetId = TweetMessage.TARGET_ALL;
    private string targetName = "";

    /// <param name="targetId">Id of the recipient, or −1 for all friends.</param>
    public TimeLineUIAction(long targetId, string targetName)
    {
        OnClick("TweetButton", _ => TweetAction());
        Properties.Add(OnlineFeatures.GetButton("FriendButton", ShowFriendWindow));
        OnClick("StampButton", ShowStampWindow);
        SetTweetTarget(targetId, targetName);
    }

    [UIAction(UIActionType.TimeLineUIAction, AllowedInNewsPages = true)]
    public static GUIController CreateForOwnTimeline() => new TimeLineUIAction(TweetMessage.TARGET_ALL, "");

    /// <param name="reason">The error to show the player; empty if the message is valid or blank.</param>
    public static bool IsValidTweet(string message, out string reason)
    {
        reason = "";
        if (string.IsNullOrWhiteSpace(message))
            return false;
        if (message.All(static letter => char.GetUnicodeCategory(letter) == UnicodeCategory.SpaceSeparator))
            reason = "すべて空白にすることはできません";
        else if (message.Count(static letter => letter == '\n') >= MaxPostLines)
            reason = $"改行は{MaxPostLines}行以下にしてください";
        return reason.Length == 0;
    }

    /// <summary>Sets the recipient. The player's own id means all friends.</summary>
    public void SetTweetTarget(long targetId, string targetName)
        => (this.targetId, this.targetName) = (targetId == Player.Id ? TweetMessage.TARGET_ALL : targetId, targetName);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        InitializeView();
    }

    private void InitializeView()
    {
        var isForAll = targetId == TweetMessage.TARGET_ALL;
        View.WindowTitle = isForAll ? "つぶやき送信" : UIUtils.ToPlainText(targetName) + "へ送信";
        View.Initialize(isForAll ? Player.Id : targetId);
    }

    private void ShowFriendWindow(SceneObject button) => FriendCache.Instance.RefreshAccessDate(() => new SelectTweetFriendUIAction(friend =>
    {
        var id = friend?.UserId ?? TweetMessage.TARGET_ALL;
        if (id == targetId)
            return;
        SetTweetTarget(id, friend?.Name ?? "");
        InitializeView();
    }).Perform(View.RootObject));

    private void ShowStampWindow(SceneObject button) => new SelectStampUIAction(OnSelectStamp).Perform(button);

    private void TweetAction()
    {
        var input = View.Input;
        var text = input.Text ?? "";
        var message = text.CleanUpString(needTrim: true);
        if (IsValidTweet(message, out var reason))
            Post(message, TweetType.Default, () =>
            {
                // The player may have written something else while the post was being sent.
                if (input.Exists() && input.Text == text)
                    input.Text = "";
            });
        else if (reason.Length == 0)
            input.Text = "";
        else
            MessageBoxUIAction.CreatePopup("エラー", reason);
    }

    private void OnSelectStamp(int stampId)
    {
        if (Player.StampDatabase.IsAvailable(stampId))
            Post(stampId.ToString(), TweetType.Stamp, () => Player.StampDatabase.TryUse(stampId));
        else
            LogService.LogWarning($"OnSelectStamp on stampId not owned? {stampId} vs {Player.StampDatabase}");
    }

    /// <param name="onPosted">Called if the post was accepted. Clears the text field, or adds the stamp to the recently used ones.</param>
    private void Post(string message, TweetType type, Action onPosted)
    {
        if (!GameLogicComponent.UseNetwork())
        {
            AddTweetToTimeLineCache(CreateLocalTweet(message, type));
            Player.Tweets = [.. TimeLineCache.GetOwn().Elements];
            Player.QuestData.Update(QuestConditionType.Tweet, []);
            GameLogicComponent.SaveSoon();
            onPosted();
            return;
        }
        SetPostButtonsEnabled(false);
        var response = GameLogicComponent.ExecuteTweetService(new TweetCommand(message, type, targetId));
        GameLogicComponent.AddFutureObservers(response, () =>
        {
            SetPostButtonsEnabled(true);
            if (response!.Exception != null)
                return;
            if (response.Result is not { Detail: TweetResultDetail.Success, Tweet: { } tweet })
            {
                MessageBoxUIAction.CreatePopup("エラー", "送信できませんでした。文を短くしてみてください。");
                return;
            }
            AddTweetToTimeLineCache(tweet);
            Player.QuestData.Update(QuestConditionType.Tweet, []);
            AttributionUtils.TrackSimpleEvent("tweet");
            onPosted();
        });
    }

    /// <summary>
    /// Enables or disables the buttons for posting. They are disabled while a post is being sent, so that a second tap doesn't post it twice.
    /// </summary>
    private void SetPostButtonsEnabled(bool canPost)
    {
        if (View.RootObject.Exists())
            UpdateProperties([.. new[] { "TweetButton", "StampButton" }.Select(name => new GUIControllerInfo { Name = name, Enabled = canPost })]);
    }

    private TweetMessage CreateLocalTweet(string message, TweetType type)
    {
        var posts = TimeLineCache.GetOwn().Elements;
        return new TweetMessage(Player.Id, Player.Name, Player.LeaderCard?.Type ?? Master<CardType>.Get(Player.INITIAL_CARD_ID))
        {
            Id = posts.Select(static post => post.Id).DefaultIfEmpty().Max() + 1,
            Message = message,
            TweetType = type,
            CreatedDate = TimeService.UtcNow,
            TargetUserId = TweetMessage.TARGET_ALL,
        };
    }

    /// <summary>Adds a post to the player's own timeline and to the displayed one.</summary>
    private void AddTweetToTimeLineCache(TweetMessage tweet)
    {
        var ownCache = TimeLineCache.GetOwn();
        ownCache.AddTweet(tweet);
        if (View.TimeLineCache is { } displayed && displayed != ownCache)
            displayed.AddTweet(tweet);
    }
}
