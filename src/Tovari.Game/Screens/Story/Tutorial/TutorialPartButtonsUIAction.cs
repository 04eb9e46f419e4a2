using Tovari.Engine;

namespace Tovari;

/// <summary>Shows buttons to skip an explanation and to restart it. Both ask for confirmation if they have a message for it.</summary>
public class TutorialPartButtonsUIAction : GUISharedViewAction<TutorialPartButtonsUIView>
{
    private readonly Action<bool>? visibleNaviAction;
    private Action? skipAction;
    private Action? backAction;
    private string skipPopupTitle = "";
    private string skipPopupMessage = "";
    private string backPopupTitle = "";
    private string backPopupMessage = "";

    /// <param name="visibleNaviAction">Called with false to hide the guide's sentence when a confirmation opens, and with true to show it again if
    /// the player cancels.</param>
    public TutorialPartButtonsUIAction(Action<bool>? visibleNaviAction)
    {
        this.visibleNaviAction = visibleNaviAction;
        OnClick("SkipButton", () => ConfirmAndExecute(skipPopupTitle, skipPopupMessage, skipAction));
        OnClick("BackButton", () => ConfirmAndExecute(backPopupTitle, backPopupMessage, backAction));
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
        // In front of the guide's sentence, which would otherwise receive taps on the buttons.
        GUIViewNGUI.SetDepth(View.RootObject, 2);
        View.SetSortingOrder(0);
    }

    /// <param name="message">Empty to execute the action without a confirmation.</param>
    private void ConfirmAndExecute(string title, string message, Action? action)
    {
        if (message.Length == 0)
        {
            action?.Invoke();
            return;
        }
        Hide();
        visibleNaviAction?.Invoke(false);
        new MessageBoxUIAction(title, message, () => action?.Invoke(), ShowAgain, MessageBoxType.YesNo).Perform();
    }

    private void ShowAgain()
    {
        Show();
        visibleNaviAction?.Invoke(true);
    }
}

public class TutorialPartButtonsUIView : GUISafeFixedView;
