/*
 * Shows a popup with one row for all friends and one for each friend, and hands the choice to a
 * callback. The action stores the callback in the view, the view creates the list, and each row
 * calls the callback and closes the view when tapped. The row for everybody is a placeholder
 * record inside the list, but becomes null on its way to the row component, so that null means all
 * friends for the callback too.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the player select who receives his posts: all friends or one of them.</summary>
public class SelectTweetFriendUIAction : GUISharedViewAction<SelectTweetFriendUIView>
{
    /// <param name="selectedCallback">Called with the selected friend, or null for all friends.</param>
    public SelectTweetFriendUIAction(Action<FriendInfo?> selectedCallback) => View.SelectedCallback = selectedCallback;
}

public class SelectTweetFriendUIView : GUIListPopupView
{
    public SelectTweetFriendUIView()
    {
        WindowTitle = UIStrings.Get("CHOOSE_TWEET_FRIENDS");
        TemplatePathList.Add(GUITemplatePaths.SELECT_TWEET_FRIEND_MENU);
    }

    /// <summary>
    /// The action's constructor replaces this. The default does nothing, so a tap would then just
    /// close the window.
    /// </summary>
    public Action<FriendInfo?> SelectedCallback { get; set; } = static _ => { };

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties([
            Visible("EmptyContents", FriendCache.Instance.FriendIsEmpty()),
            Text("EmptyLabel", OnlineFeatures.GetEmptyText("まだ盟友がいません。")),
        ]);
    }

    /// <summary>
    /// Without friends there is no list at all, not even the row for everybody; OnCreated shows the
    /// empty text instead.
    /// </summary>
    protected override GUICameraScrollSubview? CreateList() => FriendCache.Instance.FriendIsEmpty() ? null : new SelectTweetFriendSubview(this);
}

/// <summary>Lists an entry for all friends together, then each friend, sorted by trophies.</summary>
public class SelectTweetFriendSubview(SelectTweetFriendUIView view) : GUIRecordListSubview<FriendInfo>(view, GUITemplatePaths.PATH + "/Panels/Tweet/SelectTweetFriendScroll")
{
    /// <summary>
    /// One shared instance, because FillRow recognizes the row by comparing with it. Its UserId
    /// doubles as the row id that GetId returns.
    /// </summary>
    private static readonly FriendInfo Everybody = new() { UserId = TweetMessage.TARGET_ALL };

    /// <summary>
    /// Prepended after sorting, so that it stays on top whatever the trophies of the friends are.
    /// </summary>
    protected override IEnumerable<FriendInfo> GetRecords() => FriendCache.Instance.Elements.Order(Comparer<FriendInfo>.Create(FriendCache.SortByTrophy)).Prepend(Everybody);

    protected override long GetId(FriendInfo record) => record.UserId;

    protected override string GetRowTemplatePath(FriendInfo record) => GUITemplatePaths.SELECT_TWEET_FRIEND_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, FriendInfo record)
    {
        var item = row.GetComponent<SelectTweetFriendScrollItemComponent>()!;
        // Set before the row can be tapped, because the click handler uses View without a null
        // check.
        item.View = view;
        item.Initialize(record == Everybody ? null : record);
    }
}

public class SelectTweetFriendScrollItemComponent : Component
{
    [TemplateField] private Label nameLabel;

    /// <summary>The text of the row for all friends. The other parts are hidden in that row.</summary>
    [TemplateField] private Label unselectLabel;
    [TemplateField] private Label lastAccessNameLabel;
    [TemplateField] private Label lastAccessValueLabel;
    [TemplateField] private SquareCardComponent? squareCardComponent;

    public SelectTweetFriendUIView? View { get; set; }

    /// <summary>
    /// Call this once per row: it adds a click handler each time, and a second one would report the
    /// choice twice. A null friend makes the row stand for all friends.
    /// </summary>
    public void Initialize(FriendInfo? friend)
    {
        unselectLabel.SceneObject.SetActive(friend == null);
        foreach (var part in (ReadOnlySpan<Component>)[nameLabel, lastAccessNameLabel, lastAccessValueLabel, squareCardComponent!])
            part.SceneObject.SetActive(friend != null);
        if (friend != null)
        {
            nameLabel.Text = friend.Name ?? "";
            lastAccessValueLabel.Text = UIUtils.SimpleElapsedTime(TimeService.UtcNow - friend.LastAccessDate) + "前";
            FriendListScrollItemComponent.ShowLeader(squareCardComponent, friend);
        }
        // A row without this component is still filled, but doesn't react to taps.
        if (SceneObject.GetComponent<VKUIDragPanelContentComponent>() is { } element)
            element.ClickEvent += _ =>
            {
                View!.SelectedCallback(friend);
                View.Close();
            };
    }
}
