using Tovari.Engine;

namespace Tovari;

/// <summary>Notices that the operator sends to all players at once.</summary>
public static class RemoteNotificationUtilities
{
    private const string Topic = "all";

    /// <summary>Null where none can come, as on a desktop.</summary>
    public static IPushDevice? Device
    {
        get => Own.Device;
        set => Own.Device = value;
    }

    private static State Own => World.Current.State<State>();

    public static void StartPushMessaging()
    {
        if (Own.IsStarted || Device is not { } device)
            return;
        Own.IsStarted = true;
        device.TokenReceived += () =>
        {
            device.Register(
                static token => GameEnvironment.GetGameLogicComponent()?.OnRegisterDeviceToken(token),
                static error => GameEnvironment.GetGameLogicComponent()?.OnRegisterDeviceTokenFailed(error));
            ApplyTopicsState();
        };
    }

    /// <summary>Follows the player's switch for notices.</summary>
    public static void ApplyTopicsState()
    {
        if (GameEnvironment.GetGameLogicComponent() is not { } session)
            return;
        if (session.IsIgnoreUserPushNotification)
            Device?.Unsubscribe(Topic);
        else
            Device?.Subscribe(Topic);
    }

    private class State
    {
        public IPushDevice? Device { get; set; }

        public bool IsStarted { get; set; }
    }
}
