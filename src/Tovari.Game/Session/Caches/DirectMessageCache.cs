using Tovari.Engine;

namespace Tovari;

/// <summary>What friends, strangers and the makers have written to the player, the oldest first.</summary>
public class DirectMessageCache : PostCache<DirectMessage>
{
    public static DirectMessageCache Instance => World.Current.State<DirectMessageCache>();

    protected override ReadDateType ReadDateType => ReadDateType.DirectMessage;

    protected override NotifyCountType? BatchType => NotifyCountType.DirectMessage;

    protected override void Load() => Load(Session.ExecuteDirectMessageService(new GetDirectMessagesCommand()), static messages => messages.Where(IsMeantForHere));

    public void RemoveMessage(DirectMessage removeElement) => TryRemove(removeElement);

    protected override DateTime GetDate(DirectMessage message) => message.CreateDate;

    protected override void Follow()
    {
        Follow<AddDirectMessageNotify>(notice =>
        {
            var message = notice.DirectMessage!;
            if (IsMeantForHere(message))
                Add(message, known => (known.Type, known.Id) == (message.Type, message.Id));
        });
        Follow<RemoveDirectMessageNotify>(notice => TryRemove(Elements.Find(message => message.Id == notice.Id)));
    }

    /// <summary>Some gifts are for other kinds of machines.</summary>
    private static bool IsMeantForHere(DirectMessage message)
        => message is not SupportMessage support || support.IsVisible(ApplicationUtils.GetPlatformType().ToResourcePlatformType());
}
