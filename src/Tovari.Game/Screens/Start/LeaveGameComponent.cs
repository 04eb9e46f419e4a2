using Tovari.Engine;

namespace Tovari;

/// <summary>
/// What Escape means when no window, dialog or text field is open: it lets go of what is chosen in the town, and then it
/// offers to leave the game.
/// </summary>
public class LeaveGameComponent : Component, IBackHandler
{
    bool IBackHandler.OnBack()
    {
        // Battles and what comes with them have their own ways out.
        if (Loader.IsLoading || GameLogicComponent.Instance is { IsBuildMode: false })
            return false;
        if (GameEnvironment.GetFieldComponent() is { SelectedMapElements.Count: > 0 } field)
            field.Deselect();
        else
            new MessageBoxUIAction("ゲームの終了", "ゲームを終了しますか？", World.RequestQuit, null, MessageBoxType.YesNo).Perform();
        return true;
    }

    /// <summary>It comes before all windows, and so is asked last.</summary>
    protected override void OnStart() => World.Module<BackKey>().Add(this);

    protected override void OnDestroy() => World.Module<BackKey>().Remove(this);
}
