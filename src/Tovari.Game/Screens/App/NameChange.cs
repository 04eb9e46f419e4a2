/*
 * Leads the player through a name change as a chain of popups: Start checks the conditions,
 * AskForName takes the input, AskForConfirmation validates it and asks again, and ChangeName
 * carries it out. Each step runs only as the callback of the one before. Whether there is a
 * network is checked at the start and again at the end, as it decides both the conditions and the
 * way of saving.
 */
namespace Tovari;

/// <summary>
/// Changes the player's name. Online, a waiting time and a minimum castle level apply, and the client has to log in again afterwards. Offline, the
/// name changes immediately.
/// </summary>
public static class NameChange
{
    private const string TITLE = "名前変更";

    /// <summary>
    /// Looked up on each access, so a replaced session is never kept here.
    /// </summary>
    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    public static void Start()
    {
        var player = Player.Instance!;
        // Offline comes first and skips both conditions. Online, the waiting time is checked
        // before the castle level, so a player who fails both sees only the remaining time. The
        // level is shown as the constant plus one.
        if (!Session.UseNetwork())
            AskForName(caution: "");
        else if (!player.IsPermitChangeNameTime())
            ShowMessage($"名前は一度変更すると{Player.CHANGE_NAME_SPAN_DAYS}日間は変更できません。\n（変更可能になるまで、あと{GetRemainingTime(player)}）");
        else if (!player.IsPermitChangeNameLevel())
            ShowMessage($"名前変更には{UIStrings.Get("CASTLE_LEVEL")}が{Player.CHANGE_NAME_LEVEL + 1}以上必要です！");
        else
            AskForName($"注意:一度変更すると{Player.CHANGE_NAME_SPAN_DAYS}日間は変更できません。");
    }

    private static string GetRemainingTime(Player player)
    {
        // The end of the waiting time minus now. If the span were 30 days and the last change 10
        // days ago, 20 days would remain.
        var span = player.LastChangeNameDate.AddDays(Player.CHANGE_NAME_SPAN_DAYS) - TimeService.UtcNow;
        return UIUtils.RemainingTime(span, includeSeconds: false);
    }

    private static void AskForName(string caution)
        => new InputUserNameUIAction(AskForConfirmation, TITLE, "新しい名前を入力してください。", caution, isVisibleCloseButton: true).Perform();

    private static void AskForConfirmation(string newName)
    {
        // The input dialog leaves validation to its caller, so it happens here. Only the displayed
        // name is converted to plain text; the name passed on stays as typed, apart from the
        // trimming in the dialog.
        if (Player.IsValidUserName(newName, out var reason))
            MessageBoxUIAction.CreatePopup(TITLE, $"「{UIUtils.ToPlainText(newName)}」に変更しますか？", () => ChangeName(newName), MessageBoxType.YesNo);
        else
            ShowMessage(reason);
    }

    private static void ChangeName(string newName)
    {
        var message = $"「{UIUtils.ToPlainText(newName)}」に変更しました。";
        if (!Session.UseNetwork())
        {
            // The name must be set before the save and before the view is updated, since both work
            // from the player's state. The base view may not be open, in which case there is
            // nothing to refresh.
            Player.Instance!.Name = newName;
            Session.SaveSoon();
            GUIViewNGUI.GetFirstView<BuildMainUIView>()?.UpdateName();
            ShowMessage(message);
            return;
        }
        // Wraps the response so that a refusal by the server can be told apart from other
        // failures.
        var response = new RefusableFuture<int>(Session.ExecutePlayerService(new ChangePlayerNameCommand(newName))!);
        Session.AddFutureBlockingObservers(response, () =>
        {
            // A refusal shows the server's reason and leaves the session running. The restart
            // dialog follows only if there is neither a refusal nor an exception. The local name
            // isn't changed here, because the client logs in again.
            if (response.Refusal is { } refusal)
                ShowMessage(refusal.Message);
            else if (response.Exception == null)
                Session.ShowRestartDialog(TITLE, message + "\n再ログインします。", native: false, isMaint: false);
        });
    }

    private static void ShowMessage(string message) => MessageBoxUIAction.CreatePopup(TITLE, message);
}
