using Tovari.Engine;

namespace Tovari;

/// <summary>The home screen over the player's base, with his resources, notices, and buttons that lead to other screens.</summary>
public partial class BuildMainUIView : GUIFixedView
{
    public const string QUEST_BUTTON_NAME = "QuestButton";
    public const string APPEAL_BANNER_BUTTON_NAME = "AppealBannerButton";

    private const float TIMER_SPAN_SECONDS = 10;

    private readonly Player player = Player.Instance!;
    private SpriteWidget? questButtonUISprite;
    private AppealBannerButtonComponent? appealBannerButtonComponent;

    /// <summary>Number of views with buttons for a selected object, including those that are still closing.</summary>
    private int isBuildingButtonsVisibleCounter;

    /// <summary>Whether <see cref="ShowInternal"/> will be called when the field has been created.</summary>
    private bool isRegisterShowInternal;
    private Field? observedField;

    public BuildMainUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.BUILD_MAIN_GAUGES);
        Properties.Add(Visible("UserNameArea", false));
        Properties.Add(GetNameViewInfo());
        Properties.Add(Visible(NAVIGATION_NAME, false));
        Properties.Add(GetShieldViewInfo());
        Properties.Add(GetCastleLevelViewInfo());
        Properties.Add(GetEventButtonViewInfo());
    }

    /// <summary>Updates the player's name after he has changed it.</summary>
    public void UpdateName() => UpdateProperty(GetNameViewInfo());

    /// <summary>Hides some parts of the screen to make room for the tutorial.</summary>
    public void HideGaugesForTutorial()
        => UpdateProperties(Array.ConvertAll<string, GUIInfo>(
            ["TopLeft", "TopRight", "MiddleRight", "BatchCount"], static name => Visible(name, false)));

    /// <summary>Shows the banners, except during the tutorial.</summary>
    public void CreateAppealBanner()
    {
        if (player.TutorialData.IsNotOver
            || RootObject!.GetComponentInNamedChild<AppealBannerButtonComponent>(APPEAL_BANNER_BUTTON_NAME, includeInactive: true) is not { } banner)
            return;
        appealBannerButtonComponent = banner;
        banner.View = this;
        banner.Show();
    }

    public override void Show()
    {
        if (GameEnvironment.GetGameLogicComponent() is not { IsCreatedField: false } session)
            ShowInternal();
        else if (!isRegisterShowInternal)
        {
            isRegisterShowInternal = true;
            session.WaitForCreateField(RootObject!, ShowInternal);
        }
        if (isOpenedNavigationContents)
            OpenNavigationContents();
    }

    public override void Hide()
    {
        base.Hide();
        StopOpeningQueuedScreens();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        player.QuestData.RefreshQuests(false);
        player.QuestData.OnQuestCompleted += OnQuestCompleted;
        player.QuestData.OnClaimQuestReward += RefreshQuestBadge;
        player.CardAddObservers += OnCardAdded;
        NaviSystem.Instance.ObserveNewCards(player);
        RefreshQuestBadge();
        RefreshShopBadge();
        RefreshCardBadge();
        GUIViewUtils.OnGroupButtonsOpened += OnGroupButtonsOpened;
        GUIViewUtils.OnGroupButtonsClosed += OnGroupButtonsClosed;
        GUIViewUtils.OnPlayedGacha += RefreshEventsAndBanners;
        questButtonUISprite = RootObject!.FindInChildren(QUEST_BUTTON_NAME, includeInactive: true)?.GetComponentInChildren<SpriteWidget>(includeInactive: true);
        ObserveField();
        ObserveResources();
        NaviSystem.Instance.CencelGetNavigation();
        if (!player.TutorialData.IsNotOver)
        {
            var timer = RootObject.AddComponent<VKUITimerComponent>();
            timer.Interval = TIMER_SPAN_SECONDS;
            timer.IntervalEvent += _ =>
            {
                RefreshEventsAndBanners();
                // Updated regularly, because the rewards of limited quests expire with the quest.
                RefreshQuestBadge();
            };
            timer.Activate();
            OpenNavigationContents();
        }
        StartOpeningQueuedScreens();
    }

    protected override void OnDestroyed()
    {
        StopOpeningQueuedScreens();
        base.OnDestroyed();
        StopObservingResources();
        if (observedField != null)
        {
            observedField.AddMapElementObservers -= OnMapElementAdded;
            observedField.CancelCreateMapElementObservers -= OnMapElementCancelled;
        }
        player.QuestData.OnQuestCompleted -= OnQuestCompleted;
        player.QuestData.OnClaimQuestReward -= RefreshQuestBadge;
        player.CardAddObservers -= OnCardAdded;
        GUIViewUtils.OnGroupButtonsOpened -= OnGroupButtonsOpened;
        GUIViewUtils.OnGroupButtonsClosed -= OnGroupButtonsClosed;
        GUIViewUtils.OnPlayedGacha -= RefreshEventsAndBanners;
    }

    /// <summary>Called by <see cref="Show"/> as soon as the field has been created.</summary>
    private void ShowInternal()
    {
        base.Show();
        StartOpeningQueuedScreens();
        RefreshShopBadge();
        RefreshCardBadge();
        isRegisterShowInternal = false;
        ObserveField();
    }

    private void ObserveField()
    {
        if (observedField != null)
            return;
        observedField = player.Field;
        observedField.AddMapElementObservers += OnMapElementAdded;
        observedField.CancelCreateMapElementObservers += OnMapElementCancelled;
    }

    /// <summary>Updates the event button and the banners for the current events, card draws and castle level.</summary>
    private void RefreshEventsAndBanners()
    {
        UpdateProperties([GetEventButtonViewInfo()], ignoreEnableProperty: true);
        if (appealBannerButtonComponent.Exists())
            appealBannerButtonComponent.Show();
    }

    /// <summary>Returns the visibility of the shield. Without a server, it is hidden, because nobody attacks the player.</summary>
    private GUIViewInfo GetShieldViewInfo()
        => Visible("Progress Bar(Shield)", GameLogicComponent.UseNetwork() && player.Field.Castle!.IsReleasedFreeBattle);

    private GUIViewInfo GetCastleLevelViewInfo() => Text("CastleLevelLabel", $"城レベル{UIUtils.GetDisplayLevel(player.Field.Castle!)}");

    /// <summary>
    /// Returns the visibility of the event button. It is visible if the menu of battles is available, and there is an event that the castle is large
    /// enough for.
    /// </summary>
    private GUIViewInfo GetEventButtonViewInfo() => Visible("EventButton", CheckAttackMenuUIAction.IsPerformAttackMenuUI(player)
        && (ScoreEventStoryData.GetEnableChapteres(player).Count > 0
            || LimitedStoryData.GetEnableChapteres(player).Count > 0 || AllStoryData.Wrapper.HasReleasedList(player)));

    private GUIViewInfo GetNameViewInfo() => PlainText("NameLabel", player.Name);

    private void OnMapElementAdded(MapElement element)
    {
        RefreshShopBadge();
        if (player.Field.Castle != null)
            UpdateProperties([GetShieldViewInfo(), GetCastleLevelViewInfo()]);
        if (element is Castle)
            RefreshEventsAndBanners();
    }

    private void OnMapElementCancelled(MapElement element) => RefreshShopBadge();

    private void OnQuestCompleted(Quest quest) => RefreshQuestBadge();

    private void OnCardAdded(Player owner, CardType type) => RefreshCardBadge();

    private void RefreshQuestBadge() => BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.QuestReward, player.QuestData.TotalRewardCount);

    private void RefreshCardBadge()
    {
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.NewCardCount, player.GetNewCardCount());
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.EvolutionCardCardCount, player.GetEvolvableCardCount());
    }

    private void RefreshShopBadge()
    {
        if (GameEnvironment.GetGameLogicComponent() is not { IsBuildMode: true } session || player.Field.Castle == null)
            return;
        var count = player.Field.GetCanPurchasableBuildingCount(static _ => true, session.CurrentServerTime);
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.CanPurchasableBuildingCount, count);
    }

    /// <summary>Hides the advice and, if the row of buttons is long, the quest button.</summary>
    private void OnGroupButtonsOpened(SceneObject? leftButton)
    {
        isBuildingButtonsVisibleCounter++;
        SetVisible(NAVIGATION_NAME, false);
        // Can also show the quest button again, because a short row may open before an earlier, long one closes.
        SetVisible(QUEST_BUTTON_NAME, leftButton?.GetComponentInChildren<SpriteWidget>() is not { } left || LeavesRoomForQuestButton(left));
    }

    /// <summary>Returns whether the row of buttons covers at most a quarter of the quest button.</summary>
    private bool LeavesRoomForQuestButton(SpriteWidget leftButton)
    {
        if (!questButtonUISprite.Exists())
            return true;
        var edge = questButtonUISprite.Transform.WorldToLocalPoint(leftButton.Transform.Position).X - leftButton.Width / 2f;
        return edge >= questButtonUISprite.Width / 4f;
    }

    private void OnGroupButtonsClosed()
    {
        if (--isBuildingButtonsVisibleCounter > 0)
            return;
        SetVisible(QUEST_BUTTON_NAME, true);
        if (isOpenedNavigationContents)
            OpenNavigationContents();
        else
            CloseNavigationContents();
    }

    private void SetVisible(string name, bool isVisible) => UpdateProperties([Visible(name, isVisible)], ignoreEnableProperty: true);
}
