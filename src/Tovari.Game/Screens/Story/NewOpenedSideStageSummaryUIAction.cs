using Tovari.Engine;

namespace Tovari;

/// <summary>Explains side stories in a few pictures, and leads to them.</summary>
public class NewOpenedSideStageSummaryUIAction : GUISharedViewAction<NewOpenedSideStageSummaryUIView>
{
    public NewOpenedSideStageSummaryUIAction()
    {
        Add("RightArrowButton", () => View.Subview!.OnPressedArrow(1));
        Add("LeftArrowButton", () => View.Subview!.OnPressedArrow(-1));
        Add("OkButton", () =>
        {
            NewOpenedStageNewsUIAction.CloseForStage(View);
            var load = Loader.StartLoad();
            GameLogicComponent!.GuaranteeCampaignDataAndExecute(() =>
            {
                using (load)
                    SelectSideStoryAreaUIAction.Open();
            });
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }

    private void Add(string name, Action click) => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = _ => click() });
}

public class NewOpenedSideStageSummaryUIView : GUIPopupView
{
    private BubbleScrollBarComponent? bubbleScrollBar;

    public NewOpenedSideStageSummaryUIView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = "外伝を進めよう";
        TemplatePathList.Add(GUITemplatePaths.SUB_TUTORIAL_SUMMARY);
        Properties.Add(new GUIViewInfo { Name = "Caption", Text = "将兵が加わるか、鍛錬を終えると、その人の外伝が開きます。" });
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Text = "外伝へ" });
    }

    public NewOpenedSideStageSummarySubview? Subview { get; private set; }

    public void Initialize()
    {
        bubbleScrollBar = FirstordefaultComponent<BubbleScrollBarComponent>();
        Subview = new NewOpenedSideStageSummarySubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject);
        Subview.ViewUpdateEvent += _ => UpdateView();
        Subview.Create();
        UpdateView();
    }

    public void UpdateView() => Subview!.ShowPlace(bubbleScrollBar);
}

public class NewOpenedSideStageSummarySubview(GUIViewNGUI view, SceneObject? contentObject) : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => "UI/UIResource/UIImages/";

    protected override string SETTING_CSV => "newOpenedSideStage_summary_images.csv";
}
