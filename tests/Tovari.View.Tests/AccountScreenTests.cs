namespace Tovari;

[Collection("Clock")]
public sealed class AccountScreenTests : OnlineStage
{
    [Fact]
    public void An_account_is_registered_when_both_passwords_are_the_same()
    {
        AccountUIAction.Create(session.SceneObject);
        Answer<GetAccountCommand>(new GetAccountCommand.Result());
        Click<AccountUIView>("RegisterButton");
        Step(0.5f);
        var form = GUIView.CreatedViews.OfType<GUISinglePopupView>().Last();
        Write("MailAddressInputLabel", "mio@example.jp");
        Write("PasswordInputLabel", "himitsu1");
        Write("PasswordConfirmInputLabel", "Himitsu1");
        Submit();
        Write("PasswordConfirmInputLabel", "himitsu1");
        Submit(isLast: true);
        Answer<TryRegisterAccountCommand>(TryRegisterAccountCommand.Result.SUCCESS);
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        Assert.Null(GUIViewNGUI.GetFirstView<AccountUIView>());

        void Submit(bool isLast = false)
        {
            Click<GUISinglePopupView>("RegisterAccountButton");
            Step(0.5f);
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
}
