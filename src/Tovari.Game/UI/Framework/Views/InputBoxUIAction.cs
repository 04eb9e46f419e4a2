using Tovari.Engine;

namespace Tovari;

/// <summary>Asks the player for a text.</summary>
public class InputBoxUIAction : GUISharedViewAction<InputBoxUIView>
{
    public InputBoxUIAction(string title, Action<string> okAction)
    {
        View.WindowTitle = title;
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => okAction(View.InputText) });
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class InputBoxUIView : GUISinglePopupView
{
    public InputBoxUIView() => TemplatePathList.Add(GUITemplatePaths.INPUT_BOX);

    /// <summary>What stands in the field before the player has touched it is a hint, not an answer.</summary>
    public string InputText
        => FastFindInChildrenCache("InputLabel")?.GetComponent<TextInput>() is { ClearsOnFocus: false } input ? input.Text ?? "" : "";
}
