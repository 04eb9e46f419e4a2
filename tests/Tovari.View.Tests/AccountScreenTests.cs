/*
 * Tests the forms for registering an account, transferring it and changing its password, with a
 * simulated server. Each test opens a form, writes into its text fields, clicks its button and
 * checks the message that appears. Respond supplies the server's answer, so it has to follow the
 * click that sends the command. Step lets the game run between these actions, so that views can
 * open and close. Where the form itself must refuse the input, no answer is given.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class AccountScreenTests : OnlineTest
{
    [Fact]
    public void An_account_is_registered_when_both_passwords_are_the_same()
    {
        AccountUIAction.Create(session.SceneObject);
        Respond<GetAccountCommand>(new GetAccountCommand.Result());
        Click<AccountUIView>("RegisterButton");
        Step(0.5f);
        // The registration form is the popup created last. Its fields are searched below its own
        // root object, because other forms use the same field names.
        var form = GUIView.CreatedViews.OfType<GUISinglePopupView>().Last();
        Write("MailAddressInputLabel", "mio@example.jp");
        Write("PasswordInputLabel", "himitsu1");
        // Differs from the password only in the case of its first letter, so the comparison must
        // be case-sensitive. The first Submit then closes the error message, and the form can be
        // corrected.
        Write("PasswordConfirmInputLabel", "Himitsu1");
        Submit();
        Write("PasswordConfirmInputLabel", "himitsu1");
        Submit(isLast: true);
        Respond<TryRegisterAccountCommand>(TryRegisterAccountCommand.Result.SUCCESS);
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        Assert.Null(GUIViewNGUI.GetFirstView<AccountUIView>());

        void Submit(bool isLast = false)
        {
            Click<GUISinglePopupView>("RegisterAccountButton");
            Step(0.5f);
            // After the accepted input there is no error message to close. The request is waiting
            // for its answer instead.
            if (isLast)
                return;
            Click<MessageBoxUIView>("OkButton");
            Step(0.5f);
        }

        void Write(string name, string text)
        {
            var field = form.RootObject!.FindInChildren(name)!.GetComponent<TextInput>()!;
            (field.ClearsOnFocus, field.Text) = (false, text);
        }
    }

    [Theory]
    [InlineData("", "himitsu1", "メールアドレスを入力してください")]
    [InlineData("mio@example.jp", "", "パスワードを入力してください")]
    [InlineData("mio@example.jp", "himitsu1", "メールアドレスまたはパスワードが違います")]
    public void Account_transfer_is_refused_without_the_correct_address_and_password(string mailAddress, string password, string message)
    {
        // The device already has an account. A refused transfer must not overwrite its file, which
        // the last assertion checks.
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7, Hash = "own" });
        var (form, closed) = (new InheritingAccountUIAction(static () => { }), false);
        form.View.CloseObservers += () => closed = true;
        form.Perform();
        Step(0.5f);
        foreach (var (name, text) in new[] { ("MailAddressInputLabel", mailAddress), ("PasswordInputLabel", password) })
        {
            var field = form.View.RootObject!.FindInChildren(name)!.GetComponent<TextInput>()!;
            (field.ClearsOnFocus, field.Text) = (false, text);
        }
        Click<GUISinglePopupView>("InhertingAccountButton");
        Step(0.5f);
        // With an empty address or password, the form must refuse without asking the server. Only
        // the third case sends the command, and its empty result means a refusal.
        var isSent = mailAddress.Length > 0 && password.Length > 0;
        Assert.Equal(isSent, Server.ReceivedCommands.Exists(static command => command is TryInheritingAccountCommand));
        if (isSent)
            Respond<TryInheritingAccountCommand>(new TryInheritingAccountCommand.Result());
        Assert.Equal(message, Message);
        Assert.Equal((false, "own"), (closed, GameLogicComponent.LoadUserCertification()!.Hash));
    }

    [Theory]
    [InlineData("himitsu1", "atarashii2", "atarashii3", null, "確認用パスワードが異なります。", true)]
    [InlineData("himitsu1", "mijikai", "mijikai", null, "パスワードは8文字以上指定してください。", true)]
    [InlineData("himitsu1", "atarashii2", "atarashii2", ChangeAccountPasswordCommand.Result.FAILED_PASSWORD, "設定されているパスワードと入力されているパスワードが異なります。", true)]
    [InlineData("himitsu1", "atarashii2", "atarashii2", ChangeAccountPasswordCommand.Result.SUCCESS, "パスワードを変更しました。\nパスワードを紛失しないよう\nお気をつけください。", false)]
    public void Password_change_requires_the_old_password_and_a_valid_new_one(
        string oldPassword, string newPassword, string confirmation, ChangeAccountPasswordCommand.Result? answer, string message, bool staysOpen)
    {
        var form = new ChangeAccountPasswordUIAction();
        form.Perform();
        Step(0.5f);
        foreach (var (name, text) in new[] { ("CurrentPasswordInputLabel", oldPassword), ("PasswordInputLabel", newPassword), ("PasswordConfirmInputLabel", confirmation) })
        {
            var field = form.View.RootObject!.FindInChildren(name)!.GetComponent<TextInput>()!;
            (field.ClearsOnFocus, field.Text) = (false, text);
        }
        Click<GUISinglePopupView>("ChangePasswordButton");
        // Null stands for input that the form refuses itself: a different confirmation, or a new
        // password of seven characters where eight are required.
        if (answer != null)
            Respond<ChangeAccountPasswordCommand>(answer);
        Step(0.5f);
        Assert.Equal(message, Message);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        // After an error the player can try again in the same form. Only success closes it.
        Assert.Equal(staysOpen, form.View.RootObject.Exists());
    }
}
