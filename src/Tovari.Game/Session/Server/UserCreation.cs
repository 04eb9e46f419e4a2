/*
 * Loops between the name prompt and a popup with the reason until a name passes the local check
 * and the server accepts it, then stores the certification and restarts the network.
 */
namespace Tovari;

/// <summary>Creates a new user on the server. The session then connects again with his credentials.</summary>
internal sealed class UserCreation(GameLogicComponent session)
{
    public void AskForName() => GameLogicComponent.Screens.AskForName(TryCreate);

    private void TryCreate(string name)
    {
        // A name that fails here costs no request to the server.
        if (!Player.IsValidUserName(name, out var reason))
        {
            AskAgain(reason);
            return;
        }
        var answer = new RefusableFuture<UserCertification>(session.ExecuteServerService(new CreateUserCommand(name))!);
        session.AddFutureBlockingObservers(answer, () =>
        {
            // Result is read only when there is neither a refusal nor an exception.
            if (answer.Refusal is { } refusal)
            {
                AskAgain(refusal.Message);
            }
            else if (answer.Exception == null)
            {
                // Must be saved before the restart, which connects with these credentials.
                GameLogicComponent.SaveUserCertificationFile(answer.Result);
                session.StartNetwork();
            }
        });
    }

    /// <summary>
    /// Closing the popup calls AskForName, which begins the next attempt.
    /// </summary>
    private void AskAgain(string reason) => MessageBoxUIAction.CreatePopup("登録できませんでした", reason, AskForName, visibleCloseButton: false);
}
