namespace Tovari;

/// <summary>Asks whether to end a waiting time by paying gems.</summary>
public class FinishReloadTimeUIAction : GUISharedViewAction<GUISinglePopupView>
{
    /// <param name="successCallback">Called after the payment, to start the action for which the player was waiting.</param>
    /// <param name="isImpossible">
    /// Called before the payment. Returns true, and informs the player, if the action has become impossible in the meantime.
    /// </param>
    public FinishReloadTimeUIAction(ReloadTimeType type, TimeSpan reloadTimeSpan, Action successCallback, Func<bool>? isImpossible = null)
    {
        var price = ConversionUtils.TimeToGems((int)reloadTimeSpan.TotalSeconds);
        View.WindowTitle = "今すぐ終える";
        View.TemplatePathList.Add(GUITemplatePaths.USE_GEMS_DIALOG);
        Properties.Add(Text("MainLabel", type == ReloadTimeType.RequestReinforcement
            ? UIStrings.Get(
                "REINFORCEMENT_REQUEST_RELOAD_CONFIRM",
                UIUtils.SimpleElapsedTime(ReinforcementCastle.REQUEST_SPAN),
                UIUtils.GetDisplayResourceType(ResourceType.Gems) + price)
            : ""));
        Properties.Add(new GUIControllerInfo
        {
            Name = "OkButton",
            Text = UIUtils.ResourceTypeToFontType(ResourceType.Gems) + price,
            ClickEvent = button =>
            {
                if (isImpossible?.Invoke() == true)
                    return;
                var command = new FinishReloadTimeCommand { ReloadType = type };
                GameLogicComponent.ExecutePlayerCommand(command);
                if (command.Result)
                    successCallback();
                else
                    new NotEnoughGemsUIAction(price - Player.Resources.Gems!.Amount, null).Perform(button.SceneObject);
            },
        });
    }
}
