using Tovari.Engine;

namespace Tovari;

/// <summary>One page of letters. Each kind has rows of its own.</summary>
public class DirectMessageSelectorSubview(GUIWindowedView view, int startIdx, int endIdx)
    : GUIRecordListSubview<DirectMessage>(view, GUITemplatePaths.DIRECT_MESSAGE_SCROLL)
{
    /// <summary>Letters up to then are old. Opening the box changes that date, but not what the player sees here.</summary>
    private readonly DateTime lastReadDate = DirectMessageCache.Instance.LastReadDate;

    private static List<DirectMessage> Letters => DirectMessageCache.Instance.Elements;

    /// <summary>Letters of two kinds may have the same number.</summary>
    public static long GetKey(DirectMessage message) => message.Id << 2 | (long)message.Type;

    /// <param name="checkFull">All that lies in it must find room.</param>
    public static bool CanReceiveMessage(DirectMessage? message, bool checkFull)
        => message is SupportMessage { CanBeOpened: true, ItemSet: { } items } && (!checkFull || items.CanAddAll(Player.Instance!));

    public static bool CanReceiveAny() => Letters.Exists(static letter => CanReceiveMessage(letter, false));

    public void OnAddMessage(DirectMessage message)
    {
        if (Letters.Count - 1 is var index && index >= startIdx && index <= endIdx && HasRow(message))
            AddOnTop(message);
    }

    protected override IEnumerable<DirectMessage> GetRecords()
        => Letters.Skip(startIdx).Take(endIdx + 1 - startIdx).Where(HasRow).Reverse();

    protected override long GetId(DirectMessage record) => GetKey(record);

    protected override string GetRowTemplate(DirectMessage record)
        => record.Type == DirectMessageType.FriendRequest ? GUITemplatePaths.FRIEND_REQUEST_SCROLL_ITEM : GUITemplatePaths.SUPPORT_MESSAGE_SCROLL_ITEM;

    protected override void ShowRow(SceneObject row, DirectMessage record)
        => row.GetComponent<DirectMessageScrollItemComponent>()!.Initialize(record, record.CreateDate > lastReadDate);

    /// <summary>Players write on boards; nothing shows a plain message.</summary>
    private static bool HasRow(DirectMessage message) => message.Type != DirectMessageType.Message;
}
