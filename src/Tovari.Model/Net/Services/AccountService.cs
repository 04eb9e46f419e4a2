namespace Tovari;

/// <summary>Manages the mail address and password with which a player can transfer his account to another machine.</summary>
public interface AccountService : Service
{
    TryRegisterAccountCommand.Result TryRegisterAccount(string mailAddress, string password);

    ChangeAccountPasswordCommand.Result ChangePassword(string password, string newPassword);

    GetAccountCommand.Result GetAccount();
}
