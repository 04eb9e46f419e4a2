namespace Tovari;

/// <summary>Other players are only on a server. Whoever looks for them without one is told so.</summary>
public static class OnlineOnly
{
    public const string Reason = "ネットワークモードのみ有効";

    /// <summary>True without a server, and then the player has been told.</summary>
    public static bool Refuses()
    {
        if (GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true)
            return false;
        new NotificationLabelUIAction(Reason, UIUtils.WARNING_COLOR).Perform();
        return true;
    }

    /// <summary>What an empty list says.</summary>
    public static string GetEmptyText(string emptyText) => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true ? emptyText : Reason;
}
