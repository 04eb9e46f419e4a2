/*
 * Lets the player post a short request for units and applies the answer. CreateUI decides from the
 * castle's state whether the window opens at once, only after the waiting time has been paid off,
 * or not at all. The OK button runs Send, which checks the text from the view's Message and posts
 * it as a tweet command. When the response arrives, the window closes and HandleResult updates the
 * quest and the castle's last request date, or explains the refusal.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks friends for units, with a message on the timeline.</summary>
public class RequestUnitsUIAction : GUISharedViewAction<RequestUnitsUIView>
{
    private RequestUnitsUIAction()
    {
        OnClick("SearchFriendButton", () =>
        {
            new SearchFriendsMenuUIAction().Perform(View.RootObject);
            View.Close();
        });
        OnClick("OKButton", Send);
        OnClick("CancelButton", View.Close);
    }

    /// <summary>
    /// Opens the window for a request. If the castle is full, shows a message instead. If the player must wait before the next request, offers to end
    /// the waiting time for gems.
    /// </summary>
    public static void CreateUI(ReinforcementCastle castle, SceneObject? sender)
    {
        if (ShowErrorIfFull())
            return;
        var request = new RequestUnitsUIAction();
        if (castle.IsReinforcementAvailable)
            request.Perform(sender);
        else
            new FinishReloadTimeUIAction(
                ReloadTimeType.RequestReinforcement, castle.GetAvailableRequestTime()!.Value - TimeService.UtcNow, () => request.Perform(), ShowErrorIfFull).Perform(sender);

        // Runs on opening and, as a callback of the gem dialog, again just before payment. The
        // castle may have filled up while that dialog was open, and returning true then stops the
        // purchase.
        bool ShowErrorIfFull()
        {
            if (castle.IsFull)
                ShowErrorByKey("REINFORCEMENT_CASTLE_FULL");
            return castle.IsFull;
        }
    }

    private static void ShowErrorByKey(string key, params object[] args) => ShowErrorMessage(UIStrings.Get(key, args), true);

    private static void ShowErrorMessage(string reason, bool visibleCloseButton)
        => MessageBoxUIAction.CreatePopup(UIStrings.Get("FAILED_REINF_REQUEST_TITLE"), reason, visibleCloseButton: visibleCloseButton);

    private void Send()
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        // Cleaned before the checks, so that the length limit applies to the text that is actually
        // sent.
        var message = View.Message.CleanUpString(needTrim: true);
        if (!TimeLineUIAction.IsValidTweet(message, out var reason))
        {
            // An empty reason means a silent rejection: nothing is sent and the window stays open.
            if (reason.Length > 0)
                MessageBoxUIAction.CreatePopup("エラー", reason);
            return;
        }
        // Exactly 28 characters pass; 29 are rejected.
        if (message.Length > RequestUnitsUIView.MAX_MESSAGE_LENGTH)
        {
            ShowErrorMessage(UIStrings.Get("MESSAGE_TOO_LONG"), false);
            return;
        }
        LogService.LogWarning("援軍要請メッセージ: " + message);
        var response = GameLogicComponent.ExecuteTweetService(new TweetCommand(message, TweetType.Reinforcement, TweetMessage.TARGET_ALL));
        // The result is read only in this observer, once the command has completed. The window
        // closes even on failure; with an exception or a null result, HandleResult is skipped.
        GameLogicComponent.AddFutureBlockingObservers(response, () =>
        {
            View.Close();
            if (response is { Exception: null, Result: { } result })
                HandleResult(result);
        });
    }

    private void HandleResult(TweetResult result)
    {
        switch (result.Detail)
        {
            case TweetResultDetail.Success:
                Player.QuestData.Update(QuestConditionType.RequestReinforcements, []);
                // The date comes from the result's CreateDate, converted from UTC, and not from
                // the moment of the click. The player's field must contain a castle here.
                Player.Field.GetAnyMapElement<ReinforcementCastle>()!.LastRequestDate = TimeService.ConvertFromUtc(new DateTime(result.CreateDate));
                new NotificationLabelUIAction(UIStrings.Get("SUCCESS_REINF_REQUEST_NOTIFICATION"), Color.White).Perform();
                AttributionUtils.TrackSimpleEvent("tweet");
                break;
            case TweetResultDetail.RequestReinforcementIsFailedBecauseLastDate:
                ShowErrorByKey("NOT_AVAILABLE_REINFORCEMENT_REQUEST", UIUtils.SimpleElapsedTime(ReinforcementCastle.REQUEST_SPAN));
                break;
            case TweetResultDetail.RequestReinforcementIsFailedBecauseMaxCount:
                ShowErrorByKey("REINFORCEMENT_CASTLE_FULL");
                break;
        }
    }
}

/// <summary>The window for a request. If the player has no friends, it shows a button for finding some.</summary>
public class RequestUnitsUIView : GUISinglePopupView
{
    /// <summary>
    /// Limits both typing in the input field and the cleaned text in Send.
    /// </summary>
    public const int MAX_MESSAGE_LENGTH = 28;

    public RequestUnitsUIView()
    {
        WindowTitle = "援軍要請";
        // Keeps the window open, so that the player can correct a rejected message.
        CancelAutoClose = true;
        TemplatePathList.Add(GUITemplatePaths.REQUEST_UNITS_DIALOG);
    }

    /// <summary>
    /// Falls back to an empty string if the label or its input component is missing, so Send can
    /// validate it without a null check.
    /// </summary>
    public string Message => FastFindInChildrenCache("InputLabel")?.GetComponent<TextInput>()?.Text ?? "";

    protected override void OnCreated()
    {
        base.OnCreated();
        if (FastFindInChildrenCache("InputLabel")?.GetComponent<TextInput>() is { } input)
            (input.ClearsOnFocus, input.MaxLength) = (false, MAX_MESSAGE_LENGTH);
        var hasFriends = !FriendCache.Instance.FriendIsEmpty();
        UpdateProperties(
        [
            Visible("RequestUnits", hasFriends),
            Visible("SearchFriends", !hasFriends),
        ]);
    }
}
