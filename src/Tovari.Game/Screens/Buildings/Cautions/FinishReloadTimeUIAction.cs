namespace Tovari;

/// <summary>Ends a waiting time for gems.</summary>
public class FinishReloadTimeUIAction : GUISharedViewAction<GUISinglePopupView>
{
    /// <param name="successCallback">What the player waited for.</param>
    /// <param name="isRefused">Asked before the gems go, and tells why: others may have made it impossible meanwhile.</param>
    public FinishReloadTimeUIAction(ReloadTimeType type, TimeSpan reloadTimeSpan, Action successCallback, Func<bool>? isRefused = null)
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
                if (isRefused?.Invoke() == true)
                    return;
                var command = new FinishReloadTimeCommand { ReloadType = type };
                GameLogicComponent.ExecutePlayerCommand(command, false);
                if (command.Result)
                    successCallback();
                else
                    new NotEnoughGemsUIAction(price - Player.Resources.Gems!.Amount, null).Perform(button.SceneObject);
            },
        });
    }
}
