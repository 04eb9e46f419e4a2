/*
 * Puts the same offline check in front of three ways to find friends. The automatic request asks
 * for confirmation and then reports how many requests were sent, the castle level search opens a
 * result window with the server's answer, and the id search opens an input popup.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The menu for finding friends: by automatic friend requests, by castle level, or by id.</summary>
public class SearchFriendsMenuUIAction : GUISharedViewAction<SearchFriendsMenuUIView>
{
    private const string AutoRequestTitle = "自動申請";

    public SearchFriendsMenuUIAction()
    {
        OnClickIfOnline("AutoRequestButton", _ => ConfirmAutoRequest());
        OnClickIfOnline("SearchSameCastleLevelButton", SearchSameCastleLevel);
        OnClickIfOnline("SearchIdButton", static button => new SearchIdUIAction().Perform(button));
    }

    /// <summary>
    /// WarnIfOffline returns true when the action must not run, so no window opens and no command
    /// is sent.
    /// </summary>
    private void OnClickIfOnline(string name, Action<SceneObject> action) => OnClick(name, button =>
    {
        if (!OnlineFeatures.WarnIfOffline())
            action(button);
    });

    /// <summary>
    /// The box receives SendAutoRequest as its action, so nothing is sent before the player agrees.
    /// </summary>
    private void ConfirmAutoRequest()
        => new MessageBoxUIAction(AutoRequestTitle, UIStrings.Get("AUTO_FRIEND_REQUEST_APPROVAL"), SendAutoRequest, MessageBoxType.OkCancel).Perform(View.RootObject);

    private void SendAutoRequest() => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteDirectMessageService(new AutoFriendRequestCommand()),
        static response => MessageBoxUIAction.CreatePopup(AutoRequestTitle, UIStrings.Get("FRIEND_REQUEST_SENT", response.SendCount)));

    private void SearchSameCastleLevel(SceneObject button) => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteFriendService(new SearchSameCastleLevelUsersCommand()),
        found => new SearchFriendResultUIAction(found).Perform(button));
}

public class SearchFriendsMenuUIView : GUIGridMenuView
{
    public SearchFriendsMenuUIView()
    {
        WindowTitle = UIStrings.Get("FRIEND_SEARCH");
        TemplatePathList.Add(GUITemplatePaths.SEARCH_FRIEND_MENU);
        Properties.Add(Text("IdNameLabel", "あなたのユーザーID: " + UIUtils.GetDisplayUserId(Player.Id)));
    }
}
