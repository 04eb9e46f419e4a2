using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a letter from the game's operator, with a button to collect the items in it.</summary>
public class SupportMessageScrollItemComponent : DirectMessageScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent detailsButton;
    [TemplateField] private VKUIButtonComponent prizeButton;
    [TemplateField] private SpriteWidget prezentIcon;

    private SupportMessage Letter => (SupportMessage)Message!;

    /// <summary>Makes the server give the player the items in a letter, then does the same locally.</summary>
    /// <param name="callback">Called with the items that the player has received, without those that exceed his storage.</param>
    /// <param name="onFailed">Called instead if the request fails or the server refuses.</param>
    public static void ReceiveSupportItem(SceneObject? sender, SupportMessage supportMessage, bool silent, Action<ItemSet>? callback, Action? onFailed = null)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var response = session.ExecuteDirectMessageService(new ReceiveSupportItemCommand(supportMessage.Id));
        session.AddFutureBlockingObservers(response, () =>
        {
            if (response is { Exception: null, Result: true })
                ItemSetUIAction.ReceiveItemSet(sender, supportMessage.ItemSet!, callback, false, silent);
            else
                onFailed?.Invoke();
        });
    }

    public override void Initialize(DirectMessage directMessage, bool isNew)
    {
        base.Initialize(directMessage, isNew);
        nameLabel.Text = Letter.Title ?? "";
        detailsButton.ClickEvent += button => new SupportMessageDetailUIAction(Letter, this).Perform(button.SceneObject);
        prezentIcon.SceneObject.SetActive(Letter.HasItemSet());
        prizeButton.RootObjectOrSelf.SetActive(Letter.HasItemSet());
        prizeButton.ClickEvent += button => ReceiveSupportItem(button.SceneObject);
        UpdateMessageAndButton();
    }

    /// <summary>If the letter was sent with items, shows what is left to collect instead of the first words.</summary>
    public void UpdateMessageAndButton()
    {
        if (!Letter.HasItemSet())
            return;
        messageLabel.Text = UIUtils.GetDescription(Letter.ItemSet!, true);
        prizeButton.IsEnabled = Letter.CanCollectGift;
    }

    public void ReceiveSupportItem(SceneObject? sender) => ReceiveSupportItem(sender, Letter, false, _ =>
    {
        if (this.Exists())
            UpdateMessageAndButton();
    });
}
