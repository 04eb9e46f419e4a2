using Tovari.Engine;

namespace Tovari;

/// <summary>Asks for a player's name. Whoever gets it judges it.</summary>
[UIAction(UIActionType.InputUserNameUIAction)]
public class InputUserNameUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public InputUserNameUIAction() : this(null, "ユーザー名を入力", "ユーザー名を入力してください（全角10文字まで）", "", isVisibleCloseButton: false)
    {
    }

    public InputUserNameUIAction(Action<string>? callback, string title, string label, string caution, bool isVisibleCloseButton)
    {
        View.WindowTitle = title;
        View.WindowType = GUIPopupView.PopupWindowType.Small;
        View.IsVisibleCloseButton = isVisibleCloseButton;
        View.TemplatePathList.Add(GUITemplatePaths.LOCAL_INPUT_USER_NAME);
        Properties.Add(new GUIViewInfo { Name = "UnlockLabel", Text = label });
        Properties.Add(new GUIViewInfo { Name = "CautionLabel", Text = caution });
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => callback?.Invoke(View.GetInputText("UserNameLabel").Trim()) });
    }
}
