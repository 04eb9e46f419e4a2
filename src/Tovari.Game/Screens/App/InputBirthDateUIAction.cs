namespace Tovari;

/// <summary>Asks in which month the player was born, once, before he can spend money.</summary>
public class InputBirthDateUIAction : GUISharedViewAction<GUISinglePopupView>
{
    /// <param name="callback">Goes on once the server knows the date.</param>
    public InputBirthDateUIAction(Action callback)
    {
        View.WindowTitle = "生年月入力";
        View.WindowType = GUIPopupView.PopupWindowType.Large;
        View.IsVisibleCloseButton = true;
        View.TemplatePathList.Add(GUITemplatePaths.INPUT_BIRTH_DATE);
        OnClick("OkButton", () =>
        {
            if (Tovari.Player.IsValidBirthDate(View.GetInputText("YearLabel"), View.GetInputText("MonthLabel"), out var year, out var month, out var reason))
                new InputBirthDateConrimUIAction(callback, year, month).Perform();
            else
                MessageBoxUIAction.CreatePopup("登録失敗", reason, () => new InputBirthDateUIAction(callback).Perform());
        });
    }
}

public class InputBirthDateConrimUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public InputBirthDateConrimUIAction(Action callback, int year, int month)
    {
        View.WindowTitle = "生年月入力";
        View.WindowType = GUIPopupView.PopupWindowType.Small;
        View.IsVisibleCloseButton = true;
        View.TemplatePathList.Add(GUITemplatePaths.INPUT_BIRTH_DATE_CONFIRM);
        Properties.Add(Text("BirthDateLabel", $"{year}年{month}月生まれで登録します。"));
        OnClick("OkButton", () => Send(callback, year, month));
        OnClick("CancelButton", () => new InputBirthDateUIAction(callback).Perform());
    }

    private void Send(Action callback, int year, int month)
        => GameLogicComponent.WhenAnswered(GameLogicComponent.ExecutePlayerService(new SetBirthDateCommand(year, month)), date =>
        {
            // Without a date the server has refused it, and the player is asked again.
            GameLogicComponent.BirthDate = date;
            callback();
        });
}
