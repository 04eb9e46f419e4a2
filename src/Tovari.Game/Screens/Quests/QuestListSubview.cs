namespace Tovari;

/// <summary>The quests of one kind, complete ones first. A claim makes the list anew.</summary>
public class QuestListSubview : GUICameraScrollListSubview
{
    /// <summary>There are other players only on a server.</summary>
    private static readonly QuestConditionDestination[] ClosedOffline =
    [
        QuestConditionDestination.Exploration, QuestConditionDestination.ReinforcementCastle,
        QuestConditionDestination.TerritoryBattle, QuestConditionDestination.Friend,
    ];

    /// <summary>In the order of the rows.</summary>
    private List<Quest> listed = [];

    private QuestCategory category;

    public QuestListSubview(GUIWindowedView view, QuestCategory category) : base(view, ScrollType.VERTICAL, false, GUITemplatePaths.QUEST_LIST_SCROLL)
    {
        this.category = category;
        Player.QuestData.OnClaimQuestReward += Create;
    }

    public enum QuestCategory
    {
        NORMAL,
        DAILY,
        LIMITED,
    }

    public QuestCategory Category
    {
        get => category;
        set
        {
            if (category == value)
                return;
            category = value;
            Create();
        }
    }

    public static QuestCategory GetCategory(Quest quest)
        => quest.IsDailyQuest ? QuestCategory.DAILY : quest.IsLimitedQuest ? QuestCategory.LIMITED : QuestCategory.NORMAL;

    /// <summary>The reward of a limited quest is lost at its end. What nobody can do isn't asked for.</summary>
    public static bool IsVisibleQuest(Quest quest) => (!quest.IsLimitedQuest || quest.Schedule.IsActive())
        && (GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true
            || !quest.Conditions.Any(static condition => condition.HasMaster && ClosedOffline.Contains(condition.Destination)));

    public void UnregisterQuestObserver() => Player.QuestData.OnClaimQuestReward -= Create;

    /// <summary>Makes the list anew when a day or a festival has begun or ended under the player's eyes.</summary>
    public void FollowTime()
    {
        // Whoever takes a reward sees it first. The list is made anew then anyway.
        if (Loader.IsAwaitingAnswer || GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return;
        var data = Player.QuestData;
        data.RefreshQuests(false);
        if (!GetQuests(data).ToHashSet().SetEquals(listed))
            Create();
    }

    /// <summary>Scrolls to the quest. Without it the list stays as it is.</summary>
    public void ShowQuest(int questID)
    {
        // A new list still goes to its start in the next frame.
        DelayAction(Show);

        void Show()
        {
            if (listed.FindIndex(quest => quest.Id == questID) is not (>= 0 and var index))
                return;
            SetFocus(ObjectList[index]);
            AdjustScroll();
            DelayAction(CheckVisible);
        }
    }

    /// <summary>All in one frame: the empty sheet between two lists would flash.</summary>
    protected override void GenerateElements()
    {
        var data = Player.QuestData;
        listed = [.. GetQuests(data).OrderBy(quest => !quest.IsCompleted(data)).ThenBy(static quest => quest.Id)];
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.QUEST_SCROLL_ITEM);
        for (var i = 0; i < listed.Count; i++)
        {
            var item = CreateScrollElement(i, "QuestItem", template);
            item.GetComponent<QuestScrollComponent>()!.Initialize(listed[i], data);
            AddChild(item, false);
        }
        View.UpdateProperties([Visible("EmptyLabel", listed.Count == 0)]);
        ResetPosition();
        SortPosition();
    }

    private IEnumerable<Quest> GetQuests(QuestData data)
        => data.Quests.Where(quest => !quest.GotReward && GetCategory(quest) == category && IsVisibleQuest(quest));
}
