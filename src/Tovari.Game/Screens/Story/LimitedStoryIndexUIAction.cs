/*
 * Builds the list of events and limited-time chapters, and opens the scenes of the entry that is
 * clicked. The view collects the entries when it is created and leaves out those without a
 * readable scene. A click's index selects from that same collection. The entry's id then decides
 * where the scenes come from: the chapter table if it contains the id, otherwise the event rules,
 * so event and chapter ids must not overlap. The opened list gets a callback that rebuilds the
 * stack of windows after a scene.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the events and the limited-time chapters with scenes that the player can read.</summary>
public class LimitedStoryIndexUIAction : GUISharedViewAction<LimitedStoryIndexUIView>
{
    /// <summary>Returns those scenes of an event that the player can read, latest first. After the event, these are all of them.</summary>
    public static List<StoryListUIView.StoryInfo> GetEventStoryInfo(StoryDatabase? storyDatabase, int eventId)
    {
        var chapter = Master<ScoreEventStoryChapter>.Get(eventId);
        var infos = new List<StoryListUIView.StoryInfo>();
        if (chapter.IsEnd())
            infos.AddRange(chapter.StoryIds.Select(static id => CreateStoryInfo(id, false)));
        else if (chapter.IsReleased())
        {
            // While the event runs, the prologue is listed only once it has been read, and the
            // other scenes come from the available ids. Without a database both steps add nothing,
            // so the list stays empty.
            if (storyDatabase?.IsRead(StoryCategory.LIMITED, chapter.PrologueStoryId, false) == true)
                infos.Add(CreateStoryInfo(chapter.PrologueStoryId, false));
            foreach (var uniqueId in storyDatabase?.GetAvailableEventStoryDatabase(eventId)?.AvailableIds ?? [])
            {
                // The unique id also tells whether the scene is an epilogue, which is passed on as
                // isBattleEnded.
                StoryDatabase.ParseUniqueId(uniqueId, out _, out var storyId, out var isEpilogue);
                infos.Add(CreateStoryInfo(storyId, isEpilogue));
            }
        }
        infos.Sort(SortByIdDesc);
        return infos;
    }

    public static bool HasStory(StoryDatabase? storyDatabase, int parentId) => GetEventStoryInfo(storyDatabase, parentId).Count > 0;

    public static bool HasUnreadEventStory(StoryDatabase? storyDatabase, int eventId)
        => GetEventStoryInfo(storyDatabase, eventId).Exists(info => !StoryUIUtils.IsRead(storyDatabase, info.Settings));

    public static StoryListUIView.StoryInfo CreateStoryInfo(int storyId, bool isBattleEnded)
        => new(Master<EventStoryMaster>.Get(storyId).Title ?? "", new LimitedStoryUtageSettings(storyId, isBattleEnded));

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([new GUIControllerInfo
        {
            Name = SelectAreaUIView.AREA_ELEMENT_NAME, ClickEvent = element => OpenStoryList(View.SubviewElements[element.Index]),
        }]);
    }

    /// <summary>
    /// The operands are swapped to sort downwards: for a = 7 and b = 12, 12.CompareTo(7) is
    /// positive, so 7 goes after 12.
    /// </summary>
    private static int SortByIdDesc(StoryListUIView.StoryInfo a, StoryListUIView.StoryInfo b) => b.Settings.GetId().CompareTo(a.Settings.GetId());

    /// <summary>Returns the scenes of a limited-time chapter that the player can read.</summary>
    internal static List<StoryListUIView.StoryInfo> GetLimitedChapterStoryInfos(int chapterId) => StoryUIUtils.GetStoryInfosByArea(
        Player.Instance!, CampaignData.StageCategory.LimitedStory, LimitedStoryData.Instance.GetAreaById(chapterId));

    private static void OpenStoryList(LimitedStoryIndexUIView.SubviewElementInfo info) => new StoryListUIAction(
        $"{StoryIndexUIView.TITLE} {info.Name}",
        Master<LimitedStoryChapter>.Exists(info.Id)
            ? GetLimitedChapterStoryInfos(info.Id)
            : GetEventStoryInfo(GameEnvironment.GetGameLogicComponent()!.StoryDatabase, info.Id),
        () => Recreate(info)).Perform();

    /// <summary>Opens the list and the windows below it again after a scene, because a scene closes all windows.</summary>
    private static void Recreate(LimitedStoryIndexUIView.SubviewElementInfo info)
    {
        new StoryIndexUIAction().Perform();
        new LimitedStoryIndexUIAction().Perform();
        // The entry dates from before the scene, but its scenes are collected anew, so the list
        // takes account of what has been read or has become available since.
        OpenStoryList(info);
    }
}

public class LimitedStoryIndexUIView : GUIGridMenuView
{
    private BasicSelectorSubview? subview;

    public LimitedStoryIndexUIView()
    {
        WindowTitle = StoryIndexUIView.TITLE;
        TemplatePathList.Add(GUITemplatePaths.MAIN_STORY_INDEX_MENU);
    }

    /// <param name="Id">The id of the event or of the limited-time chapter.</param>
    public record SubviewElementInfo(int Id, string Name);

    public List<SubviewElementInfo> SubviewElements { get; private set; } = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        var stories = GameLogicComponent.StoryDatabase;
        // Events come first, by falling release date, then the chapters in the order of their
        // table. The position in this list is the index that the click handler uses.
        SubviewElements = [.. Master<ScoreEventStoryChapter>.GetList().OrderByDescending(static chapter => chapter.ReleaseDate)
            .Where(chapter => LimitedStoryIndexUIAction.HasStory(stories, chapter.Id))
            .Select(static chapter => new SubviewElementInfo(chapter.Id, chapter.Title))
            .Concat(Master<LimitedStoryChapter>.GetList().Where(static chapter => LimitedStoryIndexUIAction.GetLimitedChapterStoryInfos(chapter.Id).Count > 0)
                .Select(static chapter => new SubviewElementInfo(chapter.Id, chapter.Title)))];
        UpdateProperty(StoryListUIView.GetEmptyLabelViewInfo(SubviewElements.Count));
        // Only events can get the mark for unread scenes: for a chapter's id, the condition is
        // false before the event's scenes are checked.
        subview = new BasicSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, SubviewElements,
            (element, i) => StoryListUIView.FillElement(element, SubviewElements[i].Name,
                !Master<LimitedStoryChapter>.Exists(SubviewElements[i].Id) && LimitedStoryIndexUIAction.HasUnreadEventStory(stories, SubviewElements[i].Id)),
            GUITemplatePaths.STORY_SCROLL_ITEM);
        subview.Create();
    }
}
