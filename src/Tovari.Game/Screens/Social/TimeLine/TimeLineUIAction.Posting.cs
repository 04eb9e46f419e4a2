/*
 * Turns the typed text or a chosen stamp into a post. TweetAction and OnSelectStamp check their
 * input and hand it to Post. Without a network, Post builds the message itself, saves it and runs
 * the posted callback at once; otherwise it does the rest when the server answers. Both ways end
 * in AddTweetToTimeLineCache, which feeds the boards.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Posts texts and stamps. Without a server they stand on the player's own board.</summary>
public partial class TimeLineUIAction
{
    /// <summary>An answer is awaited: a second press would post the text twice.</summary>
    private bool isPosting;

    private void TweetAction()
    {
        var input = View.Input;
        var message = (input.Text ?? "").CleanUpString(needTrim: true);
        // A blank text fails with an empty reason: the field is cleared without a popup. Other
        // failures keep the text, so that the player can shorten it.
        if (IsValidTweet(message, out var reason))
            Post(message, TweetType.Default, () => input.Text = "");
        else if (reason.Length == 0)
            input.Text = "";
        else
            MessageBoxUIAction.CreatePopup("エラー", reason);
    }

    private void OnSelectStamp(int stampId)
    {
        if (Player!.StampDatabase.TryUse(stampId))
            Post(stampId.ToString(), TweetType.Stamp, static () => { });
        else
            LogService.LogWarning($"OnSelectStamp on stampId not owned? {stampId} vs {Player.StampDatabase}");
    }

    /// <param name="posted">A text that the server refuses stays in its field.</param>
    private void Post(string message, TweetType type, Action posted)
    {
        // Texts and stamps share this flag, so a stamp can't be posted either while a text is on
        // its way.
        if (isPosting)
            return;
        if (!GameLogicComponent!.UseNetwork())
        {
            AddTweetToTimeLineCache(MakeLocalTweet(message, type));
            // Copied only after the new post has been added to the cache, and before SaveSoon.
            Player!.Tweets = [.. TimeLineCache.GetOwn().Elements];
            Player.QuestData.Update(QuestConditionType.Tweet, []);
            GameLogicComponent.SaveSoon();
            posted();
            return;
        }
        isPosting = true;
        var answer = GameLogicComponent.ExecuteTweetService(new TweetCommand(message, type, targetId));
        GameLogicComponent.AddFutureObservers(answer, () =>
        {
            // Reset before the early returns below, or a failed request would block posting for as
            // long as this window's action lives.
            isPosting = false;
            if (answer!.Exception != null)
                return;
            if (answer.Result is not { Detail: TweetResultDetail.Success, Tweet: { } tweet })
            {
                MessageBoxUIAction.CreatePopup("エラー", "送信できませんでした。文を短くしてみてください。");
                return;
            }
            AddTweetToTimeLineCache(tweet);
            Player!.QuestData.Update(QuestConditionType.Tweet, []);
            AttributionUtils.TrackSimpleEvent("tweet");
            // The window may be gone by now. The post still counts for the board and the quest,
            // but the callback would touch the text field.
            if (View.RootObject.Exists())
                posted();
        });
    }

    private TweetMessage MakeLocalTweet(string message, TweetType type)
    {
        // The new id is one above the highest on the player's own board: 1, 2 and 7 give 8. On an
        // empty board DefaultIfEmpty supplies 0, so the first id is 1.
        var posts = TimeLineCache.GetOwn().Elements;
        return new TweetMessage(Player!.Id, Player.Name, Player.LeaderCard?.Type ?? Master<CardType>.Get(Player.INITIAL_CARD_ID))
        {
            Id = posts.Select(static post => post.Id).DefaultIfEmpty().Max() + 1,
            Message = message,
            TweetType = type,
            CreatedDate = TimeService.UtcNow,
            TargetUserId = TweetMessage.TARGET_ALL,
        };
    }

    /// <summary>What the player writes on another board stands on his own too.</summary>
    private void AddTweetToTimeLineCache(TweetMessage tweet)
    {
        var own = TimeLineCache.GetOwn();
        own.AddTweet(tweet);
        // If the player's own board is the one displayed, both are the same cache, and the post
        // must not be added twice.
        if (View.TimeLineCache is { } shown && shown != own)
            shown.AddTweet(tweet);
    }
}
