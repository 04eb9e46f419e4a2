using Tovari.Engine;

namespace Tovari;

/// <summary>Asks for a player name, which the caller must validate.</summary>
[UIAction(UIActionType.InputUserNameUIAction)]
public class InputUserNameUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public InputUserNameUIAction() : this(null)
    {
    }

    /// <summary>Creates the dialog for new players, without a close button, because they need a name.</summary>
    public InputUserNameUIAction(Action<string>? callback)
        : this(callback, "ユーザー名を入力", "ユーザー名を入力してください（全角10文字まで）", "", isVisibleCloseButton: false)
    {
    }

    public InputUserNameUIAction(Action<string>? callback, string title, string label, string caution, bool isVisibleCloseButton)
    {
        View.WindowTitle = title;
        View.WindowType = GUIPopupView.PopupWindowType.Small;
        View.IsVisibleCloseButton = isVisibleCloseButton;
        View.TemplatePathList.Add(GUITemplatePaths.LOCAL_INPUT_USER_NAME);
        Properties.Add(Text("UnlockLabel", label));
        Properties.Add(Text("CautionLabel", caution));
        OnClick("OkButton", () => callback?.Invoke(View.GetInputText("UserNameLabel").Trim()));
    }

    /// <summary>Focuses the input field, so that the player can type immediately and confirm with Enter.</summary>
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.FirstordefaultComponent<TextInput>()?.Focus();
    }
}
