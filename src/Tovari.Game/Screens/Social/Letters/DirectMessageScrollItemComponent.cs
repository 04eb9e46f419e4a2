using Tovari.Engine;

namespace Tovari;

/// <summary>Base of the rows for letters. Shows the time and, unless the subclass replaces them, the sender's name and the first words.</summary>
public abstract class DirectMessageScrollItemComponent : Component
{
    private const int SummaryTextLength = 15;

    [TemplateField] protected Label nameLabel;
    [TemplateField] protected Label messageLabel;
    [TemplateField] private Label timeLabel;

    /// <summary>The mark of a new letter.</summary>
    [TemplateField] private SpriteWidget readSprite;
    [TemplateField] private VKUIButtonComponent? userInfoButton;
    [TemplateField] private SquareCardComponent? squareCardComponent;

    public DirectMessage? Message { get; private set; }

    public virtual void Initialize(DirectMessage directMessage, bool isNew)
    {
        Message = directMessage;
        ShowSender(directMessage);
        readSprite.SceneObject.SetActive(isNew);
        // The label has one line. It would show several lines in tiny letters.
        var text = (directMessage.Message ?? "").ReplaceLineEndings(" ");
        messageLabel.Text = text.Length < SummaryTextLength ? text : text[..SummaryTextLength] + " ...";
        timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(directMessage.CreateDate)) + "前";
        if (directMessage.OwnerId != -1)
            nameLabel.Text = directMessage.Name ?? "";
    }

    /// <summary>Shows the sender's leader card, which opens his popup. Letters from the game's operator have none.</summary>
    private void ShowSender(DirectMessage message)
    {
        if (!squareCardComponent.Exists() || message.LeaderTypeId == -1)
            return;
        squareCardComponent.SetCard(Master<CardType>.GetOrDefault(message.LeaderTypeId), "");
        userInfoButton!.ClickEvent += _ => UserPopupMenuUIAction.Open(message.OwnerId, UIStrings.Get("USER_SIMPLE_POPUP"), SceneObject, null);
    }
}
