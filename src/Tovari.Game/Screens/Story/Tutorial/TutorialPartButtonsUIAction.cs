using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Lets the player skip what somebody explains, or hear it again from the start. Both are asked for once more, unless there is
/// no message to ask with.
/// </summary>
public class TutorialPartButtonsUIAction : GUISharedViewAction<TutorialPartButtonsUIView>
{
    private readonly Action<bool>? visibleNaviAction;
    private Action? skipAction;
    private Action? backAction;
    private string skipPopupTitle = "";
    private string skipPopupMessage = "";
    private string backPopupTitle = "";
    private string backPopupMessage = "";

    /// <param name="visibleNaviAction">Takes the navigator away while the player is asked, and brings it back.</param>
    public TutorialPartButtonsUIAction(Action<bool>? visibleNaviAction)
    {
        this.visibleNaviAction = visibleNaviAction;
        OnClick("SkipButton", () => Ask(skipPopupTitle, skipPopupMessage, skipAction));
        OnClick("BackButton", () => Ask(backPopupTitle, backPopupMessage, backAction));
    }

    public void SetSkipButtonVisibility(bool isVisible) => Properties.Add(Visible("SkipButton", isVisible));

    public void SetBackButtonVisibility(bool isVisible) => Properties.Add(Visible("BackButton", isVisible));

    public void SetSkipButtonAction(Action action, string title, string message)
        => (skipAction, skipPopupTitle, skipPopupMessage) = (action, title, message);

    public void SetBackButtonAction(Action action, string title, string message)
        => (backAction, backPopupTitle, backPopupMessage) = (action, title, message);

    protected override void OnPerform(SceneObject? sender)
    {
        View.TemplatePathList.Add(GUITemplatePaths.TUTORIAL_PART_BUTTONS);
        View.Create();
        // Before the navigator, which takes every other tap on the screen.
        GUIViewNGUI.SetDepth(View.RootObject, 2);
        View.SetSortingOrder(0);
    }

    private void Ask(string title, string message, Action? action)
    {
        if (message.Length == 0)
        {
            action?.Invoke();
            return;
        }
        Hide();
        visibleNaviAction?.Invoke(false);
        new MessageBoxUIAction(title, message, () => action?.Invoke(), GoOn, MessageBoxType.YesNo).Perform();
    }

    private void GoOn()
    {
        Show();
        visibleNaviAction?.Invoke(true);
    }
}

public class TutorialPartButtonsUIView : GUISafeFixedView;
