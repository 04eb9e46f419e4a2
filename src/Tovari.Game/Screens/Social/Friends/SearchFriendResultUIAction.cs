namespace Tovari;

/// <summary>Lists possible friends: the players whose castle levels are closest to the current player's.</summary>
public class SearchFriendResultUIAction : GUISharedViewAction<SearchFriendResultUIView>
{
    public SearchFriendResultUIAction(List<FriendInfo> infos)
    {
        View.Results = infos;
        OnClick("UpdateButton", View.SearchAgain);
    }
}

public class SearchFriendResultUIView : GUIStackableView, FriendListUIViewInterface
{
    private FriendListSelectorSubview? subView;

    public SearchFriendResultUIView()
    {
        WindowTitle = UIStrings.Get("FRIEND_SEARCH");
        TemplatePathList.Add(GUITemplatePaths.SEARCH_FRIEND_RESULT_MENU);
    }

    public List<FriendInfo> Results { get; set; } = [];

    /// <summary>Removes a player from the list after the current player has sent him a friend request.</summary>
    public void RefreshList(OtherFriendInformation info)
    {
        if (Results.FindIndex(found => found.UserId == info.Player?.Id) is >= 0 and var index)
            Results.RemoveAt(index);
        CreateList();
    }

    /// <summary>Repeats the search and reverses the result, so that the list begins with other players than after the first search.</summary>
    public void SearchAgain() => GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteFriendService(new SearchSameCastleLevelUsersCommand()), found =>
    {
        found.Reverse();
        Results = found;
        CreateList();
        // Otherwise the list would keep its position. At its end, it would show the same players as at first, because the order is reversed.
        subView!.ResetPosition();
    });

    protected override void OnCreated()
    {
        base.OnCreated();
        CreateList();
    }

    private void CreateList()
    {
        subView ??= new FriendListSelectorSubview(true, this, GUITemplatePaths.SEARCH_FRIEND_RESULT_ITEM);
        subView.FriendInfos = Results;
        UpdateProperty(Visible("EmptyContents", Results.Count == 0));
        subView.Create();
    }
}
