using Tovari.Engine;

namespace Tovari;

/// <summary>A banner in the list of events.</summary>
public interface IAttackMenuEventScrollItemComponent
{
    void Initialize(AttackMenuSubview.ScrollItemInfo scrollItemInfo);
}

/// <summary>The events that are held now, each with its banner; the newest first.</summary>
public class AttackMenuSubview : GUIScrollSubviewPerPage
{
    private readonly List<ScrollItemInfo> itemInfos = [];

    public AttackMenuSubview(GUIViewNGUI view, SceneObject? contentObject) : base(view, contentObject)
    {
        foreach (var chapter in LimitedStoryData.GetEnableChapteres(Player.Instance!))
            itemInfos.Add(new(ItemType.LimitedStory, null, chapter.ReleaseDate, null, chapter.Id, true));
        itemInfos = [.. itemInfos.OrderByDescending(static info => info.startDate).ThenBy(static info => info.type).ThenBy(static info => info.id)];
    }

    public enum ItemType : byte
    {
        ScoreEvent,
        LimitedStory,
        StageClearTimeRankingPrize,
        RaidBossEvent,
    }

    /// <param name="eventMaster">Null for limited stories and clear-time prizes.</param>
    /// <param name="id">Of the chapter, event or stage.</param>
    /// <param name="enable">Whether the player can take part now.</param>
    public readonly record struct ScrollItemInfo(
        ItemType type, IEventMaster? eventMaster, DateTime startDate, DateTime? EndDate, int id, bool enable);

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
            foreach (var banner in item.GetComponentsInChildren<Component>().OfType<IAttackMenuEventScrollItemComponent>())
                banner.Initialize(itemInfos[i]);
        }
    }

    private static string GetTemplatePath(ItemType type) => type switch
    {
        ItemType.LimitedStory => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_LIMITED,
        ItemType.StageClearTimeRankingPrize => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_CLEARTIME,
        _ => GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_SCORE_EVENT,
    };
}
