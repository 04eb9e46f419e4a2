using Tovari.Engine;

namespace Tovari;

/// <summary>Registers this device for push notifications from the operator.</summary>
public static class RemoteNotificationUtilities
{
    private const string Topic = "all";

    /// <summary>Null on devices without push notifications, such as desktops.</summary>
    public static IPushDevice? Device
    {
        get => CurrentState.Device;
        set => CurrentState.Device = value;
    }

    private static State CurrentState => World.Current.State<State>();

    public static void StartPushMessaging()
    {
        if (CurrentState.IsStarted || Device is not { } device)
            return;
        CurrentState.IsStarted = true;
        device.TokenReceived += () =>
        {
            device.Register(
                static token => GameEnvironment.GetGameLogicComponent()?.OnRegisterDeviceToken(token),
                static error => GameEnvironment.GetGameLogicComponent()?.OnRegisterDeviceTokenFailed(error));
            ApplyTopicsState();
        };
    }

    /// <summary>Subscribes to the notifications for all players, or unsubscribes if the player has switched off notifications.</summary>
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
