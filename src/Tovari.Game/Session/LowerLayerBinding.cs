/*
 * Lower layers call static delegates and events, which are connected here to sounds, loader,
 * session and camera. Handlers that need the session or camera look it up at each call and do
 * nothing without it.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Connects lower layers with functions of higher ones, which they can't reference.</summary>
internal static class LowerLayerBinding
{
    /// <summary>
    /// The runtime runs this once, before any other code of the module, so no session can be
    /// captured here.
    /// </summary>
    [ModuleInitializer]
    internal static void Bind()
    {
        DLCComponent.OpenSounds = SoundManager.OpenTables;
        DLCComponent.LoadingStarted += Loader.FixActive;
        DLCComponent.Failed += static message => GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("情報", message, native: true, isMaint: false);
        GameEnvironment.ServerMissing += static () => GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("エラー", "通信エラーが発生しました。", native: false, isMaint: false);
        VKUIHoverButtonComponent.Dragged += static pixels => GameEnvironment.GetCameraSwipe()?.MoveByPixels(pixels);
        MoveSceneKPIManager.SendRequested += MoveSceneKPIManager.Send;
        MoveSceneKPIManager.CoroutineRequested += static routine => GameEnvironment.GetGameLogicComponent()?.StartCoroutine(routine);
        // Without a session the pattern doesn't match, so notifications count as disabled.
        LocalNotificationUtilities.AreNotificationsEnabled = static () => GameEnvironment.GetGameLogicComponent() is { IsIgnoreUserPushNotification: false };
        LocalNotificationUtilities.NextIdUsed += static () => GameEnvironment.GetGameLogicComponent()?.ExecutePlayerCommand(new IncrementAlertSequenceCommand());
    }
}
