/*
 * Registers an account with a mail address and a password that has to be typed twice. Submit
 * checks the format and the confirmation locally, and only then sends the command to the account
 * service. Every failure shows a message and returns without closing the form.
 */
namespace Tovari;

public class RegisterAccountUIAction(Action closeParentObserver) : AccountFormUIAction(
    "アカウント登録", GUITemplatePaths.REGISTER_ACCOUNT_MENU, "RegisterAccountButton",
    ("MailAddressHelpLabel", "登録するメールアドレスを入力してください"),
    ("PasswordHelpLabel", "パスワードを入力してください" + PasswordLengthHint),
    ("PasswordConfirmHelpLabel", "パスワードを入力してください（確認）"))
{
    protected override void Submit()
    {
        var (mailAddress, password) = (View.GetInputText("MailAddressInputLabel"), View.GetInputText("PasswordInputLabel"));
        // The pattern matches each result except SUCCESS and binds it to error, so Describe only
        // receives failures here.
        if (TryRegisterAccountCommand.CheckFormat(mailAddress, password) is not TryRegisterAccountCommand.Result.SUCCESS and var error)
        {
            ShowMessage(Describe(error));
            return;
        }
        if (password != View.GetInputText("PasswordConfirmInputLabel"))
        {
            ShowMessage("確認用パスワードが異なります。");
            return;
        }
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteAccountService(new TryRegisterAccountCommand(mailAddress, password)), result =>
        {
            if (result != TryRegisterAccountCommand.Result.SUCCESS)
            {
                ShowMessage(Describe(result));
                return;
            }
            // Closing is passed as a callback instead of following the call, and this form closes
            // before its parent is told to.
            ShowMessage("以下のメールアドレスでアカウント登録を完了しました！\n" + mailAddress, () =>
            {
                Close();
                closeParentObserver();
            });
        });
    }

    /// <summary>
    /// Serves both the local check and the server's answer, as they share one result type. A new
    /// failure needs its own line here, or it falls through to the default without a specific text.
    /// </summary>
    private static string Describe(TryRegisterAccountCommand.Result result) => result switch
    {
        TryRegisterAccountCommand.Result.INCORRECT_MAIL_ADDRESS => "正しいメールアドレスを入力してください。",
        TryRegisterAccountCommand.Result.IS_ALREADY_REGISTERED => "登録済みです。",
        TryRegisterAccountCommand.Result.IS_ALREADY_USED_MAIL_ADDRESS => "既に登録されているメールアドレスです。",
        TryRegisterAccountCommand.Result.ALPHANUMERIC_ONLY => "パスワードには半角英数字のみ使用できます。",
        TryRegisterAccountCommand.Result.MAIL_ADDRESS_LENGTH_ERROR => "メールアドレスを入力してください。",
        TryRegisterAccountCommand.Result.PASSWORD_LENGTH_ERROR => PasswordTooShortMessage,
        _ => "",
    };
}
