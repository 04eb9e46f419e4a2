/*
 * Lets the player change two tournament settings, both kept in the TournamentCurrentData given by
 * the caller. Each change goes to the server first; the answer updates that object, and ShowState
 * redraws the buttons from it. Because the object is shared, its other users see the new values as
 * well.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The settings of the tournament: whether the home screen shows its news, and whether the player registers for the next one automatically.
/// </summary>
public class TournamentSettingUIAction(TournamentCurrentData currentData) : GUISharedViewAction<TournamentSettingUIView>
{
    /// <summary>
    /// Sends the opposite of the present value, but leaves the local value alone until the answer
    /// arrives, so the buttons keep showing the old state meanwhile.
    /// </summary>
    public void ToggleNotifyTown() => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new SetTournamentNotifyTownCommand(!currentData.IsNotifyTown)), _ =>
        {
            currentData.IsNotifyTown = !currentData.IsNotifyTown;
            ShowState();
        });

    /// <summary>
    /// Only asks; CancelAutoEntry sends the command if the player confirms. The message points out
    /// that the running tournament is not abandoned.
    /// </summary>
    public void ConfirmCancelAutoEntry() => MessageBoxUIAction.CreatePopup(
        "自動参戦を取り消す", "次回階級戦への自動参戦を取り消します。\n※現在参戦している階級戦のリタイアではありません。", CancelAutoEntry, MessageBoxType.CancelConfirm);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        ShowState();
        UpdateProperties([Button("OkButton", () => View.Close())]);
    }

    private void CancelAutoEntry() => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new CancelAutoEntryTournamentCommand()), _ =>
        {
            // Must change before ShowState, which then disables the cancel button and swaps the
            // two sprites.
            currentData.IsAutoEntry = false;
            ShowState();
            MessageBoxUIAction.CreatePopup("自動参戦を取り消す", "次回階級戦への自動参戦を取り消しました。");
        });

    /// <summary>Updates the buttons. Automatic registration can only be cancelled while the player takes part in a tournament.</summary>
    private void ShowState() => UpdateProperties([
        new GUIControllerInfo { Name = "NotifyOnButton", Visible = currentData.IsNotifyTown, ClickEvent = _ => ToggleNotifyTown() },
        new GUIControllerInfo { Name = "NotifyOffButton", Visible = !currentData.IsNotifyTown, ClickEvent = _ => ToggleNotifyTown() },
        new GUIControllerInfo
        {
            Name = "CancelAutoEntryButton", Visible = currentData.HasRound, Enabled = currentData.IsAutoEntry, ClickEvent = _ => ConfirmCancelAutoEntry(),
        },
        Visible("CancelAutoEntrySprite", currentData.IsAutoEntry),
        Visible("CanceledAutoEntrySprite", !currentData.IsAutoEntry),
        Visible("LimitedCancelAutoEntry", !currentData.HasRound),
    ]);
}

public class TournamentSettingUIView : GUIPopupView
{
    public TournamentSettingUIView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "階級戦設定");
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_SETTING);
    }
}
