/*
 * Opens the quest menu and shows how many completed quests of each category still have a reward to
 * claim. Its three buttons perform a QuestListUIAction for their category. The view finds its
 * labels when it is created and recounts when a reward is claimed, a quest is completed or the
 * player returns to the menu. It subscribes to the player's quest data in OnCreated and
 * unsubscribes in OnDestroyed.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The menu of the three categories of quests, each with its number of unclaimed rewards.</summary>
[UIAction(UIActionType.QuestUIAction, AllowedInNewsPages = true)]
public class QuestUIAction : GUISharedViewAction<QuestUIView>
{
    public QuestUIAction()
    {
        OpenListOnClick("DailyQuestButton", QuestListSubview.QuestCategory.DAILY);
        OpenListOnClick("NormalQuestButton", QuestListSubview.QuestCategory.NORMAL);
        OpenListOnClick("LimitedQuestButton", QuestListSubview.QuestCategory.LIMITED);
    }

    /// <summary>
    /// With −1, the list opens without scrolling to a quest.
    /// </summary>
    private void OpenListOnClick(string button, QuestListSubview.QuestCategory category) => OnClick(button, element => new QuestListUIAction(category, -1).Perform(element));
}

public class QuestUIView : GUIGridMenuView
{
    private Label? normalCountLabel;
    private Label? dailyCountLabel;
    private Label? limitedCountLabel;

    public QuestUIView()
    {
        WindowTitle = UIStrings.Get("QUEST");
        TemplatePathList.Add(GUITemplatePaths.QUEST_MENU);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var quests = Player.QuestData;
        quests.RefreshQuests(false);
        // Both events belong to the player's data, which can outlive this window, so OnDestroyed
        // removes the handlers again.
        quests.OnClaimQuestReward += UpdateQuestCounters;
        quests.OnQuestCompleted += OnQuestCompleted;
        normalCountLabel = FindLabel("NormalQuestNumberLabel");
        dailyCountLabel = FindLabel("DailyQuestNumberLabel");
        limitedCountLabel = FindLabel("LimitedQuestNumberLabel");
        // The daily quest is looked up once; the callback then updates its countdown every frame.
        if (FindDailyQuest(quests) is { } daily)
            RootObject!.GetComponentInChildren<QuestCompletionBarUIViewComponent>()?.RegisterUpdate((_, label) => ShowRemainingTime(label, daily));
        UpdateQuestCounters();
    }

    /// <summary>Updates the numbers, because quests may have changed at the end of the day while a list was open.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateQuestCounters();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Without a player, there is no quest data to mark or to unsubscribe from.
        if (Player is not { } player)
            return;
        // Quests are marked as read when the menu closes, so opening a list from it doesn't yet
        // clear their badges. The command is executed only if there is a new quest.
        if (player.QuestData.Quests.Any(static quest => quest.IsNew))
            GameLogicComponent.ExecutePlayerCommand(new MarkQuestAsReadCommand());
        player.QuestData.OnClaimQuestReward -= UpdateQuestCounters;
        player.QuestData.OnQuestCompleted -= OnQuestCompleted;
    }

    /// <summary>Returns the daily quest that ends first. The others may be weekly ones, for which IsDailyQuest is also true.</summary>
    internal static Quest? FindDailyQuest(QuestData quests)
        => quests.Quests.Where(static quest => quest.IsDailyQuest).MinBy(static quest => quest.Schedule.GetRemainingTime());

    internal static void ShowRemainingTime(Label? label, Quest quest)
    {
        if (label.Exists())
            label.Text = UIUtils.RemainingTimeLabel(quest.Schedule.GetRemainingTime(), true);
    }

    private void OnQuestCompleted(Quest quest) => UpdateQuestCounters();

    private void UpdateQuestCounters()
    {
        // Indexed by the value of QuestCategory: NORMAL is 0, DAILY 1, LIMITED 2. A further
        // category needs a larger array, or the increment below throws.
        var counts = new int[3];
        foreach (var quest in Player.QuestData.Quests)
        {
            // Apart from the check for completion, these are the conditions of the list itself, so
            // that the menu doesn't count rewards that the list hides.
            if (!quest.GotReward && quest.IsCompleted(Player.QuestData) && QuestListSubview.IsVisibleQuest(quest))
                counts[(int)QuestListSubview.GetCategory(quest)]++;
        }
        SetCountLabel(normalCountLabel, counts[(int)QuestListSubview.QuestCategory.NORMAL]);
        SetCountLabel(dailyCountLabel, counts[(int)QuestListSubview.QuestCategory.DAILY]);
        SetCountLabel(limitedCountLabel, counts[(int)QuestListSubview.QuestCategory.LIMITED]);
    }

    /// <summary>
    /// Finds inactive labels too, because a label's parent is inactive while its count is zero.
    /// </summary>
    private Label? FindLabel(string name) => RootObject!.GetComponentInNamedChild<Label>(name, includeInactive: true);

    private static void SetCountLabel(Label? label, int count)
    {
        if (!label.Exists())
            return;
        // Switches the parent, not just the label, so that what surrounds the number disappears
        // with it at zero.
        label.Transform.Parent!.SceneObject.SetActive(count > 0);
        label.Text = count.ToString();
    }
}
