/*
 * Loads another player, shows a popup about him and carries out what its buttons ask. Open is the
 * way in when only the id is known: it fetches the player, reports a failure or attaches the
 * caller's callback and performs the popup. The buttons act on the same OtherFriendInformation
 * that the view displays. A successful request or removal doesn't refresh the caller at once but
 * sets NeedRefresh, which the view checks when it is destroyed.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The popup for another player: a short description, and buttons for his profile, timeline, town and friendship.</summary>
public class UserPopupMenuUIAction : GUISharedViewAction<UserPopupMenuUIView>
{
    public const string NotFoundTitle = "検索失敗";

    private readonly OtherFriendInformation info;

    public UserPopupMenuUIAction(string windowTitle, OtherFriendInformation info, bool visiting)
    {
        this.info = info;
        (View.WindowTitle, View.OtherFriendInformation) = (windowTitle, info);
        // The handlers below use info.Player without a null check, so they are added only after a
        // successful load.
        if (info.GetOtherPlayerResult != GetOtherPlayerResult.Success)
            return;
        OnClick("FriendRequestButton", RequestFriendship);
        OnClick("DeleteFriendRequestButton", ConfirmFriendRemoval);
        OnClick("ProfileButton", () => UserProfileUIAction.Create(info.Player!.Id, View.RootObject));
        Properties.Add(Button("VisitTownButton", Visit, !visiting));
        OnClick("MessageButton", OpenTimeline);
    }

    /// <summary>
    /// Loads a player from the server and opens his popup. Shows a message if the id is unknown, or if it is the current player's own.
    /// </summary>
    /// <param name="refresh">Called when the player has requested or ended the friendship and closed the popup.</param>
    public static void Open(long userId, string title, SceneObject? sender, Action<OtherFriendInformation>? refresh)
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecutePlayerService(new GetOtherPlayerCommand(userId)), response =>
        {
            if (response.GetOtherPlayerResult != GetOtherPlayerResult.Success)
            {
                MessageBoxUIAction.CreatePopup(NotFoundTitle, response.GetOtherPlayerResult == GetOtherPlayerResult.TargetIdMyself
                    ? "自分は検索できません。"
                    : "対象ユーザーが見つかりませんでした。");
                return;
            }
            var popup = new UserPopupMenuUIAction(title, response, visiting: false);
            // Attached before the popup is shown. A null refresh, as passed by the id search, adds
            // no handler.
            popup.View.RefreshObservers += refresh;
            popup.Perform(sender);
        });
    }

    // A message with an action has no close button, because only the OK button runs the action.
    private static void ShowMessage(string title, string text, Action? okAction = null) => MessageBoxUIAction.CreatePopup(title, text, okAction, visibleCloseButton: okAction == null);

    private void RequestFriendship()
    {
        var title = UIStrings.Get("FRIEND_REQUEST");
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteDirectMessageService(new SendFriendRequestCommand(info.Player!.Id)), result =>
        {
            // The refusals leave NeedRefresh as it is, so they cause no refresh of the list behind
            // the popup.
            switch (result)
            {
                case SendFriendRequestResult.Success:
                    // Runs when the player taps OK on the message. Unlike the removal, this leaves
                    // the popup open, so the refresh waits until he closes it.
                    ShowMessage(title, "申請が完了しました。", () => View.NeedRefresh = true);
                    break;
                case SendFriendRequestResult.AlreadyExistFriends:
                    ShowMessage(title, UIStrings.Get("ALREADY_FRIENDS"));
                    break;
                case SendFriendRequestResult.AlreadySendedFriendRequest:
                    ShowMessage(title, "既に申請済みです。");
                    break;
                case SendFriendRequestResult.AlreadyReceivedFriendRequest:
                    ShowMessage(title, "相手から申請が届いています。");
                    break;
            }
        });
    }

    private void ConfirmFriendRemoval()
    {
        var question = $" {UIUtils.ToPlainText(info.Player!.Name)} さんを{UIStrings.Get("FRIEND")}から解除しますか？";
        new MessageBoxUIAction(UIStrings.Get("FRIEND_REMOVAL"), question, RemoveFriend, MessageBoxType.OkCancel).Perform(View.RootObject);
    }

    private void RemoveFriend() => GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteFriendService(new RemoveFriendCommand(info.Player!.Id)), result =>
    {
        if (result == RemoveFriendResult.Success)
            ShowMessage(UIStrings.Get("FRIEND_REMOVAL"), UIStrings.Get("FRIEND_REMOVAL_COMPLETE"), () =>
            {
                // Must be set before Close, because OnDestroyed reads it to decide whether to
                // raise the event.
                View.NeedRefresh = true;
                View.Close();
            });
        else if (result == RemoveFriendResult.IsNotExistFriends)
            ShowMessage("解除失敗", UIStrings.Get("NOT_A_FRIEND"));
    });

    private void Visit()
    {
        // An earlier friend request in this popup may have set the flag. Clearing it keeps the
        // popup from calling back into the list it was opened from when the player leaves for the
        // other town.
        View.NeedRefresh = false;
        VisitMainUIAction.Visit(info.Player!.Id);
    }

    private void OpenTimeline()
    {
        // If a friend request was sent before, closing the popup here still leads to the refresh.
        View.Close();
        new TimeLineUIAction(info.Player!.Id, info.Player.Name).Perform();
    }
}

public class UserPopupMenuUIView : GUIPopupView
{
    public UserPopupMenuUIView() => TemplatePathList.Add(GUITemplatePaths.USER_POPUP_MENU);

    /// <summary>Raised when the player has requested or ended the friendship and closed the popup.</summary>
    public event Action<OtherFriendInformation>? RefreshObservers;

    public OtherFriendInformation OtherFriendInformation { get; set; } = new();

    /// <summary>Whether to raise <see cref="RefreshObservers"/> when the popup has closed.</summary>
    public bool NeedRefresh { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Also leaves when Player is null, since everything below needs the player's data.
        if (OtherFriendInformation is not { Player: { } player, IsFriend: var isFriend })
            return;
        // The castle level is shown one higher than GetCastleLevel returns, so 0 appears as 1.
        UpdateProperties([
            PlainText("NameLabel", player.Name),
            Text("InfomationLabel", $"{UIStrings.Get("CASTLE_LEVEL")}:{player.Field.GetCastleLevel() + 1}"),
            Text("TrophyLabel", $"{UIStrings.Get("LEAGUE_RANK")}:{OtherFriendInformation.LeagueRate}"),
        ]);
        // Exactly one of the two buttons is active, depending on the friendship at the time of
        // loading.
        FastFindInChildrenCache("FriendRequestButton")?.SetActive(!isFriend);
        FastFindInChildrenCache("DeleteFriendRequestButton")?.SetActive(isFriend);
        RootObject!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetCard(player.LeaderCard?.Type, "");
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecutePlayerService(new GetLastAccessDateCommand(player)), response =>
        {
            // The answer may arrive after the popup has closed, when there is no label left to
            // update.
            if (RootObject.Exists())
                UpdateProperty(Text("LastAccessLabel", UIUtils.GetDisplayAccessDate(response.DateTime)));
        });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // NeedRefresh starts as false, so a popup that was only looked at causes no refresh.
        if (NeedRefresh)
            RefreshObservers?.Invoke(OtherFriendInformation);
    }
}
