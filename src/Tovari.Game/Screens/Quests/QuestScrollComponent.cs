using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>A quest in the list, with its task, progress and reward, and the button that claims the reward.</summary>
public class QuestScrollComponent : Component
{
    private static readonly TimeSpan Day = TimeSpan.FromDays(1);
    /// <summary>Limited quests show their remaining time only if it is shorter than this.</summary>
    private static readonly TimeSpan MaxCountdown = TimeSpan.FromDays(100);

    [TemplateField] private Label nameLabel;
    [TemplateField] private Label? resourceRewardLabel;
    [TemplateField] private ProgressBar completionBar;
    [TemplateField] private Label completionLabel;
    [TemplateField] private VKUIButtonComponent receiveButtonController;
    [TemplateField] private SceneObject newQuestBadge;
    [TemplateField] private SceneObject activeBackground;
    [TemplateField] private SceneObject disabledBackground;
    [TemplateField] private SceneObject clearBadge;
    [TemplateField] private SceneObject receiveButton;

    /// <summary>The text 挑戦中 ("in progress"), not a button.</summary>
    [TemplateField] private SceneObject receivedButton;
    [TemplateField] private SpriteWidget itemRewardSprite;
    [TemplateField] private Label? itemRewardLabel;
    [TemplateField] private Label? timeRemainingLabel;
    [TemplateField] private SquareCardComponent cardComponent;

    /// <summary>The count that the progress bar shows.</summary>
    private int count;
    private QuestData? questData;
    private Quest? quest;

    public void Initialize(Quest quest, QuestData questData)
    {
        (this.quest, this.questData) = (quest, questData);
        newQuestBadge.SetActive(quest.IsNew);
        var remaining = quest.Schedule.GetRemainingTime();
        // Limited quests show the remaining time in their last 100 days. Weekly quests, for which IsDailyQuest is also true, show it until their last
        // day. For daily quests, it is shown above the list.
        var showsRemainingTime = quest.IsLimitedQuest && remaining < MaxCountdown || quest.IsDailyQuest && remaining > Day;
        timeRemainingLabel!.SceneObject.SetActive(showsRemainingTime);
        if (quest.Conditions.Count == 0)
            return;
        nameLabel.Text = quest.Conditions[0].Comment;
        ShowReward(quest.Reward);
        receiveButtonController.ClickEvent += _ => OnClickedReceiveButton();
        UpdateState();
        var wasCompleted = quest.IsCompleted(questData);
        completionBar.SceneObject.GetComponent<QuestCompletionBarUIViewComponent>()?.RegisterUpdate((_, _) =>
        {
            if (showsRemainingTime)
                QuestUIView.ShowRemainingTime(timeRemainingLabel, quest);
            if (!wasCompleted && quest.Conditions[0].GetCount(questData) != count)
                UpdateState();
        });

        // Called again when the count changes: the play time that some quests require increases while the list is open.
        void UpdateState()
        {
            SetupElements(quest.IsCompleted(questData), quest.GotReward);
            UpdateCompletionBar();
        }
    }

    public void UpdateCompletionBar()
    {
        var condition = quest!.Conditions[0];
        count = condition.GetCount(questData!);
        var isTime = condition.ConditionType == QuestConditionType.PlayTime;
        completionLabel.Text = $"{FormatCount(count)} / {FormatCount(condition.CompleteCount)}";
        completionBar.Value = (float)count / condition.CompleteCount;

        string FormatCount(int amount) => isTime
            ? UIUtils.RemainingTime(TimeSpan.FromSeconds(amount))
            : UIUtils.ToAmount(amount);
    }

    public void SetupElements(bool questCompleted, bool rewardReceived)
    {
        activeBackground.SetActive(!questCompleted);
        disabledBackground.SetActive(questCompleted);
        clearBadge.SetActive(questCompleted);
        receiveButton.SetActive(questCompleted && !rewardReceived);
        receivedButton.SetActive(questCompleted == rewardReceived);
    }

    public void ClaimQuestReward(Quest quest)
    {
        ItemSet itemSet;
        try
        {
            // Without a server, all rewards must fit into the player's storage now, because only a server sends the rest later.
            itemSet = quest.ClaimReward(Player.Instance!, needsRoom: GameEnvironment.GetGameLogicComponent()?.UseNetwork() != true);
        }
        catch (VokCommonException error)
        {
            GameLogicComponent.TryShowMessageBox("報酬獲得失敗", error.Message);
            return;
        }
        ItemSetUIAction.ReceiveItemSet(SceneObject, itemSet, OnClosed, OnReceived, true, false);

        // Only if nothing was received. Otherwise, ItemSetUIAction has already played this sound.
        static void OnReceived(ItemSet given)
        {
            if (given.IsEmpty())
                SoundManager.PlayCommonSE(SEClips.AcceptPrize);
        }

        void OnClosed()
        {
            if (this.Exists())
                SetupElements(true, true);
            // Must happen before the list is rebuilt, so that the list contains the follow-up quests.
            questData!.RefreshQuests(false);
            questData.ExecuteOnClaimQuestReward();
        }
    }

    private void OnClickedReceiveButton()
    {
        if (GameEnvironment.GetGameLogicComponent() is not { } session || quest is not { GotReward: false } claimed || Loader.IsPlayerAwaitingAnswer)
            return;
        if (!session.UseNetwork())
        {
            ClaimQuestReward(claimed);
            session.SaveSoon();
            return;
        }
        session.WhenAnswered(session.ExecuteQuestService(new ClaimQuestRewardCommand(claimed.Id)), isDayCompleted =>
        {
            ClaimQuestReward(claimed);
            // True if all current daily and weekly quests are completed now, but weren't before.
            if (isDayCompleted)
                questData!.UpdateWithCount(QuestConditionType.DailyQuestCompletedDay, 1, []);
        });
    }

    private void ShowReward(RewardDefinition reward)
    {
        resourceRewardLabel!.SceneObject.SetActive(false);
        itemRewardSprite.SceneObject.SetActive(false);
        itemRewardLabel!.SceneObject.SetActive(false);
        cardComponent.SceneObject.SetActive(false);
        switch (reward)
        {
            case CardRewardDefinition2 card:
                cardComponent.SceneObject.SetActive(true);
                cardComponent.SetCard(card.CardType, "", false, "");
                SetText(itemRewardLabel, UIUtils.ToCount(card.Amount));
                break;
            case ResourceRewardDefinition resource:
                var range = resource.Min == resource.Max ? UIUtils.ToAmount(resource.Min) : $"{UIUtils.ToAmount(resource.Min)} ～ {UIUtils.ToAmount(resource.Max)}";
                SetText(resourceRewardLabel, $"{UIUtils.ResourceTypeToFontType(resource.ResourceType)}×{range}");
                break;
            case DailyQuestResourceRewardDefinition daily:
                daily.CurrentCastleLevel = Player.Instance!.Field.GetCastleLevel();
                SetText(resourceRewardLabel, UIUtils.ResourceTypeToFontType(daily.ResourceType) + UIUtils.ToCount(daily.Value));
                break;
            // Not for stamps: they are received like items, but aren't stored in the item box.
            case ItemRewardDefinition { CategoryType: not ItemBox.CategoryType.Stamp } definition:
                var item = ItemBox.CreateNewItem(definition.CategoryType, definition.ItemId, definition.Amount);
                itemRewardSprite.SceneObject.SetActive(true);
                itemRewardSprite.SpriteName = item.TexturePath;
                SetText(itemRewardLabel, UIUtils.ToCount(item.Number));
                break;
        }
    }

    private static void SetText(Label label, string text)
    {
        label.SceneObject.SetActive(true);
        label.Text = text;
    }
}

/// <summary>Calls a callback every frame, which updates the progress bar or a label.</summary>
public class QuestCompletionBarUIViewComponent : Component
{
    [TemplateField] private ProgressBar? slider;
    [TemplateField] private Label? label;

    private Action<ProgressBar?, Label?>? updateAction;

    public ProgressBar? Slider => slider;

    public Label? Label => label;

    public void RegisterUpdate(Action<ProgressBar?, Label?> action)
    {
        updateAction = action;
        if (slider.Exists())
            action(slider, label);
    }

    protected override void OnStart()
    {
        slider ??= SceneObject.GetComponent<ProgressBar>();
        updateAction?.Invoke(slider, label);
    }

    protected override void OnUpdate() => updateAction?.Invoke(slider, label);

    protected override void OnDestroy() => Scene.Destroy(SceneObject);
}
