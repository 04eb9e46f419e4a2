/*
 * Fills a scrolling list with one row per player, used by both the friend list and the search
 * result. The subview hands each record to the row's item component, which writes the labels and
 * the leader card and adds the tap that opens the player's popup. The window travels along to the
 * row, so that the popup can call its RefreshList after a change of friendship. The window must
 * set FriendInfos before it calls Create, because the rows come from that list.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A window with a list of players, which is updated when the player requests or ends a friendship.</summary>
public interface FriendListUIViewInterface
{
    /// <summary>
    /// The friend list ignores info and rebuilds itself from the cache, while the search result
    /// uses it to find the player to remove.
    /// </summary>
    void RefreshList(OtherFriendInformation info);
}

/// <summary>Lists players, one per row.</summary>
public class FriendListSelectorSubview(bool isSearchResult, GUIWindowedView view, string rowTemplate)
    : GUIRecordListSubview<FriendInfo>(view, GUITemplatePaths.PATH + "/Panels/Friend/FriendListScroll")
{
    public List<FriendInfo> FriendInfos { get; set; } = [];

    protected override IEnumerable<FriendInfo> GetRecords() => FriendInfos;

    protected override long GetId(FriendInfo record) => record.UserId;

    protected override string GetRowTemplatePath(FriendInfo record) => rowTemplate;

    protected override void FillRow(SceneObject row, FriendInfo record)
    {
        var item = row.GetComponent<FriendListScrollItemComponent>()!;
        // Null if the window doesn't implement the interface; the popup then opens without a
        // refresh callback.
        item.View = View as FriendListUIViewInterface;
        item.Initialize(record, isSearchResult);
    }
}

public class FriendListScrollItemComponent : Component
{
    [TemplateField] public Label? nameLabel;
    [TemplateField] private Label? receivedDonationNameLabel;
    [TemplateField] private Label? receivedDonationValueLabel;
    [TemplateField] private Label? giveDonationNameLabel;
    [TemplateField] private Label? giveDonationValueLabel;
    [TemplateField] private Label? lastAccessNameLabel;
    [TemplateField] private Label? lastAccessValueLabel;
    [TemplateField] private Label? trophyLabel;
    [TemplateField] private SquareCardComponent? squareCardComponent;

    public FriendListUIViewInterface? View { get; set; }

    /// <summary>
    /// Call this once per row: the click handler is added, not replaced, so a second call would
    /// make one tap open two popups.
    /// </summary>
    public void Initialize(FriendInfo info, bool isSearchResult)
    {
        Set(nameLabel, info.Name);
        Set(receivedDonationNameLabel, UIStrings.Get("RECEIVED_DONATION"));
        Set(receivedDonationValueLabel, UIUtils.ToAmount(info.ReceivedDonation));
        Set(giveDonationNameLabel, UIStrings.Get("SENT_DONATION"));
        Set(giveDonationValueLabel, UIUtils.ToAmount(info.GiveDonation));
        Set(lastAccessNameLabel, UIStrings.Get("LAST_ACCESS"));
        Set(lastAccessValueLabel, UIUtils.GetDisplayAccessDate(info.LastAccessDate));
        Set(trophyLabel, UIUtils.ToAmount(info.Trophy));
        ShowLeader(squareCardComponent, info);
        if (SceneObject.GetComponent<VKUIDragPanelContentComponent>() is { } element)
            element.ClickEvent += it => UserPopupMenuUIAction.Open(
                info.UserId, UIStrings.Get(isSearchResult ? "FRIEND_SEARCH_POPUP" : "FRIEND"), it.SceneObject, View == null ? null : View.RefreshList);
    }

    /// <summary>Shows the player's leader card, or leaves the square as it is if the card is unknown.</summary>
    internal static void ShowLeader(SquareCardComponent? square, FriendInfo info)
    {
        if (info.LeaderCardType == null)
            LogService.LogWarning("Leader card type is null: UserId -> " + info.UserId);
        else
            square?.SetCard(info.LeaderCardType, "");
    }

    private static void Set(Label? label, string? text)
    {
        // A label that the row template lacks is skipped, so a template may show only part of the
        // data.
        if (label.Exists())
            label.Text = text ?? "";
    }
}
