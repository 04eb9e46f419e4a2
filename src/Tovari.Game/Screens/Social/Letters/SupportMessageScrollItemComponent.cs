using Tovari.Engine;

namespace Tovari;

/// <summary>A letter of the makers, often with a present in it.</summary>
public class SupportMessageScrollItemComponent : DirectMessageScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent detailsButton;
    [TemplateField] private VKUIButtonComponent prizeButton;
    [TemplateField] private SpriteWidget prezentIcon;

    private SupportMessage Letter => (SupportMessage)Message!;

    /// <summary>Has the server hand out what lies in a letter, and then does the same here.</summary>
    /// <param name="callback">Gets what found room.</param>
    /// <param name="failed">Runs in its place when the server refused.</param>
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

    /// <summary>Presents say more than the letter's first words.</summary>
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
