using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a friend request, with buttons to accept and to refuse it.</summary>
public class FriendRequestScrollItemComponent : DirectMessageScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent friendAcceptButton;
    [TemplateField] private VKUIButtonComponent friendCancelButton;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    public override void Initialize(DirectMessage directMessage, bool isNew)
    {
        base.Initialize(directMessage, isNew);
        friendAcceptButton.ClickEvent += _ => ShowConfirmation("FRIEND_REQUEST_APPROVAL", AcceptRequest);
        friendCancelButton.ClickEvent += _ => ShowConfirmation("REFUSE_FRIEND_REQUEST_APPROVAL", RefuseRequest);
    }

    private void ShowConfirmation(string textKey, Action okAction)
        => new MessageBoxUIAction(UIStrings.Get("FRIEND_REQUEST"), UIStrings.Get(textKey), okAction, MessageBoxType.OkCancel).Perform(SceneObject);

    private void AcceptRequest() => Session.WhenAnswered(Session.ExecuteFriendService(new AcceptFriendRequestCommand(Message!.OwnerId)), result =>
    {
        const string Failed = "承認失敗";
        switch (result)
        {
            case AcceptFriendRequestResult.Success:
                ShowResultAndRemove(UIStrings.Get("FRIEND_ESTABLISHMENT"), "申請を許可しました。");
                break;
            case AcceptFriendRequestResult.AlreadyExistFriends:
                ShowResultAndRemove(Failed, UIStrings.Get("ALREADY_FRIENDS"));
                break;
            case AcceptFriendRequestResult.UnknownFriendRequest:
                ShowResultAndRemove(Failed, UIStrings.Get("NO_FRIEND_REQUEST"));
                break;
            case AcceptFriendRequestResult.MyFriendIsMax:
                MessageBoxUIAction.CreatePopup(Failed, UIStrings.Get("FRIEND_AMOUNT_EXCEEDED"));
                break;
            case AcceptFriendRequestResult.TargetFriendIsMax:
                MessageBoxUIAction.CreatePopup(Failed, UIStrings.Get("OTHERS_FRIEND_AMOUNT_EXCEEDED"));
                break;
        }
    });

    private void RefuseRequest() => Session.WhenAnswered(Session.ExecuteDirectMessageService(new CancelFriendRequestCommand(Message!.OwnerId)), result =>
    {
        if (result == CancelFriendRequestResult.Success)
            ShowResultAndRemove(UIStrings.Get("FRIEND_REQUEST_DENIED"), "申請を拒否しました。");
        else if (result == CancelFriendRequestResult.UnknownRequest)
            ShowResultAndRemove("認証失敗", UIStrings.Get("NO_FRIEND_REQUEST"));
    });

    /// <summary>Shows the result, and removes the request when the player has closed the message.</summary>
    private void ShowResultAndRemove(string title, string text)
        => MessageBoxUIAction.CreatePopup(title, text, () => DirectMessageCache.Instance.RemoveMessage(Message!), visibleCloseButton: false);
}
