/*
 * Fills the parts that timeline rows have in common, and adds a variant whose text is the id of a
 * stamp. Initialize stores the post first, since the time label and the check for own posts read
 * it later; derived rows call the base version before adding their parts. It adds click handlers
 * each time, so it is meant to run once per row. Afterwards the list can refresh the time or hide
 * the new mark separately.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a post's sender, recipient, time and text.</summary>
public class TimeLineScrollItemComponent : Component
{
    private const float GapBeforeRecipient = 6;

    [TemplateField] private Label nameLabel;
    [TemplateField] private Label targetUserNameLabel;
    [TemplateField] private Label? messageLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private SpriteWidget readSprite;
    [TemplateField] private VKUIButtonComponent userButton;
    [TemplateField] private VKUIButtonComponent targetUserButton;
    [TemplateField] private SquareCardComponent cardComp;

    public TweetMessage? TweetMessage { get; private set; }

    protected bool IsOwnTweet => TweetMessage!.UserId == Player.Instance!.Id;

    public virtual void Initialize(TweetMessage tweetMessage, TimeLineCache cache)
    {
        TweetMessage = tweetMessage;
        // The mark appears only on a timeline whose cache has IsMine set, for an unread post by
        // somebody else.
        readSprite.SceneObject.SetActive(cache.IsMine && !tweetMessage.IsRead && !IsOwnTweet);
        cardComp.SetCard(Master<CardType>.GetOrDefault(tweetMessage.LeaderCardTypeId), "");
        UpdateTimeLabel();
        nameLabel.Text = tweetMessage.Name + (tweetMessage.IsTargetAll() ? "" : " > ");
        targetUserNameLabel.Text = tweetMessage.IsTargetAll() ? "" : tweetMessage.TargetUserName ?? "";
        var position = nameLabel.Transform.LocalPosition;
        // Places the recipient right behind the sender, so the name has to be set before its width
        // is read. At X 10 and a width of 80 the recipient starts at 96.
        targetUserNameLabel.Transform.LocalPosition = position with { X = position.X + nameLabel.Width + GapBeforeRecipient };
        // This label is optional, so a row template may leave it out.
        if (messageLabel.Exists())
            messageLabel.Text = tweetMessage.Message ?? "";
        userButton.ClickEvent += _ => OpenUserMenu(tweetMessage.UserId);
        targetUserButton.ClickEvent += _ => OpenUserMenu(tweetMessage.TargetUserId);
    }

    public void UpdateTimeLabel() => timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(TweetMessage!.CreatedDate)) + "前";

    public void HideNewMark() => readSprite.SceneObject.SetActive(false);

    private void OpenUserMenu(long userId)
    {
        // A post to everybody has no single recipient, and the player gets no menu for himself.
        if (userId != TweetMessage.TARGET_ALL && userId != Player.Instance!.Id)
            UserPopupMenuUIAction.Open(userId, UIStrings.Get("TWEET"), SceneObject, null);
    }
}

/// <summary>Shows a post that consists of a stamp. The player's own stamps are on one side, those of other players on the other.</summary>
public class TimeLineStampScrollItemComponent : TimeLineScrollItemComponent
{
    [TemplateField] private TextureWidget stamp;

    public override void Initialize(TweetMessage tweetMessage, TimeLineCache cache)
    {
        base.Initialize(tweetMessage, cache);
        // A text that is null or no number fails in TryParse, and an unknown id gives null. Either
        // way the common parts stay filled, and the stamp keeps its template's picture and
        // position.
        if (!int.TryParse(tweetMessage.Message, out var stampId) || Master<Stamp>.GetOrDefault(stampId) is not { } stampType)
        {
            LogService.LogWarning("Couldn't find stamp with id " + tweetMessage.Message);
            return;
        }
        stamp.Texture = Resources2.Load<Texture>(UIUtils.ToFullPath(stampType), allowNull: true);
        // Mirrors the template's position, so X 120 becomes -120. A second call on the same row
        // would flip it back.
        if (IsOwnTweet)
            stamp.Transform.LocalPosition = stamp.Transform.LocalPosition with { X = -stamp.Transform.LocalPosition.X };
    }
}
