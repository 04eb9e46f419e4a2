namespace Tovari;

/// <summary>Asks the player for a comment on a battle, then shares both on the timeline.</summary>
public class ShareReplayUIAction : GUISharedViewAction<ShareReplayUIView>
{
    private const string Title = "共有";

    private readonly long historyId;
    private readonly Action callback;

    /// <param name="callback">Called when this window has closed and the player has confirmed the message with the result.</param>
    public ShareReplayUIAction(long historyId, Action callback)
    {
        (this.historyId, this.callback) = (historyId, callback);
        OnClick("OKButton", Share);
    }

    private void Share()
    {
        var message = View.GetInputText("TweetInputLabel");
        if (message.Length == 0)
        {
            MessageBoxUIAction.CreatePopup(Title, "つぶやき内容を入力してください。");
            return;
        }
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteTweetService(new ShareReplayCommand(message, historyId)), result =>
        {
            if (result.Detail == TweetResultDetail.TextLengthIsMax)
            {
                MessageBoxUIAction.CreatePopup(Title, "共有できませんでした。文を直してみてください。");
                return;
            }
            View.Close();
            if (result.Detail != TweetResultDetail.Success)
            {
                ShowMessage($"最後の共有から{ShareReplayTweetMessage.REQUEST_SPAN_MINUTES}分の経過が必要です。");
                return;
            }
            AttributionUtils.TrackSimpleEvent("tweet");
            ShowMessage("戦闘結果をつぶやきに共有しました。");
        });
    }

    private void ShowMessage(string text) => MessageBoxUIAction.CreatePopup(Title, text, callback, visibleCloseButton: false);
}

public class ShareReplayUIView : GUISinglePopupView
{
    public ShareReplayUIView()
    {
        WindowTitle = "履歴の共有";
        // The share button doesn't close the window, so that the player can correct a text that is refused.
        CancelAutoClose = true;
        TemplatePathList.Add(GUITemplatePaths.INPUT_SHARE_REPLAY_POPUP);
    }
}
