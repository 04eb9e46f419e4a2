/*
 * Asks for a text in a popup. The OK button's handler reads InputText when clicked, so the
 * callback receives the text as it is then.
 */
namespace Tovari;

public class InputBoxUIAction : GUISharedViewAction<InputBoxUIView>
{
    public InputBoxUIAction(string title, Action<string> okAction)
    {
        View.WindowTitle = title;
        OnClick("OkButton", () => okAction(View.InputText));
    }
}

public class InputBoxUIView : GUISinglePopupView
{
    public InputBoxUIView() => TemplatePathList.Add(GUITemplatePaths.INPUT_BOX);

    public string InputText => GetInputText("InputLabel");
}
