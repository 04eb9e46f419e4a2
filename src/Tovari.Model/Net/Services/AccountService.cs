namespace Tovari;

/// <summary>Mail address and password, with which a player finds his account again.</summary>
public interface AccountService : Service
{
    TryRegisterAccountCommand.Result TryRegisterAccount(string mailAddress, string password);

    ChangeAccountPasswordCommand.Result ChangePassword(string password, string newPassword);

    GetAccountCommand.Result GetAccount();
}
