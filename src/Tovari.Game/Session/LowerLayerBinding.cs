using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Connects the layers below the session with functions of the session, which they can't reference.</summary>
internal static class LowerLayerBinding
{
    [ModuleInitializer]
    internal static void Bind()
    {
        DLCComponent.OpenSounds = SoundManager.OpenTables;
        DLCComponent.LoadBegun += Loader.FixActive;
        DLCComponent.Failed += static message => GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("情報", message, native: true, isMaint: false);
        GameEnvironment.ServerMissing += static () => GameEnvironment.GetGameLogicComponent()?.ShowRestartDialog("エラー", "通信エラーが発生しました。", native: false, isMaint: false);
        VKUIHoverButtonComponent.Dragged += static pixels => GameEnvironment.GetCameraSwipe()?.Pull(pixels);
        MoveSceneKPIManager.Sending += MoveSceneKPIManager.Send;
        MoveSceneKPIManager.Waiting += static routine => GameEnvironment.GetGameLogicComponent()?.StartCoroutine(routine);
        LocalNotificationUtilities.IsWanted = static () => GameEnvironment.GetGameLogicComponent() is { IsIgnoreUserPushNotification: false };
        LocalNotificationUtilities.NumberTaken += static () => GameEnvironment.GetGameLogicComponent()?.ExecutePlayerCommand(new IncrementAlertSequenceCommand(), localOnly: false);
    }
}
