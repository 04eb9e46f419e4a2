using System.Text.RegularExpressions;

namespace Tovari;

/// <summary>Finds the scenes that the player can read, and those that he hasn't read yet.</summary>
public static partial class StoryUIUtils
{
    /// <summary>Calls the function for the scenes of an area that the player can read, latest first, until it returns true.</summary>
    public static void ProcessStoryByArea(
        Player player, CampaignData.StageCategory category, CampaignData.Area area, Func<StoryUtageSettings, CampaignData.Stage, bool> func)
    {
        var isAllOpen = category == CampaignData.StageCategory.SingleStage
            && TimeService.GetCurrentServerTime() >= GameEnvironment.ALL_RELEASE_MAIN_STORY_DATE;
        List<CampaignData.Stage> stages = category switch
        {
            CampaignData.StageCategory.SideStory => player.StageResults.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList),
            CampaignData.StageCategory.SingleStage => isAllOpen ? area.Stages : player.StageResults.GetUnlockedStageListForSingleStage(player, area),
            CampaignData.StageCategory.LimitedStory => area.Stages.FindAll(static stage => HasReadOpeningScene(stage)),
            _ => [],
        };
        for (var i = stages.Count - 1; i >= 0; i--)
        {
            var stage = stages[i];
            if ((isAllOpen || player.StageResults.IsStageCleared(stage.id)) && Process(stage, isEpilogue: true) || Process(stage, isEpilogue: false))
                return;
        }

        bool Process(CampaignData.Stage stage, bool isEpilogue)
        {
            var settings = new StoryUtageSettings(stage, isEpilogue);
            return StoryManager.ContainsScenario(settings.GetScenarioLabel()) && func(settings, stage);
        }
    }

    /// <summary>Returns the scenes of an area that the player can read, in the order of the story.</summary>
    public static List<StoryListUIView.StoryInfo> GetStoryInfosByArea(Player player, CampaignData.StageCategory category, CampaignData.Area area)
    {
        var infos = new List<StoryListUIView.StoryInfo>();
        ProcessStoryByArea(player, category, area, (settings, stage) =>
        {
            var name = PartCountRegex().Replace(stage.name, "");
            infos.Add(new(settings.IsEpilogue() ? $"{name} {StoryListUIView.StoryInfo.EPILOGUE_NAME}" : name, settings));
            return false;
        });
        infos.Reverse();
        return infos;
    }

    public static bool HasUnreadStoryByStage(Player player, CampaignData.Stage stage)
        => player.StageResults.IsStageCleared(stage.id) && IsUnread(stage, isEpilogue: true) || IsUnread(stage, isEpilogue: false);

    /// <param name="checkAll">Whether to check all unlocked stages of all areas, not only the last unlocked stage of the last area.</param>
    public static bool HasUnreadMainStory(Player player, List<CampaignData.Area> targetAreas, bool checkAll)
        => checkAll ? targetAreas.Exists(area => HasUnread(player, area, checkAll: true)) : targetAreas.Count > 0 && HasUnread(player, targetAreas[^1], checkAll: false);

    /// <param name="checkAll">Whether to check all unlocked stages of an area, not only the last of them.</param>
    public static HashSet<int> GetHasUnreadMainStoryAreaIds(Player player, List<CampaignData.Area> targetAreas, bool checkAll)
        => [.. targetAreas.Where(area => HasUnread(player, area, checkAll)).Select(static area => area.AreaId)];

    public static bool HasUnreadSideStory(Player player, GameLogicComponent gameLogicComp)
    {
        var hasUnread = false;
        foreach (var typeId in player.GotCardTypeIdList)
        {
            if (SideStoryData.Instance.GetStageIdByCardType(Master<CardType>.Get(typeId)) is not (not -1 and var stageId))
                continue;
            ProcessStoryByArea(player, CampaignData.StageCategory.SideStory, SideStoryData.Instance.GetAreaByStageId(stageId),
                (settings, _) => hasUnread = !IsRead(gameLogicComp.StoryDatabase, settings));
            if (hasUnread)
                return true;
        }
        return false;
    }

    public static bool HasUnreadLimitedStory(Player player, GameLogicComponent gameLogicComp)
        => Master<ScoreEventStoryChapter>.GetList().Exists(chapter
            => chapter.IsReleased() && LimitedStoryIndexUIAction.HasUnreadEventStory(gameLogicComp.StoryDatabase, chapter.Id));

    internal static bool IsRead(StoryDatabase? database, IUtageSettings settings)
        => database?.IsRead(settings.GetCategory(), settings.GetId(), settings.IsEpilogue()) == true;

    /// <summary>A part number in a stage's name, such as " 2/3". The list of scenes omits it.</summary>
    [GeneratedRegex(@"\s\d*/\d*")]
    private static partial Regex PartCountRegex();

    /// <summary>Returns whether the player has read the scene before the stage's battle.</summary>
    private static bool HasReadOpeningScene(CampaignData.Stage stage)
        => IsRead(GameEnvironment.GetGameLogicComponent()?.StoryDatabase, new StoryUtageSettings(stage, isBattleEnded: false));

    /// <param name="checkAll">Whether to check all unlocked stages, not only the last of them.</param>
    private static bool HasUnread(Player player, CampaignData.Area area, bool checkAll)
    {
        // In an area that the player hasn't begun, scenes don't count as unread: he will see them when he gets there.
        if (!area.Stages.Exists(stage => player.StageResults.IsStageCleared(stage.id) || HasReadOpeningScene(stage)))
            return false;
        var stages = player.StageResults.GetUnlockedStageListForSingleStage(player, area);
        return checkAll ? stages.Exists(stage => HasUnreadStoryByStage(player, stage)) : stages.Count > 0 && HasUnreadStoryByStage(player, stages[^1]);
    }

    private static bool IsUnread(CampaignData.Stage stage, bool isEpilogue)
    {
        var settings = new StoryUtageSettings(stage, isEpilogue);
        return StoryManager.ContainsScenario(settings.GetScenarioLabel()) && !IsRead(GameEnvironment.GetGameLogicComponent()?.StoryDatabase, settings);
    }
}
