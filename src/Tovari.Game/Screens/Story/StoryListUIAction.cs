using Tovari.Engine;

namespace Tovari;

/// <summary>Lists story scenes that the player can read. After a scene, he returns to this list.</summary>
public class StoryListUIAction : GUISharedViewAction<StoryListUIView>
{
    private readonly Action recreateAction;

    /// <param name="recreateAction">Reopens the list and the windows below it, because a scene closes all windows.</param>
    public StoryListUIAction(string title, List<StoryListUIView.StoryInfo> storyInfos, Action recreateAction)
    {
        this.recreateAction = recreateAction;
        View.WindowTitle = title;
        Initialize(storyInfos);
    }

    public void Initialize(List<StoryListUIView.StoryInfo> storyInfos) => View.StoryInfos = storyInfos;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([new GUIControllerInfo { Name = SelectAreaUIView.AREA_ELEMENT_NAME, ClickEvent = OnClickedStory }]);
    }

    private void OnClickedStory(VKUIElementComponent element)
        => StoryManager.TryPerformStoryUtageUIAction(View.StoryInfos[element.Index].Settings, _ => GameLogicComponent.ReturnToBuildMode(false, recreateAction));
}

public class StoryListUIView : GUIStackableView
{
    public StoryListUIView() => TemplatePathList.Add(GUITemplatePaths.MAIN_STORY_INDEX_MENU);

    public record StoryInfo(string Title, IUtageSettings Settings)
    {
        public const string EPILOGUE_NAME = "エピローグ";
    }

    public List<StoryInfo> StoryInfos { get; set; } = [];

    public BasicSelectorSubview? Subview { get; private set; }

    internal static GUIViewInfo GetEmptyLabelViewInfo(int count) => Text("EmptyLabel", "現在見ることが出来るストーリーがありません。", count == 0);

    internal static void FillElement(VKUIDragPanelContentComponent element, string title, bool isUnread)
    {
        element.labels[0].Text = title;
        element.sprite!.SceneObject.SetActive(isUnread);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperty(GetEmptyLabelViewInfo(StoryInfos.Count));
        var stories = GameLogicComponent.StoryDatabase;
        Subview = new BasicSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, StoryInfos,
            (element, i) => FillElement(element, StoryInfos[i].Title, !StoryUIUtils.IsRead(stories, StoryInfos[i].Settings)), GUITemplatePaths.STORY_SCROLL_ITEM);
        Subview.Create();
    }
}
