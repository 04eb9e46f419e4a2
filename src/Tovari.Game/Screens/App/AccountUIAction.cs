/*
 * Lets the player view, register and change the account through popups. The menu opens once the
 * server has sent the account data, and its buttons lead to forms that share a base class. That
 * base sets up the window, the labels and the submit button, while each form checks its input and
 * sends it in its own Submit. Messages appear on top of the form, which stays open until one of
 * them is given an action that closes it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows whether the account is registered for a transfer to another device, and lets the player register it or change its password.
/// </summary>
public class AccountUIAction : GUISharedViewAction<AccountUIView>
{
    public AccountUIAction(GetAccountCommand.Result account)
    {
        Properties.Add(Text("MailAddressLabel", account.MailAddress ?? ""));
        // Exactly one of the two sections is visible, depending on whether the account is
        // registered.
        Properties.Add(Visible("Register", !account.IsExist));
        Properties.Add(Visible("Information", account.IsExist));
        // The form gets this popup's Close, because the data shown here was fetched before the
        // registration.
        OnClick("RegisterButton", it => new RegisterAccountUIAction(Close).Perform(it));
        OnClick("ChangePasswordButton", static it => new ChangeAccountPasswordUIAction().Perform(it));
    }

    /// <summary>Requests the account data from the server, then opens the popup. Without a server, shows a message instead.</summary>
    public static void Create(SceneObject sender)
    {
        var session = Tovari.GameLogicComponent.Instance!;
        if (session.UseNetwork())
            session.WhenAnswered(session.ExecuteAccountService(new GetAccountCommand()), account => new AccountUIAction(account).Perform(sender));
        else
            MessageBoxUIAction.CreatePopup("アカウント設定", OnlineFeatures.OfflineMessage);
    }
}

public class AccountUIView : GUIPopupView
{
    public AccountUIView()
    {
        WindowTitle = "アカウント設定";
        TemplatePathList.Add(GUITemplatePaths.ACCOUNT_MAIN_MENU);
    }
}

/// <summary>A popup with input fields for account data. Submitting closes it only after the server has accepted the data.</summary>
public abstract class AccountFormUIAction : GUISharedViewAction<GUISinglePopupView>
{
    private readonly string title;

    protected AccountFormUIAction(string title, string template, string buttonName, params (string Name, string Text)[] labels)
    {
        this.title = title;
        View.WindowTitle = title;
        View.WindowType = GUIPopupView.PopupWindowType.Large;
        // Keeps the form and its input in place after a click on the button, so that the player
        // can correct a rejected entry. Forms therefore have to call Close themselves.
        View.CancelAutoClose = true;
        View.TemplatePathList.Add(template);
        foreach (var (name, text) in labels)
            Properties.Add(Text(name, text));
        // Only registers the handler. The subclass's Submit runs on a click, when its constructor
        // has long finished.
        OnClick(buttonName, Submit);
    }

    /// <summary>
    /// Static, because subclasses use it in the arguments of their base constructor call, where
    /// instance members aren't available yet.
    /// </summary>
    protected static string PasswordLengthHint { get; } = $"（{TryRegisterAccountCommand.PASSWORD_MIN_LENGTH}-{TryRegisterAccountCommand.PASSWORD_MAX_LENGTH}文字）";

    protected static string PasswordTooShortMessage { get; } = $"パスワードは{TryRegisterAccountCommand.PASSWORD_MIN_LENGTH}文字以上指定してください。";

    protected abstract void Submit();

    /// <summary>
    /// With an action, the message has no close button, which leaves OK as the way on and keeps the
    /// action from being skipped. Without a title of its own, it takes the form's.
    /// </summary>
    protected void ShowMessage(string text, Action? okAction = null, string? messageTitle = null) => new MessageBoxUIAction(messageTitle ?? title, text, okAction, visibleCloseButton: okAction == null).Perform(View.RootObject);
}

public class ChangeAccountPasswordUIAction() : AccountFormUIAction(
    "パスワード変更", GUITemplatePaths.CHANGE_ACCOUNT_PASSWORD_MENU, "ChangePasswordButton",
    ("CurrentPasswordHelpLabel", "現在のパスワードを入力してください" + PasswordLengthHint),
    ("NewPasswordHelpLabel", "新しいパスワードを入力してください" + PasswordLengthHint),
    ("NewPasswordConfirmHelpLabel", "パスワードを入力してください（確認）"))
{
    protected override void Submit()
    {
        var (password, newPassword) = (View.GetInputText("CurrentPasswordInputLabel"), View.GetInputText("PasswordInputLabel"));
        // The format is checked locally first, then the repeated password, so that neither mistake
        // costs a request. The pattern stores the result in error only if it isn't SUCCESS.
        if (ChangeAccountPasswordCommand.CheckFormat(password, newPassword) is not ChangeAccountPasswordCommand.Result.SUCCESS and var error)
            ShowMessage(Describe(error));
        else if (newPassword != View.GetInputText("PasswordConfirmInputLabel"))
            ShowMessage("確認用パスワードが異なります。", messageTitle: "アカウント登録");
        else
            GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteAccountService(new ChangeAccountPasswordCommand(password, newPassword)), result =>
                ShowMessage(Describe(result), result == ChangeAccountPasswordCommand.Result.SUCCESS ? Close : null));
    }

    /// <summary>
    /// Serves both the local format check and the server's answer, which share one result type.
    /// Results without an arm give an empty text, so a new one needs its own.
    /// </summary>
    private static string Describe(ChangeAccountPasswordCommand.Result result) => result switch
    {
        ChangeAccountPasswordCommand.Result.SUCCESS => "パスワードを変更しました。\nパスワードを紛失しないよう\nお気をつけください。",
        ChangeAccountPasswordCommand.Result.FAILED_PASSWORD => "設定されているパスワードと入力されているパスワードが異なります。",
        ChangeAccountPasswordCommand.Result.PASSWORD_LENGTH_ERROR => PasswordTooShortMessage,
        ChangeAccountPasswordCommand.Result.ALPHANUMERIC_ONLY => "パスワードには半角英数字のみ使用できます。",
        _ => "",
    };
}
