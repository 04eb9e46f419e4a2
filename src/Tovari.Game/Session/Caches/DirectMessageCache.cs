/*
 * Mirrors the player's direct messages from the server: loads the list, then applies notifications
 * about added and removed messages. The loaded list and later additions pass through the same
 * platform filter, so both paths must keep using it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Friend requests to the player and letters from the operator, oldest first.</summary>
public class DirectMessageCache : PostCache<DirectMessage>
{
    public static DirectMessageCache Instance => World.Current.State<DirectMessageCache>();

    protected override ReadDateType ReadDateType => ReadDateType.DirectMessage;

    protected override NotifyCountType? BatchType => NotifyCountType.DirectMessage;

    protected override void Load() => Load(Session.ExecuteDirectMessageService(new GetDirectMessagesCommand()), static messages => messages.Where(IsForThisPlatform));

    public void RemoveMessage(DirectMessage removeElement) => TryRemove(removeElement);

    protected override DateTime GetDate(DirectMessage message) => message.CreateDate;

    protected override void Subscribe()
    {
        Subscribe<AddDirectMessageNotify>(notice =>
        {
            var message = notice.DirectMessage!;
            // The type belongs to the comparison: a friend request and a support message with the
            // same id count as different messages.
            if (IsForThisPlatform(message))
                Add(message, existing => (existing.Type, existing.Id) == (message.Type, message.Id));
        });
        // For an unknown id, such as that of a message the filter kept out, Find returns null,
        // which TryRemove ignores.
        Subscribe<RemoveDirectMessageNotify>(notice => TryRemove(Elements.Find(message => message.Id == notice.Id)));
    }

    /// <summary>Returns whether the message is meant for this platform. Some gifts are only for other platforms.</summary>
    private static bool IsForThisPlatform(DirectMessage message)
        => message is not SupportMessage support || support.IsVisible(ApplicationUtils.GetPlatformType().ToResourcePlatformType());
}
