using Tovari.Engine;

namespace Tovari;

/// <summary>The login bonuses that the server has given and the player hasn't seen yet.</summary>
public class LoginBonusCache
{
    public static LoginBonusCache Instance => World.Current.State<LoginBonusCache>();

    public void EnqueueNotify(LoginBonusNotify notify) => throw new NotImplementedException();

    public void TryPerformLoginBonusResultView()
    {
        // No notice is taken in yet, so none can wait to be shown.
    }
}
