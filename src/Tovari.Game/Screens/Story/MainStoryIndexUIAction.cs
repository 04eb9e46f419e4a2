using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the chapters of the main story with scenes that the player can read.</summary>
public class MainStoryIndexUIAction : GUISharedViewAction<MainStoryIndexUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([new GUIControllerInfo
        {
            Name = SelectAreaUIView.AREA_ELEMENT_NAME, ClickEvent = static element => OpenStoryList(SinglePlayerData.Instance.GetAreaById(element.Index)),
        }]);
    }

    private static void OpenStoryList(CampaignData.Area area) => new StoryListUIAction(
        $"{StoryIndexUIView.TITLE} {area.Name}",
        StoryUIUtils.GetStoryInfosByArea(Player.Instance!, CampaignData.StageCategory.SingleStage, area),
        () => Recreate(area)).Perform();

    /// <summary>Opens the list and the windows below it again after a scene, because a scene closes all windows.</summary>
    private static void Recreate(CampaignData.Area area)
    {
        new StoryIndexUIAction().Perform();
        new MainStoryIndexUIAction().Perform();
        OpenStoryList(area);
    }
}

public class MainStoryIndexUIView : GUIStackableView
{
    private HashSet<int> hasUnreadStoryAreaIds = [];

    public MainStoryIndexUIView()
    {
        WindowTitle = StoryIndexUIView.TITLE;
        TemplatePathList.Add(GUITemplatePaths.MAIN_STORY_INDEX_MENU);
    }

    public AreaSelectorSubview? Subview { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var checkCleared = TimeService.GetCurrentServerTime() < GameEnvironment.ALL_RELEASE_MAIN_STORY_DATE;
        var reached = Player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true);
        // The subview shows this list in reverse order: first the chapters that the player has reached, then the others. So he doesn't accidentally
        // see how the story ends.
        List<CampaignData.Area> areas = [
            .. Player.StageResults.GetShowAreaList(SinglePlayerData.Instance, checkCleared).Skip(reached.Count).Reverse(), .. reached,
        ];
        hasUnreadStoryAreaIds = StoryUIUtils.GetHasUnreadMainStoryAreaIds(Player, areas, false);
        UpdateProperty(StoryListUIView.GetEmptyLabelViewInfo(areas.Count));
        Subview = new AreaSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, areas, GUITemplatePaths.STORY_SCROLL_ITEM, FillElement);
        Subview.Create();
    }

    private void FillElement(VKUIDragPanelContentComponent element, CampaignData.Area area)
    {
        StoryListUIView.FillElement(element, area.Name, hasUnreadStoryAreaIds.Contains(area.AreaId));
        SafeUIUtils.SetSpriteImage(element.SceneObject, "ChapterPicture", $"chapter_{area.AreaId}");
        element.SceneObject.FindInChildren("ChapterPicture", includeInactive: true)!.SetActive(true);
        // Moves the mark for unread scenes, which would otherwise cover the picture.
        element.sprite!.Transform.LocalPosition = new(272, 2, 0);
    }
}
