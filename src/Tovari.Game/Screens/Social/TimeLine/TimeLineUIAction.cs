using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>The timeline, where players write to each other: to everybody on their own board, to one friend on his.</summary>
public partial class TimeLineUIAction : GUISharedViewAction<TimeLineUIView>
{
    private const int MaxLines = 5;

    private long targetId = TweetMessage.TARGET_ALL;
    private string targetName = "";

    /// <param name="targetId">−1 for everybody.</param>
    public TimeLineUIAction(long targetId, string targetName)
    {
        OnClick("TweetButton", _ => TweetAction());
        OnClick("FriendButton", ShowFriendWindow);
        OnClick("StampButton", ShowStampWindow);
        SetTweetTarget(targetId, targetName);
    }

    [UIAction(UIActionType.TimeLineUIAction, OpenToPages = true)]
    public static GUIController ForEverybody() => new TimeLineUIAction(TweetMessage.TARGET_ALL, "");

    /// <param name="reason">Empty for a message that has nothing to say, which nobody needs to be told.</param>
    public static bool IsValidTweet(string message, out string reason)
    {
        reason = "";
        if (string.IsNullOrWhiteSpace(message))
            return false;
        if (message.All(static letter => char.GetUnicodeCategory(letter) == UnicodeCategory.SpaceSeparator))
            reason = "すべて空白にすることはできません";
        else if (message.Count(static letter => letter == '\n') >= MaxLines)
            reason = $"改行は{MaxLines}行以下にしてください";
        return reason.Length == 0;
    }

    /// <summary>Nobody writes to himself: that means everybody.</summary>
    public void SetTweetTarget(long targetId, string targetName)
        => (this.targetId, this.targetName) = (targetId == Player!.Id ? TweetMessage.TARGET_ALL : targetId, targetName);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        InitializeView();
    }

    private void OnClick(string name, Action<SceneObject> action)
        => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = button => action(button.SceneObject) });

    private void InitializeView()
    {
        var isForAll = targetId == TweetMessage.TARGET_ALL;
        View.WindowTitle = isForAll ? "つぶやき送信" : UIUtils.ToPlainText(targetName) + "へ送信";
        View.Initialize(isForAll ? Player!.Id : targetId);
    }

    private void ShowFriendWindow(SceneObject button) => FriendCache.Instance.RefreshAccessDate(() => new SelectTweetFriendUIAction(friend =>
    {
        var id = friend?.UserId ?? TweetMessage.TARGET_ALL;
        if (id == targetId)
            return;
        SetTweetTarget(id, friend?.Name ?? "");
        InitializeView();
    }).Perform(View.RootObject));

    private void ShowStampWindow(SceneObject button) => new SelectStampUIAction(OnSelectStamp).Perform(button);
}
