using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Handles Escape if no other component does: clears the selection in the town or, if nothing is selected, asks whether to quit the game.
/// </summary>
public class LeaveGameComponent : Component, IBackHandler
{
    bool IBackHandler.OnBack()
    {
        // Battles, replays and visits have their own buttons for leaving.
        if (Loader.IsLoading || GameLogicComponent.Instance is { IsBuildMode: false })
            return false;
        if (GameEnvironment.GetFieldComponent() is { SelectedMapElements.Count: > 0 } field)
            field.Deselect();
        else
            new MessageBoxUIAction("ゲームの終了", "ゲームを終了しますか？", World.RequestQuit, null, MessageBoxType.YesNo).Perform();
        return true;
    }

    /// <summary>Registers the handler before those of all windows, so that it is called last.</summary>
    protected override void OnStart() => World.Module<BackKey>().Add(this);

    protected override void OnDestroy() => World.Module<BackKey>().Remove(this);
}
