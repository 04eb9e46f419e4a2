/*
 * Wires the OK and cancel buttons of a confirmation dialog, whose texts the view chooses in its
 * constructor by whether a replay is running. OK leaves a replay for build mode at once, whereas
 * in a battle it goes through the battle status, with the stop button as the cause. Cancel only
 * closes the dialog.
 */
namespace Tovari;

/// <summary>Asks for confirmation before the player gives up a battle or leaves a replay.</summary>
public class StopBattleButtonUIAction : GUISharedViewAction<StopBattleButtonUIView>
{
    public StopBattleButtonUIAction(GUISafeFixedView parent)
    {
        View.ParentView = parent;
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = OnClickedOkButton });
        Properties.Add(new GUIControllerInfo { Name = "CancelButton", ClickEvent = OnClickedCancelButton });
    }

    private void OnClickedOkButton(VKUIElementComponent element)
    {
        if (GameLogicComponent.IsReplayMode)
        {
            GameLogicComponent.ReturnToBuildMode(false, null);
            return;
        }
        // Without a field, player or status there is no battle to end, so the result window is
        // opened directly.
        if (GameLogicComponent.Field?.BattlePlayer?.BattleStatus is not { } status)
        {
            LogService.LogWarning("gameLogic.BattleStatus is Null !");
            new BattleResultUIAction().Perform(element.SceneObject);
            return;
        }
        // A battle that has not started has nothing to end, so the status stays untouched.
        if (status.IsStartedBattle)
            status.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
    }

    private void OnClickedCancelButton(VKUIElementComponent element) => View.Close();
}

public class StopBattleButtonUIView : GUISinglePopupView
{
    public StopBattleButtonUIView()
    {
        // The pattern also gives false when there is no game logic component, which selects the
        // battle wording.
        var isReplay = GameLogicComponent is { IsReplayMode: true };
        TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
        IsVisibleCloseButton = false;
        // The cancel button doesn't have its usual caption, which the player could understand as cancelling the battle.
        SetOKCancelButton(cancelSpriteName: "league_button_cancel2");
        if (isReplay)
            WindowTitle = "終了確認";
        Properties.Add(Text("MessageDialogLabel", isReplay ? "リプレイの再生を終了しますか？" : "終了してもよろしいですか？"));
    }

    public GUISafeFixedView? ParentView { get; set; }
}
