/*
 * Writes posts to message boards, shares replays and returns timelines. Boards holds the posts,
 * while the player's record receives quest progress and the date of the last request for
 * reinforcements. Tweet and ShareReplay check everything before they add a post. Refusals that the
 * client can explain come back as a result detail, others as exceptions.
 */
namespace Tovari.Server;

public class TweetHandler : ServiceHandler, TweetService
{
    /// <summary>Time that a user must wait before he can share another replay.</summary>
    private static readonly TimeSpan ShareInterval = TimeSpan.FromMinutes(ShareReplayTweetMessage.REQUEST_SPAN_MINUTES);

    private Boards Boards => new(Server);

    public TweetResult Tweet(string message, TweetType tweetType, long targetUserId)
    {
        // Blank text gets the same detail as text that is too long.
        if (string.IsNullOrWhiteSpace(message) || message.Length > Boards.MaxPostLength)
            return new TweetResult { Detail = TweetResultDetail.TextLengthIsMax };
        if (targetUserId != TweetMessage.TARGET_ALL && Server.Accounts.Find(targetUserId) == null)
            throw new VokCommonException("対象ユーザーが見つかりませんでした。");
        // The message of a stamp post is the stamp's id as a number. Text that isn't a number is
        // refused before TryUse is called.
        if (tweetType == TweetType.Stamp && !(int.TryParse(message, out var stamp) && Player.StampDatabase.TryUse(stamp)))
            throw new VokCommonException("このスタンプは持っていません。", true);
        if (tweetType == TweetType.Reinforcement && FindReinforcementRefusalReason() is { } reason)
            return new TweetResult { Detail = reason };
        // Replays have to go through ShareReplay, which checks the battle and the waiting time.
        if (tweetType is not (TweetType.Default or TweetType.Stamp or TweetType.Reinforcement))
            throw new VokServiceException("Users can't write posts of this type");
        var post = Boards.Add(Account, message, tweetType, targetUserId);
        if (tweetType == TweetType.Reinforcement)
        {
            // The castle can't be null here, because a missing one has already led to a refusal.
            // The date comes from the post, converted from UTC, so that both record the same
            // moment.
            Player.Field.GetAnyMapElement<ReinforcementCastle>()!.LastRequestDate = TimeService.ConvertFromUtc(post.Date);
            Player.QuestData.Update(QuestConditionType.RequestReinforcements, []);
        }
        else
        {
            Player.QuestData.Update(QuestConditionType.Tweet, []);
        }
        Save();
        return new TweetResult { Tweet = Boards.CreateMessage(post, Account.Id), CreateDate = post.Date.Ticks };
    }

    public TweetResult ShareReplay(string message, long historyId)
    {
        if (string.IsNullOrWhiteSpace(message) || message.Length > Boards.MaxPostLength)
            return new TweetResult { Detail = TweetResultDetail.TextLengthIsMax };
        // Only the attacker and the defender may share a battle.
        if (Server.GetState<BattleBook>().Find(historyId) is not { } battle || (battle.Attacker != Account.Id && battle.Defender != Account.Id))
            throw new VokCommonException("この戦いは共有できません。");
        // The user's earlier posts serve as the record of when he last shared. With an interval of
        // 30 minutes, he would be refused after 29 and accepted after exactly 30.
        if (Boards.Posts.Any(post => post.Author == Account.Id && post.Type == TweetType.ShareReplay && TimeService.UtcNow - post.Date < ShareInterval))
            return new TweetResult { Detail = TweetResultDetail.ShareIsFailedBecauseLastDate };
        // The post carries the battle's id. The player's record doesn't change, so Save isn't
        // needed.
        var post = Boards.Add(Account, message, TweetType.ShareReplay, TweetMessage.TARGET_ALL, historyId);
        return new TweetResult { Tweet = Boards.CreateMessage(post, Account.Id), CreateDate = post.Date.Ticks };
    }

    public List<TweetMessage> GetTimeLine(long userId) => Boards.GetMessages(userId, Account.Id);

    public void ReadTweet(List<long> tweetIds) => Boards.MarkAsRead(Account.Id, tweetIds);

    /// <summary>
    /// Null means that the request is allowed. A full castle is reported first, even if the waiting
    /// time isn't over either.
    /// </summary>
    private TweetResultDetail? FindReinforcementRefusalReason() => Player.Field.GetAnyMapElement<ReinforcementCastle>() switch
    {
        // The client has no message for a missing castle, so it is treated like a full one.
        null or { IsFull: true } => TweetResultDetail.RequestReinforcementIsFailedBecauseMaxCount,
        { IsReinforcementAvailable: false } => TweetResultDetail.RequestReinforcementIsFailedBecauseLastDate,
        _ => null,
    };
}
