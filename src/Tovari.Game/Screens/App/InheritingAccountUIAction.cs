/*
 * Logs in to an existing account with mail address and password and stores its certification on
 * this device. Submit checks for empty fields, asks the server and, on success, saves the result
 * before it shows a message whose OK button closes the form. The closing then triggers the
 * callback given to the constructor.
 */
namespace Tovari;

/// <summary>A form for transferring a registered account to this device.</summary>
public class InheritingAccountUIAction : AccountFormUIAction
{
    /// <param name="closeCallback">Called when the popup closes, whether the login succeeded or not.</param>
    public InheritingAccountUIAction(Action closeCallback) : base(
        "データ引継ぎ", GUITemplatePaths.INHERTING_ACCOUNT_MENU, "InhertingAccountButton",
        ("MailAddressHelpLabel", "登録したメールアドレスを入力してください"),
        ("PasswordHelpLabel", "パスワードを入力してください"))
        => View.CloseObservers += closeCallback;

    protected override void Submit()
    {
        var (mailAddress, password) = (View.GetInputText("MailAddressInputLabel"), View.GetInputText("PasswordInputLabel"));
        // Empty fields are reported one at a time, without a request, and the form stays open.
        if (mailAddress.Length == 0)
        {
            ShowMessage("メールアドレスを入力してください");
            return;
        }
        if (password.Length == 0)
        {
            ShowMessage("パスワードを入力してください");
            return;
        }
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteServerService(new TryInheritingAccountCommand(mailAddress, password)), result =>
        {
            // One message covers both a wrong address and a wrong password. Returning here leaves
            // the stored certification untouched.
            if (!result.IsSuccess)
            {
                ShowMessage("メールアドレスまたはパスワードが違います");
                return;
            }
            Tovari.GameLogicComponent.AgreeTermsOfService();
            // Has to come before the message: its OK closes the popup and runs the close callback,
            // which can then rely on the saved certification. It is only present on success, hence
            // the check above.
            Tovari.GameLogicComponent.SaveUserCertificationFile(result.UserCertification!);
            ShowMessage("ログインに成功しました", Close);
        });
    }
}
