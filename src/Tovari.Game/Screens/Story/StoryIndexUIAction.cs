namespace Tovari;

/// <summary>The menu for reading story scenes, with one button for each kind of story.</summary>
[UIAction(UIActionType.StoryIndexUIAction, AllowedInNewsPages = true)]
public class StoryIndexUIAction : GUISharedViewAction<StoryIndexUIView>
{
    public StoryIndexUIAction()
    {
        OnClick("MainStoryButton", static button => new MainStoryIndexUIAction().Perform(button));
        OnClick("SideStoryButton", OpenSideStories);
        OnClick("LimitedStoryButton", static button => new LimitedStoryIndexUIAction().Perform(button));
    }

    public static string GetSideStoryTitle(Card selectedCard, CampaignData.Area area) => $"{StoryIndexUIView.TITLE} {selectedCard.DisplayName}({area.Name})";

    private static void OpenSideStories() => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(
        static () => new SelectSideStoryAreaUIAction(CardBoxUIAction.SelectSideStoryAreaState(), SelectedSideStoryCard).Perform());

    /// <summary>Lists the scenes of the selected card's character.</summary>
    private static void SelectedSideStoryCard(Card selectedCard)
    {
        // All cards of a character have the same story.
        var area = SideStoryData.GetAreaOf(selectedCard.Type)!;
        new StoryListUIAction(
            GetSideStoryTitle(selectedCard, area),
            StoryUIUtils.GetStoryInfosByArea(Player.Instance!, CampaignData.StageCategory.SideStory, area),
            () => RecreateSideStoryUI(selectedCard)).Perform();
    }

    private static void RecreateSideStoryUI(Card selectedCard)
    {
        new StoryIndexUIAction().Perform();
        OpenSideStories();
        SelectedSideStoryCard(selectedCard);
    }
}

public class StoryIndexUIView : GUIGridMenuView
{
    public const string TITLE = "回想";

    public StoryIndexUIView()
    {
        WindowTitle = TITLE;
        TemplatePathList.Add(GUITemplatePaths.STORY_INDEX_MENU);
        var (player, session) = (Player, GameLogicComponent);
        var areas = player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true);
        Properties.Add(Visible("MainStoryReadSprite", StoryUIUtils.HasUnreadMainStory(player, areas, false)));
        Properties.Add(Visible("SideStoryReadSprite", StoryUIUtils.HasUnreadSideStory(player, session)));
        Properties.Add(Visible("LimitedStoryReadSprite", StoryUIUtils.HasUnreadLimitedStory(player, session)));
    }
}
