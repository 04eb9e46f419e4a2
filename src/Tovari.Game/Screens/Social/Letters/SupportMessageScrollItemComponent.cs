using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a letter from the game's operator, often with items in it.</summary>
public class SupportMessageScrollItemComponent : DirectMessageScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent detailsButton;
    [TemplateField] private VKUIButtonComponent prizeButton;
    [TemplateField] private SpriteWidget prezentIcon;

    private SupportMessage Letter => (SupportMessage)Message!;

    /// <summary>Makes the server give the player the items in a letter, then does the same locally.</summary>
    /// <param name="callback">Called with the items that the player has received, without those that exceed his storage.</param>
    /// <param name="failed">Called instead if the server has refused.</param>
    public static void ReceiveSupportItem(SceneObject? sender, SupportMessage supportMessage, bool silent, Action<ItemSet>? callback, Action? failed = null)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var answer = session.ExecuteDirectMessageService(new ReceiveSupportItemCommand(supportMessage.Id));
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer is { Exception: null, Result: true })
                ItemSetUIAction.ReceiveItemSet(sender, supportMessage.ItemSet!, callback, false, silent);
            else
                failed?.Invoke();
        });
    }

    public override void Initialize(DirectMessage directMessage, bool isNew)
    {
        base.Initialize(directMessage, isNew);
        nameLabel.Text = Letter.Title ?? "";
        detailsButton.ClickEvent += button => new SupportMessageDetailUIAction(Letter, this).Perform(button.SceneObject);
        prezentIcon.SceneObject.SetActive(Letter.HasItemSet());
        prizeButton.RootOrOwn.SetActive(Letter.HasItemSet());
        prizeButton.ClickEvent += button => ReceiveSupportItem(button.SceneObject);
        UpdateMessageAndButton();
    }

    /// <summary>Shows the letter's items in place of its first words.</summary>
    public void UpdateMessageAndButton()
    {
        if (!Letter.HasItemSet())
            return;
        messageLabel.Text = UIUtils.GetDescription(Letter.ItemSet!, true);
        prizeButton.IsEnabled = Letter.CanBeOpened;
    }

    public void ReceiveSupportItem(SceneObject? sender) => ReceiveSupportItem(sender, Letter, false, _ =>
    {
        if (this.Exists())
            UpdateMessageAndButton();
    });
}
