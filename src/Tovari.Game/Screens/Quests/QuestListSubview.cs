namespace Tovari;

/// <summary>Lists the quests of one category whose rewards are unclaimed, completed ones first. Rebuilt when the player claims a reward.</summary>
public class QuestListSubview : GUICameraScrollListSubview
{
    /// <summary>Without a server, quests whose conditions lead to one of these screens are hidden.</summary>
    private static readonly QuestConditionDestination[] OnlineDestinations =
    [
        QuestConditionDestination.Exploration, QuestConditionDestination.ReinforcementCastle,
        QuestConditionDestination.TerritoryBattle, QuestConditionDestination.Friend,
    ];

    /// <summary>The listed quests, in the order of the rows.</summary>
    private List<Quest> listedQuests = [];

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

    /// <summary>Returns false for expired limited quests and, without a server, for quests that need one.</summary>
    public static bool IsVisibleQuest(Quest quest) => (!quest.IsLimitedQuest || quest.Schedule.IsActive())
        && (GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true
            || !quest.Conditions.Any(static condition => condition.HasMaster && OnlineDestinations.Contains(condition.Destination)));

    public void UnregisterQuestObserver() => Player.QuestData.OnClaimQuestReward -= Create;

    /// <summary>Rebuilds the list if quests have begun or expired while it was open.</summary>
    public void RecreateIfChanged()
    {
        // Not while the player is claiming a reward. The list is rebuilt afterwards anyway.
        if (Loader.IsPlayerAwaitingAnswer || GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return;
        var data = Player.QuestData;
        data.RefreshQuests(false);
        if (!GetQuests(data).ToHashSet().SetEquals(listedQuests))
            Create();
    }

    /// <summary>Scrolls to the quest. Does nothing if it isn't in the list.</summary>
    public void ShowQuest(int questID)
    {
        // Delayed, because a new list scrolls to its start in the next frame.
        DelayAction(ScrollToQuest);

        void ScrollToQuest()
        {
            if (listedQuests.FindIndex(quest => quest.Id == questID) is not (>= 0 and var index))
                return;
            SetFocus(ObjectList[index]);
            AdjustScroll();
            DelayAction(CheckVisible);
        }
    }

    /// <summary>Creates all rows in one frame, so that the list doesn't flicker when it is rebuilt.</summary>
    protected override void GenerateElements()
    {
        var data = Player.QuestData;
        listedQuests = [.. GetQuests(data).OrderBy(quest => !quest.IsCompleted(data)).ThenBy(static quest => quest.Id)];
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.QUEST_SCROLL_ITEM);
        for (var i = 0; i < listedQuests.Count; i++)
        {
            var item = CreateScrollElement(i, "QuestItem", template);
            item.GetComponent<QuestScrollComponent>()!.Initialize(listedQuests[i], data);
            AddChild(item, false);
        }
        View.UpdateProperties([Visible("EmptyLabel", listedQuests.Count == 0)]);
        ResetPosition();
        SortPosition();
    }

    private IEnumerable<Quest> GetQuests(QuestData data)
        => data.Quests.Where(quest => !quest.GotReward && GetCategory(quest) == category && IsVisibleQuest(quest));
}
