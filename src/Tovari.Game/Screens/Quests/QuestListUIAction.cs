/*
 * Shows the quests of a category in a window and keeps the list current. The action selects the
 * template and passes the category to the view, whose OnCreated refreshes the quest data, builds a
 * QuestListSubview and starts a timer that rebuilds the list when quests begin or expire. The
 * subview listens to the player's quest data, so OnDestroyed has to unregister it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the list of the quests of one category.</summary>
public class QuestListUIAction : GUISharedViewAction<QuestListView>
{
    private readonly QuestListSubview.QuestCategory category;
    private readonly int questID;

    /// <param name="showQuestId">Id of the quest to scroll to; −1 for none.</param>
    public QuestListUIAction(QuestListSubview.QuestCategory category, int showQuestId)
    {
        (this.category, questID) = (category, showQuestId);
        View.TemplatePathList.Add(
            category == QuestListSubview.QuestCategory.DAILY ? GUITemplatePaths.QUEST_DAILY_LIST : GUITemplatePaths.QUEST_LIST);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.SetCategory(category);
        View.Create();
        // Follows Create, because ShowQuest uses the subview that OnCreated builds.
        if (questID != -1)
            View.ShowQuest(questID);
    }
}

public class QuestListView : GUIStackableView
{
    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private QuestListSubview.QuestCategory category = QuestListSubview.QuestCategory.DAILY;

    public QuestListView() => WindowTitle = UIStrings.Get("QUEST");

    public QuestListSubview? QuestListSubview { get; private set; }

    public void SetCategory(QuestListSubview.QuestCategory value) => category = value;

    public void ShowQuest(int questID)
    {
        // Switches to the category that contains the quest.
        if (Player!.QuestData.GetQuest(questID) is { } quest)
            QuestListSubview!.Category = QuestListSubview.GetCategory(quest);
        foreach (var toggle in ComponentsCache.OfType<Toggle>())
            toggle.IsOn = true;
        // Comes after the change of category, which rebuilds the list, so that the quest is looked
        // up among the new rows.
        QuestListSubview!.ShowQuest(questID);
    }

    protected override void OnCreated()
    {
        WindowTitle = UIStrings.Get(category switch
        {
            QuestListSubview.QuestCategory.DAILY => "DAILY_QUEST",
            QuestListSubview.QuestCategory.LIMITED => "LIMITED_QUEST",
            _ => "NORMAL_QUEST",
        });
        base.OnCreated();
        var quests = Player.QuestData;
        // Refreshed before the list is built, so that it starts with the current quests.
        quests.RefreshQuests(false);
        if (category == QuestListSubview.QuestCategory.DAILY && QuestUIView.FindDailyQuest(quests) is { } daily)
            RootObject!.GetComponentInChildren<QuestCompletionBarUIViewComponent>()?.RegisterUpdate((slider, label) =>
            {
                QuestUIView.ShowRemainingTime(label, daily);
                // The elapsed share of the day: with 6 hours left, (24 - 6) / 24 = 0.75. The
                // callback runs every frame, so the bar moves while the window is open.
                slider!.Value = (float)((Day - daily.Schedule.GetRemainingTime()) / Day);
            });
        QuestListSubview = new QuestListSubview(this, category);
        QuestListSubview.Create();
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = 1;
        timer.IntervalEvent += _ => QuestListSubview.RecreateIfChanged();
        timer.Activate();
    }

    protected override void OnDestroyed()
    {
        // The subview subscribed in its constructor. Without this call, a claimed reward would
        // still call Create on the list of a closed window.
        QuestListSubview?.UnregisterQuestObserver();
        base.OnDestroyed();
    }
}
