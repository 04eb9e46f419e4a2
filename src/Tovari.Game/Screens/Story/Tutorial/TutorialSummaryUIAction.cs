/*
 * Shows tutorial advice in a popup as pages that two arrow buttons turn. The action registers the
 * buttons and the close callback in its constructor, while the view builds the paged list in
 * OnCreated and destroys it in OnDestroyed.
 */
namespace Tovari;

/// <summary>Shows advice for new players in a few pages.</summary>
public class TutorialSummaryUIAction : GUISharedViewAction<TutorialSummaryUIView>
{
    /// <param name="callback">Called when the window has closed.</param>
    public TutorialSummaryUIAction(Action callback)
    {
        View.CloseObservers += callback;
        ScrollOnClick("LeftArrowButton", -1);
        ScrollOnClick("RightArrowButton", 1);
    }

    /// <summary>
    /// Reads Subview at the click, not at registration, because it is null until OnCreated has run.
    /// With LastUpdatedIndex at 2, the right arrow asks for page index 3.
    /// </summary>
    private void ScrollOnClick(string name, int pageOffset) => OnClick(name, () => View.Subview!.UpdateScrollPage(View.Subview.LastUpdatedIndex + pageOffset));
}

public class TutorialSummaryUIView : GUISinglePopupView
{
    private const string TextsPath = "UI/Texts/tutorial_summary_texts.csv";

    public TutorialSummaryUIView()
    {
        (WindowTitle, WindowType, CancelAutoClose) = ("立派な領主になるために", PopupWindowType.Large, true);
        TemplatePathList.Add(GUITemplatePaths.TUTORIAL_SUMMARY_MENU);
    }

    public InfoImageListSubview? Subview { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = new InfoImageListSubview(
            this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, TextsPath, FirstordefaultComponent<BubbleScrollBarComponent>(),
            GUITemplatePaths.TUTORIAL_INFO_IMAGE_SCROLL_ITEM);
        Subview.Create();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Subview is still null if OnCreated never ran.
        Subview?.Destroy();
    }
}
