/*
 * Shows the player's friends with their number, and a button that leads to the friend search. The
 * view takes its data from FriendCache and rebuilds list, count and empty message together in
 * CreateFriendList: when it opens, when it is returned to, when the cache changes, and when a
 * popup reports a change of friendship.
 */
namespace Tovari;

/// <summary>Lists the player's friends, sorted by trophies.</summary>
public class FriendsListUIAction : GUISharedViewAction<FriendsListUIView>
{
    public FriendsListUIAction()
        => OnClick("SearchFriendButton", () => new SearchFriendsMenuUIAction().Perform(View.RootObject));
}

public class FriendsListUIView : GUIStackableView, FriendListUIViewInterface
{
    private FriendListSelectorSubview? subView;

    public FriendsListUIView()
    {
        WindowTitle = UIStrings.Get("FRIEND_LIST");
        TemplatePathList.Add(GUITemplatePaths.FRIEND_LIST_MENU);
        Properties.Add(GetFriendCountLabelViewInfo());
    }

    public GUIViewInfo GetFriendCountLabelViewInfo()
        => Text("FriendCountLabel", $"{FriendCache.Instance.Elements.Count}/{Player.MaxFriend}");

    public void RefreshList(OtherFriendInformation info) => CreateFriendList();

    protected override void OnCreated()
    {
        base.OnCreated();
        CreateFriendList();
        // Subscribed only after the first build, because OnFriendsChanged relies on subView being
        // set.
        FriendCache.Instance.ChangedObservers += OnFriendsChanged;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The cache outlives the window, so without this it would go on calling a destroyed view.
        FriendCache.Instance.ChangedObservers -= OnFriendsChanged;
    }

    /// <summary>Rebuilds the list, because friends may have been added or removed while the window was hidden.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        CreateFriendList();
    }

    private void OnFriendsChanged() => subView!.UpdateElements(CreateFriendList);

    private void CreateFriendList()
    {
        subView ??= new FriendListSelectorSubview(false, this, GUITemplatePaths.FRIEND_LIST_ITEM);
        var friends = FriendCache.Instance.Elements;
        friends.Sort(FriendCache.SortByTrophy);
        // The subview gets a new list, so later changes to the cached one don't reach it before
        // the next rebuild.
        subView.FriendInfos = [.. friends];
        UpdateProperties([
            GetFriendCountLabelViewInfo(),
            Visible("EmptyContents", friends.Count == 0),
            Text("EmptyLabel", OnlineFeatures.GetEmptyText("まだ盟友がいません。\n盟友を探してみましょう。")),
        ]);
        subView.Create();
    }
}
