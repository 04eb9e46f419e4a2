using Tovari.Engine;

namespace Tovari;

/// <summary>Lists one page of letters.</summary>
public class DirectMessageSelectorSubview(DirectMessageUIView view) : GUIRecordListSubview<DirectMessage>(view, GUITemplatePaths.DIRECT_MESSAGE_SCROLL)
{
    /// <summary>Letters after this date are marked as new. Copied, because the cache may update its date while the list is open.</summary>
    private readonly DateTime lastReadDate = DirectMessageCache.Instance.LastReadDate;

    private static List<DirectMessage> Letters => DirectMessageCache.Instance.Elements;

    /// <summary>Returns a key that is unique even if letters of different kinds have the same id.</summary>
    public static long GetKey(DirectMessage message) => message.Id << 2 | (long)message.Type;

    /// <param name="checkFull">Whether the player must have room for all items in the letter.</param>
    public static bool CanReceiveMessage(DirectMessage? message, bool checkFull)
        => message is SupportMessage { CanCollectGift: true, ItemSet: { } items } && (!checkFull || items.CanAddAll(Player.Instance!));

    public static bool CanReceiveAny() => Letters.Exists(static letter => CanReceiveMessage(letter, false));

    public void OnAddMessage(DirectMessage message)
    {
        if (Letters.Count - 1 is var index && index >= view.DisplayRangeStart && index <= view.DisplayRangeEnd && HasRow(message))
            AddOnTop(message);
    }

    /// <summary>Returns the letters of the open page, newest first. The cache has the oldest first.</summary>
    protected override IEnumerable<DirectMessage> GetRecords()
        => Letters.Take(view.DisplayRangeStart..(view.DisplayRangeEnd + 1)).Where(HasRow).Reverse();

    protected override long GetId(DirectMessage record) => GetKey(record);

    protected override string GetRowTemplatePath(DirectMessage record)
        => record.Type == DirectMessageType.FriendRequest ? GUITemplatePaths.FRIEND_REQUEST_SCROLL_ITEM : GUITemplatePaths.SUPPORT_MESSAGE_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, DirectMessage record)
        => row.GetComponent<DirectMessageScrollItemComponent>()!.Initialize(record, record.CreateDate > lastReadDate);

    /// <summary>Returns whether the list shows the letter. Plain messages have no row template.</summary>
    private static bool HasRow(DirectMessage message) => message.Type != DirectMessageType.Message;
}
