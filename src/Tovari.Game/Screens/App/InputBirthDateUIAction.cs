namespace Tovari;

/// <summary>Asks for the year and month of the player's birth, which he has to enter once before he can open the gem shop.</summary>
public class InputBirthDateUIAction : GUISharedViewAction<GUISinglePopupView>
{
    /// <param name="callback">Called when the server has responded without an error, even if it hasn't stored the date.</param>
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
            // Null if the server didn't accept the date. The callback then opens the input form again.
            GameLogicComponent.BirthDate = date;
            callback();
        });
}
