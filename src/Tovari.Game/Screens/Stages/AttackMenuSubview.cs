using Tovari.Engine;

namespace Tovari;

/// <summary>A banner in the list of events.</summary>
public interface IAttackMenuEventScrollItemComponent
{
    void Initialize(ScrollItemInfo scrollItemInfo);
}

/// <summary>Lists the banners of the current events, disabled ones last. Within both groups, the newest comes first.</summary>
public class AttackMenuSubview : GUIScrollSubviewPerPage
{
    private readonly List<ScrollItemInfo> itemInfos;

    /// <param name="prizes">Prizes for the fastest players, by stage id, or null if they aren't known.</param>
    public AttackMenuSubview(GUIViewNGUI view, SceneObject? contentObject, Dictionary<int, StageClearTimeRankingPrizeHeaderData>? prizes)
        : base(view, contentObject)
    {
        var player = Player.Instance!;
        IEnumerable<ScrollItemInfo> infos = [
            .. LimitedStoryData.GetEnableChapteres(player).Select(static chapter
                => new ScrollItemInfo(ScrollItemInfo.ItemType.LimitedStory, null, chapter.ReleaseDate, null, chapter.Id, true)),
            .. ScoreEventStoryData.GetEnableChapteres(player).Select(static chapter
                => new ScrollItemInfo(ScrollItemInfo.ItemType.ScoreEvent, chapter, chapter.ReleaseDate, chapter.EndDate, chapter.Id, true)),
            .. AllStoryData.Wrapper.GetScrollItemInfoList(player),
            .. GetPrizeInfos(player, prizes ?? []),
        ];
        itemInfos = [.. infos.OrderByDescending(IsOpen).ThenByDescending(static info => info.startDate).ThenBy(static info => info.type).ThenBy(static info => info.id)];
    }

    internal IReadOnlyList<ScrollItemInfo> ItemInfos => itemInfos;

    protected override void GenerateElements()
    {
        for (var i = 0; i < itemInfos.Count; i++)
        {
            var item = View.AddChild(ContentObject!, SafeUIUtils.LoadTemplateWithAspectRatio(GetTemplatePath(itemInfos[i].type)));
            item.Name = "item" + i;
            var element = item.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            element.DragEvent += OnDrag;
            AddChild(element);
            foreach (var banner in item.GetComponentsInChildren<Component>(includeInactive: true).OfType<IAttackMenuEventScrollItemComponent>())
                banner.Initialize(itemInfos[i]);
        }
    }

    /// <summary>Returns whether the player can open the event. Raids need a server, because they are fought together with other players.</summary>
    internal static bool IsOpen(ScrollItemInfo info) => info.enable && (info.type != ScrollItemInfo.ItemType.RaidBossEvent || OnlineFeatures.AreAvailable);

    /// <summary>Returns banners for main and side stages with prizes for the best clear times. The banner of a locked stage is disabled.</summary>
    private static IEnumerable<ScrollItemInfo> GetPrizeInfos(Player player, Dictionary<int, StageClearTimeRankingPrizeHeaderData> prizes)
    {
        var now = TimeService.GetCurrentServerTime();
        foreach (var (stageId, prize) in prizes)
        {
            if (prize.DisplayStartTimestamp > now || prize.IsClosed || !ClearTimeReward.IsReleased(stageId, now))
                continue;
            var area = AllStoryData.GetAreaByStageId(stageId);
            var unlocked = AllStoryData.GetCategory(stageId) switch
            {
                CampaignData.StageCategory.SingleStage => player.StageResults.GetUnlockedStageListForSingleStage(player, area),
                CampaignData.StageCategory.SideStory => player.StageResults.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList),
                _ => null,
            };
            if (unlocked != null)
                yield return new(ScrollItemInfo.ItemType.StageClearTimeRankingPrize, null, prize.DisplayStartTimestamp, null, stageId, unlocked.Exists(stage => stage.id == stageId));
        }
    }

    private static string GetTemplatePath(ScrollItemInfo.ItemType type) => type switch
    {
        ScrollItemInfo.ItemType.LimitedStory => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_LIMITED,
        ScrollItemInfo.ItemType.StageClearTimeRankingPrize => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_CLEARTIME,
        _ => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_SCORE_EVENT,
    };
}
