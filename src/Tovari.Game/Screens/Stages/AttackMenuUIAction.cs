/*
 * Offers the kinds of battles on one tab and the current events on the other. The action's
 * constructor tells the view which template to load and registers the buttons; OnPerform then
 * creates the view and sets up the button for the limited-time chapter. On the event tab, the view
 * builds its banner list once the prizes are known, or at once without a network. When the player
 * comes back to the menu, the view asks the action to check the chapter again. The static checks
 * before a battle don't depend on an open menu.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The menu of all battles. Its second tab lists the events.</summary>
public class AttackMenuUIAction : GUISharedViewAction<AttackMenuUIView>
{
    /// <summary>
    /// Set by UpdateLimitedStory alone and read on a tap. Null if no chapter is running or if the
    /// castle's level is too low.
    /// </summary>
    private LimitedStoryChapter? limitedStoryChapter;

    public AttackMenuUIAction(AttackMenuUIView.Tab menuTab)
    {
        // Has to happen before OnPerform calls View.Create, because it adds the template for the
        // chosen tab.
        View.InitializeBeforeCreate(this, menuTab);
        AddButton("SingleStageButton", OnClickedSinglePlayButton);
        AddLockableButton("MultiBattleButton", Castle.IsReleasedFreeBattle, BeforeBattleUIView.OpenFreeBattles);
        AddButton("SideStageButton", OnClickedSideStoryButton);
        // Both conditions are evaluated once, when the menu is constructed; UpdateLimitedStory
        // doesn't refresh them.
        AddLockableButton("TournamentButton", Castle.IsReleasedLeague && OnlineFeatures.AreAvailable, static () => TournamentMainUIAction.CreateAndPerform());
        if (menuTab == AttackMenuUIView.Tab.Normal)
            AddButton("Group2Button", static _ => CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Event, null));
        else
            AddButton("Group1Button", static _ => CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Normal, null));
        // The badge counts chapters of both kinds: 2 limited stories and 1 score event give 3.
        // Raids and prize banners in the event list aren't included.
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.EnableLimitedStageCount,
            LimitedStoryData.GetEnableChapteres(null).Count + ScoreEventStoryData.GetEnableChapteres(null).Count);
    }

    private static Castle Castle => Player.Instance!.Field.Castle!;

    /// <summary>
    /// Checks before a battle that no maintenance is near, that the team is valid and that the player can pay the cost. If a check fails, shows the
    /// player the reason.
    /// </summary>
    /// <param name="callback">Called if all checks succeed, or when the player has bought the missing wheat.</param>
    public static void CheckOrCreate(Player player, SceneObject? sender, Action callback, Action? closePopupCallback, bool ignoreCost)
    {
        // The checks run in this order and stop at the first failure, so the player sees one
        // message at a time. The parameter ignoreCost skips only the last check, not those for
        // maintenance and team.
        if (WarnIfMaintenanceIsNear(closePopupCallback))
            return;
        if (player.HasTeamError())
        {
            new TeamHasErrorUIAction(player, closePopupCallback, -1, isEnableTransition: true).Perform();
            return;
        }
        if (ignoreCost || player.CanAffordBattle())
        {
            callback();
            return;
        }
        var cost = player.GetBattleCost();
        // With a cost of 120 and 50 wheat in store, 70 are missing. The message names the missing
        // amount, while the window also receives the full cost.
        var missing = cost - player.Resources.GetResourceAmountByType(ResourceType.Wheat);
        NeedMoreResourceUIAction.Create(
            player, ResourceType.Wheat, cost, callback, UIStrings.Get("INSUFFICIENT_MANA_MESSAGE", UIUtils.ToAmount(missing)), UIUtils.IconType.Mana,
            UIStrings.Get("MAXIMUM_MANA"), sender, closePopupCallback);
    }

    /// <summary>
    /// Returns whether a maintenance is about to begin, and shows the player a message if so. Battles are refused then, so that nobody pays for a
    /// battle that he can't finish.
    /// </summary>
    public static bool WarnIfMaintenanceIsNear(Action? closePopupCallback = null)
    {
        // The pattern also fails if there is no game logic component, which counts as no
        // maintenance.
        if (GameEnvironment.GetGameLogicComponent() is not { IsMaintenanceCountdown: true })
            return false;
        GameLogicComponent.ShowMaintenanceMessage(closePopupCallback);
        return true;
    }

    /// <summary>Updates the button for the current limited-time chapter, which may begin or end while the menu is open.</summary>
    public void UpdateLimitedStory()
    {
        // A castle below the release level is treated as if no chapter were running; a castle
        // exactly at that level is let in.
        limitedStoryChapter = Player.Instance!.Field.GetCastleLevel() < LimitedStoryData.RELEASE_CASTLE_LEVEL
            ? null
            : LimitedStoryData.GetCurrentChapter();
        // The disabled button still passes on taps, so that OnClickedLimitedStoryButton can
        // explain why nothing opens.
        UpdateProperties([
            new GUIControllerInfo
            {
                Name = "LimitedStageButton",
                Enabled = limitedStoryChapter != null,
                CallDisableButtonEvent = true,
                ClickEvent = OnClickedLimitedStoryButton,
            },
        ]);
        View.UpdateLimitedStory(limitedStoryChapter);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // The constructor doesn't register LimitedStageButton, so this call gives it its first
        // state and its handler.
        UpdateLimitedStory();
    }

    private void AddButton(string name, Action<VKUIElementComponent> onClick) => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = onClick });

    /// <param name="onClick">Called on each tap; shows the reason if the button is locked.</param>
    private void AddLockableButton(string name, bool isOpen, Action onClick)
        => Properties.Add(new GUIControllerInfo { Name = name, Enabled = isOpen, CallDisableButtonEvent = true, ClickEvent = _ => onClick() });

    private void OnClickedSinglePlayButton(VKUIElementComponent button) => CheckAttackMenuUIAction.OpenMainStory(button.SceneObject);

    private void OnClickedSideStoryButton(VKUIElementComponent button)
        => SelectSideStoryAreaUIAction.Open();

    private void OnClickedLimitedStoryButton(VKUIElementComponent button)
    {
        if (limitedStoryChapter == null)
        {
            new NotificationLabelUIAction("ただいま開催されていません。", UIUtils.WARNING_COLOR).Perform();
            return;
        }
        // The area is looked up before the campaign data is requested. The callback may run later,
        // when UpdateLimitedStory may already have set the field to null.
        var area = LimitedStoryData.Instance.GetAreaById(limitedStoryChapter.Id);
        GameLogicComponent.GuaranteeCampaignDataAndExecute(() => new SelectLimitedStoryStageUIAction(area).Perform());
    }
}

/// <summary>
/// The view behind both tabs. They differ in their template, and only the event tab gets a Subview.
/// </summary>
public class AttackMenuUIView : BeforeBattleUIView
{
    public enum Tab : byte
    {
        Normal,
        Event,
    }

    public AttackMenuUIView()
    {
        WindowTitle = "突撃";
        // The arrows do nothing as long as Subview is null, that is, until the list has been
        // created.
        Properties.Add(Button("LeftArrowButton", () => Subview?.OnPressedArrow(-1)));
        Properties.Add(Button("RightArrowButton", () => Subview?.OnPressedArrow(1)));
    }

    public AttackMenuUIAction? Action { get; private set; }

    public Tab SelectedTab { get; private set; }

    /// <summary>
    /// Stays null on the normal tab, and on the event tab until CreateList has run.
    /// </summary>
    public AttackMenuSubview? Subview { get; private set; }

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Other;

    protected override bool IsEnableWindowTitle => true;
    protected override bool IsEnableHeader => true;
    protected override bool IsEnableFooter => true;
    protected override bool UseBasePrefabPath => false;
    protected override bool UseBaseHeader => false;

    public void InitializeBeforeCreate(AttackMenuUIAction action, Tab selectTab)
    {
        (Action, SelectedTab) = (action, selectTab);
        if (selectTab == Tab.Event)
            TemplatePathList.Add(GUITemplatePaths.ATTACK_MENU_SELECT_EVENT);
        else
            TemplatePathList.Add(GUITemplatePaths.ATTACK_MENU_SELECT_NORMAL);
    }

    public void UpdateLimitedStory(LimitedStoryChapter? chapter) => UpdateProperties([
        Visible("Limited", chapter != null),
        Text("LimitedLabel", chapter == null ? "" : UIUtils.GetChapterEndText(chapter.CloseDate)),
    ]);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (SelectedTab != Tab.Event)
            return;
        if (GameLogicComponent.UseNetwork())
            StageClearTimeRankingPrizeCache.Instance.GetStageList(CreateList);
        else
            CreateList(null);
    }

    private void CreateList(Dictionary<int, StageClearTimeRankingPrizeHeaderData>? prizes)
    {
        // The response may arrive after the menu has been closed.
        if (!RootObject.Exists())
            return;
        // Assigned before the handler is attached, because UpdateArrows reads the number of events
        // from this property.
        Subview = new AttackMenuSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, prizes);
        Subview.ViewUpdateEvent += UpdateArrows;
        Subview.Create();
        UpdateProperties([Visible("NoEventsLabel", Subview.ItemInfos.Count == 0)]);
        // Sets the arrows for the first banner, whether or not the list has reported a position
        // yet.
        UpdateArrows(0);
    }

    /// <summary>
    /// The index starts at 0. With three events, index 0 shows only the right arrow, 1 shows both
    /// and 2 only the left one. An empty list shows neither, since 0 + 1 &lt; 0 is false.
    /// </summary>
    private void UpdateArrows(int eventIndex) => UpdateProperties([
        Visible("LeftArrowButton", eventIndex > 0),
        Visible("RightArrowButton", eventIndex + 1 < Subview!.ItemInfos.Count),
    ]);

    protected override void OnReturn()
    {
        base.OnReturn();
        // A chapter may have begun or ended while another screen was open. This refreshes the
        // chapter's button and label but doesn't rebuild the event list.
        Action?.UpdateLimitedStory();
    }
}

/// <summary>
/// Opens the menu directly on its event tab, for example from a news page. The player is read
/// inside the callback, so it is the current one when the campaign data is ready.
/// </summary>
[UIAction(UIActionType.EventUIAction, AllowedInNewsPages = true)]
public class CheckAttackMenuEventUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
        => GameLogicComponent.GuaranteeCampaignDataAndExecute(() => CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Event, sender));
}
