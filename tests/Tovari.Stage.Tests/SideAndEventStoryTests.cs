/*
 * Drives the side story, limited story, raid and score event screens through their UI actions and
 * checks the views, the player and the session afterwards. A typical test sets owned cards, stage
 * results or the server time, performs an action, calls Step so that the views can follow, then
 * clicks objects by name and reads their texts. The helpers at the end open the side story box and
 * find its cards and buttons in the current scene. Player, session, master data and the list of
 * created views are shared, so the tests belong to one collection, which xUnit doesn't run in
 * parallel with itself.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Tests the side stories of single characters, and the stories and events that are open for a limited time.</summary>
[Collection("Shared state")]
public sealed class SideAndEventStoryTests : SessionTest
{
    /// <summary>
    /// The first card of a character whose second card has the next id. Dividing by 100 gives the
    /// part that both share: 4000601 and 4000602 both become 40006.
    /// </summary>
    private const int TomrelCardId = 4000601;

    /// <summary>A card without a side story.</summary>
    private const int VolunteersCardId = 9100101;

    /// <summary>
    /// Read again at each use, so that a test works with the current instance and not with one kept
    /// from earlier.
    /// </summary>
    private static Player Player => Player.Instance!;

    /// <summary>The screen of an event wouldn't open without its background.</summary>
    [Fact]
    public void Every_event_has_its_pictures()
    {
        IEventMaster[] events = [.. Master<ScoreEventStoryChapter>.GetList(), .. Master<RaidBossEventMaster>.GetList()];
        // A limited story adds only its menu banner, while an event adds five pictures, including
        // the banner for the time after its end. Two events would give ten paths.
        IEnumerable<string> paths = [
            .. Master<LimitedStoryChapter>.GetList().Select(UIUtils.GetMenuBannerPath),
            .. events.SelectMany(static e => (string[])[
                UIUtils.GetBackgroudTexturePath(e), UIUtils.GetMainCharaterTexturePath(e), UIUtils.GetAppealBannerPath(e), UIUtils.GetMenuBannerPath(e),
                UIUtils.GetUIBasePath(e) + "menu_banner_end.png",
            ]),
        ];
        // The filter runs over the paths and not over the loaded textures, so a failure shows
        // which picture is missing.
        Assert.DoesNotContain(paths, static path => Resources2.Load<Texture>(path, allowNull: true) == null);
    }

    [Fact]
    public void Each_limited_story_has_a_different_map_background()
    {
        // The maps are opened and closed one after another, so that Last() finds the one that
        // belongs to the current area.
        var backgrounds = LimitedStoryData.Instance.Areas.ConvertAll(static area =>
        {
            new SelectLimitedStoryStageUIAction(area).Perform();
            var map = GUIView.CreatedViews.OfType<SelectLimitedStoryStageUIView>().Last();
            var background = map.RootObject!.GetComponentInNamedChild<TextureWidget>("Map", includeInactive: true)!.Texture;
            map.Close();
            return background;
        });
        // Distinct values alone aren't enough: a single area without a background would give one
        // null, which is still different from all the others.
        Assert.DoesNotContain(null, backgrounds);
        Assert.Distinct(backgrounds);
    }

    [Fact]
    public void Side_story_box_shows_the_card_of_the_latest_open_stage()
    {
        // The player has both cards of one character, plus a card that must add nothing to the box
        // because it has no side story.
        Player.GotCardTypeIdList.Clear();
        Player.GotCardTypeIdList.AddRange([TomrelCardId, TomrelCardId + 1, VolunteersCardId]);
        // The box lists the card of each chapter, even for characters that the player never had.
        // Both sides are sorted by id because the order of the box doesn't matter here.
        Assert.Equal(Master<SideStoryChapter>.GetList().Select(static chapter => chapter.CardId).Order(), GetDisplayedCardTypeIds(OpenSideStoryBox()).Order());

        // A victory in the first stage opens the second one, whose card then represents the character.
        Player.StageResults.Overwrite(10011, new(1, null));
        // The filter keeps whatever card stands for the character, so the single result proves
        // that 4000602 has replaced 4000601 and isn't shown beside it.
        Assert.Equal([TomrelCardId + 1], GetDisplayedCardTypeIds(OpenSideStoryBox()).Where(static type => type / 100 == TomrelCardId / 100));
    }

    [Fact]
    public void Side_story_box_sorts_characters_by_the_level_of_the_players_cards()
    {
        // The box still shows the character's first card, because the story of the second one isn't open yet.
        Player.AddCard(Card.CreateByLevel(Player.Id, 0, Master<CardType>.Get(TomrelCardId + 1), 12, 0), ResourceChangeReason.UNKNOWN);
        var box = OpenSideStoryBox();
        // The card must not be first before sorting, or the same check after the click would prove
        // nothing.
        Assert.NotEqual(TomrelCardId, GetDisplayedCardTypeIds(box)[0]);
        FindButton("OrderButton").Click();
        Step(0.1f);
        FindButton("SortTypeButton_Level").Click();
        // The same box is read again without being reopened, so the click must have sorted the
        // list in place.
        Assert.Equal(TomrelCardId, GetDisplayedCardTypeIds(box)[0]);
        // The label means "level 12". That is the level of the second card, added above, although
        // the first card is displayed: the level is found by character and not by the exact card.
        Assert.Contains(FindCardButton(TomrelCardId).SceneObject.GetComponentsInChildren<Label>(), static label => label.Text == "レベル12");
    }

    [Fact]
    public void Side_stories_open_only_for_characters_that_the_player_has_owned()
    {
        Player.GotCardTypeIdList.Clear();
        Player.GotCardTypeIdList.Add(TomrelCardId);
        OpenSideStoryBox();
        // This card belongs to a character that the player has never owned. It is in the box all
        // the same, but a click on it must not open a stage map.
        FindCardButton(5000101).Click();
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is SelectSideStoryStageUIView);

        FindCardButton(TomrelCardId).Click();
        Step(0.1f);
        // The first stage is already selected when the map opens, and owning the character's first
        // card is enough to start it.
        Assert.Equal(("折れた木剣", true), (GetText("StoryName"), FindButton("Start_Button").IsEnabled));
        FindButton("Story2").Click();
        // The text asks the player to clear the stage of episode 1. This condition is reported
        // first, although the second card is missing as well.
        Assert.Equal(("1話のステージをクリアしてください", false), (GetText("ReleaseConditionLabel"), FindButton("Start_Button").IsEnabled));
        // After a victory in the first stage, only the character's second card is missing.
        Player.StageResults.Overwrite(10011, new(1, null));
        new SelectSideStoryStageUIAction(SideStoryData.Instance.GetAreaById(1001), Player.GotCardTypeIdList, null).Perform();
        Step(0.1f);
        FindButton("Story2").Click();
        // The text says that the character isn't trained enough, so the reported condition has
        // moved on from the previous stage to the card.
        Assert.Equal("見習い剣士トムレルの練度が不足しています", GetText("ReleaseConditionLabel"));
    }

    [Theory]
    [InlineData(10011, CampaignData.StageCategory.SideStory)]
    [InlineData(20011, CampaignData.StageCategory.LimitedStory)]
    public void Side_and_limited_story_battles_return_to_their_stage_map(int stageId, CampaignData.StageCategory category)
    {
        // The area is looked up from the stage id, and the same area is expected again after the
        // battle.
        var area = AllStoryData.GetAreaByStageId(stageId);
        if (category == CampaignData.StageCategory.SideStory)
            new SelectSideStoryStageUIAction(area, Player.GotCardTypeIdList, null).Perform();
        else
            new SelectLimitedStoryStageUIAction(area).Perform();
        Step(0.1f);
        FindButton("Start_Button").Click();
        WaitForBattleField();
        // In a battle against a stage, the session's target user holds the stage id instead of the
        // id of another player.
        Assert.Equal((stageId, category), (session.TargetUser, session.SingleStageInfo!.Stage.stageCategory));

        // Simulates a message that waits for the home screen, for example that there was no room for all rewards.
        session.FinishBuildMainUIOnlyOnceObservers += static () => GameLogicComponent.TryShowMessageBox("", "");
        session.ReturnToSelectStageUI(Player, 0);
        // Both conditions are needed: the session must have left the battle, and the stage map
        // must have been created.
        WaitUntil(() => session.IsBuildMode && GUIView.CreatedViews.Any(static view => view is SelectStageBaseUIView));
        Assert.Equal(area, GUIView.CreatedViews.OfType<SelectStageBaseUIView>().Last().Area);
        Step(1);
        // The waiting message must neither be lost nor keep the map from opening, although the
        // player returns to the map and not to the plain home screen.
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView { Visible: true });
    }

    [Fact]
    public void A_map_locks_the_stages_that_the_player_has_not_reached()
    {
        Player.StageResults.Overwrite(101, new(1, null));
        new SelectStageUIAction(101).Perform();
        Step(0.1f);
        // A lock that isn't found counts as open. Stage 1 has been won and stage 2 follows it, so
        // only 3 and 4 have a lock.
        Assert.Equal([false, false, true, true], Enumerable.Range(1, 4).Select(static n => Scene.Find("Story_Icon_Lock" + n) != null));
    }

    [Fact]
    public void Battle_cannot_start_after_its_chapter_has_closed()
    {
        var area = LimitedStoryData.Instance.GetAreaById(2001);
        new SelectLimitedStoryStageUIAction(area).Perform();
        Step(0.1f);
        // Gives the open map a copy of its area that closes at the current server time. The
        // chapter thus ends while the player is looking at it, and the shared story data stays
        // unchanged.
        GUIView.CreatedViews.OfType<SelectStageBaseUIView>().Last().Area = new(area.AreaId, area.Name, area.Stages, area.ReleaseDateTime, TimeService.GetCurrentServerTime());
        FindButton("Start_Button").Click();
        // The click must have no effect on the mode: the session stays in build mode, and no move
        // to a battle has begun.
        Assert.True(session.IsBuildMode);
        Assert.False(BeforeBattleUIView.IsMoveBattle);
    }

    [Fact]
    public void Raid_recovery_item_is_visible_until_the_raid_ends()
    {
        Player.Field.OverwriteMapElement(Player.Field.Castle!, 8, Player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UtcNow);
        var recoveryItem = Master<ResourceRecoveryItemType>.GetList().First(static type => type.ResourceType == ResourceType.RaidBossEventResource);
        // The item refers to its raid by id in IntParam1.
        var raid = Master<RaidBossEventMaster>.Get(recoveryItem.IntParam1);
        Assert.True(IsVisible(raid.EndDate.AddSeconds(-1)));
        // The end itself no longer belongs to the raid: the item is visible one second before it
        // and hidden exactly at that time.
        Assert.False(IsVisible(raid.EndDate));

        bool IsVisible(DateTime now)
        {
            // The time is set before a new item is asked, so that each call is judged by its own
            // moment.
            session.CurrentServerTime = now;
            return new ResourceRecoveryItem(recoveryItem.Id, 1).IsVisible;
        }
    }

    [Fact]
    public void Stages_can_be_looked_up_while_another_thread_reloads_them()
    {
        // Reloads all stories again and again, so that the lookups below meet the data in as many
        // moments of a reload as possible. An exception in this thread would end the whole test
        // process.
        var reloadThread = new Thread(static () =>
        {
            for (var start = 0; start < 3000; start++)
                AllStoryData.CreateAll();
        });
        reloadThread.Start();
        while (reloadThread.IsAlive)
        {
            // One stage each of the main, side and limited stories. A lookup that saw half-loaded
            // data would fail or return another stage.
            foreach (var stageId in (int[])[101, 10011, 20011])
                Assert.Equal(stageId, AllStoryData.GetStageById(stageId).id);
        }
    }

    [Fact]
    public void Unread_event_stories_are_marked_until_the_event_closes()
    {
        // The chapter that closes last is needed: at its closing date the others are closed too,
        // so none of them can keep the unread mark alive.
        var chapter = Master<ScoreEventStoryChapter>.GetList().MaxBy(static chapter => chapter.CloseDate)!;
        var badge = new SceneObject("Badge").AddComponent<BatchCountComponent>();
        badge.BatchTypes = [NotifyCountType.UnreadEventStoryCount];
        Step(0.1f);
        // One day before the earliest release no event has begun, so there is nothing to count and
        // the badge must be hidden.
        session.CurrentServerTime = Master<ScoreEventStoryChapter>.GetList().Min(static chapter => chapter.ReleaseDate).AddDays(-1);
        session.UpdateUnreadEventStoryCount();
        Assert.False(badge.SceneObject.ActiveSelf);
        // The stories stay readable after the end of the battles, from EndDate until CloseDate, so
        // the badge must be shown at this time.
        session.CurrentServerTime = chapter.EndDate;
        session.UpdateUnreadEventStoryCount();
        Assert.True(badge.SceneObject.ActiveSelf);
        Assert.True(StoryUIUtils.HasUnreadLimitedStory(Player, session));
        session.CurrentServerTime = chapter.CloseDate;
        // This check follows the server time without another update of the count. The closing date
        // itself already counts as closed.
        Assert.False(StoryUIUtils.HasUnreadLimitedStory(Player, session));
    }

    [Fact]
    public void Continuing_an_interrupted_course_costs_again_and_is_impossible_after_the_event()
    {
        var chapter = Master<ScoreEventStoryChapter>.GetList().MaxBy(static chapter => chapter.CloseDate)!;
        // One day before the end, courses can still be started and paid for.
        session.CurrentServerTime = chapter.EndDate.AddDays(-1);
        session.StoryDatabase!.Read(StoryCategory.LIMITED, chapter.PrologueStoryId, isEpilogue: false);
        // Simulates the return from a battle, with a message that must appear after the event's screen has opened.
        SoundManager.Create();
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE_RESULT, false, false);
        Step(5);
        session.FinishBuildMainUIOnlyOnceObservers += static () => GameLogicComponent.TryShowMessageBox("", "");
        // The callback opens the event's screen once the session has returned to build mode. The
        // message registered above has to wait for it.
        session.ReturnToBuildMode(false, () => ScoreEventMainUIAction.CreateAndPerform(chapter.Id, isAfterBattle: false, isShowRule: false, null));
        WaitUntil(static () => GUIViewNGUI.GetFirstView<ScoreEventMainUIView>() != null && !Loader.IsLoading);
        Step(1);
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        ScoreEventPlayer player = null!;
        ScoreEventPlayerCache.Instance.GetData(chapter.Id, found => player = found!);
        // Shortly before the server's maintenance, the player can't pay for a battle, because he couldn't begin it.
        session.IsMaintenanceCountdown = true;
        Click<ScoreEventMainUIView>("Course1_Button");
        Step(0.5f);
        Assert.Null(GUIViewNGUI.GetFirstView<ScoreEventPayCostPopupView>());
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        session.IsMaintenanceCountdown = false;
        Click<ScoreEventMainUIView>("Course1_Button");
        Step(0.5f);
        // The countdown now starts while the payment dialog is already open, so confirming the
        // payment needs a check of its own, separate from the one for opening the dialog.
        session.IsMaintenanceCountdown = true;
        Click<ScoreEventPayCostPopupView>("OkButton");
        Step(0.5f);
        // Neither of the two refused attempts may have taken anything.
        Assert.Equal(ScoreEventPlayer.RESOURCE_MAX, player.ChallengeResource.Amount);
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        session.IsMaintenanceCountdown = false;
        Click<ScoreEventMainUIView>("Course1_Button");
        Step(0.5f);
        Click<ScoreEventPayCostPopupView>("OkButton");
        Step(0.5f);
        // Without the countdown the payment succeeds: it takes one unit and starts a course of
        // rank C.
        Assert.Equal((ScoreEventPlayer.RESOURCE_MAX - 1, ScoreEventCourseRank.C), (player.ChallengeResource.Amount, player.CurrentCourseResult!.Rank));

        // Puts the course into the interrupted state without playing a battle, so that the event's
        // screen offers to continue it.
        player.CurrentCourseResult.MarkAsAbandoned();
        GUIStackableView.BackWindow();
        Step(1);
        Click<ScoreEventMainUIView>("Continue_Button");
        Step(0.5f);
        Click<ScoreEventPayCostPopupView>("OkButton");
        Step(0.5f);
        // Continuing costs a second unit, which makes two in all, and the payment clears the mark
        // of the interruption.
        Assert.Equal((ScoreEventPlayer.RESOURCE_MAX - 2, false), (player.ChallengeResource.Amount, player.CurrentCourseResult.IsNeedContinue));

        // If the event ends before the player confirms the battle, a message appears.
        session.CurrentServerTime = chapter.EndDate;
        var confirmation = GUIViewNGUI.GetFirstView<ScoreEventConfirmBattlePopupView>()!.RootObject!;
        // No stage of this course has been won yet, so none of the three places may show a medal.
        Assert.DoesNotContain([1, 2, 3], stage => confirmation.FindInChildren($"Progress_{stage}_Medal") != null);
        Click<ScoreEventConfirmBattlePopupView>("AttackButton");
        Step(0.5f);
        // The text says that the event has already ended.
        Assert.Contains("既に終了しています", Message);
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        Step(0.5f);
        var buttons = GUIViewNGUI.GetFirstView<ScoreEventMainUIView>()!.RootObject!;
        // Back on the event's screen, the player can neither start a course nor refill the
        // resource.
        Assert.All(["Course1_Button", "ChallengeResourcePlusButton"], name => Assert.False(buttons.FindInChildren(name)!.GetComponent<VKUIButtonComponent>()!.IsEnabled));
    }

    [Fact]
    public void Payment_dialogs_of_a_score_event_close_when_it_ends()
    {
        var chapter = Master<ScoreEventStoryChapter>.GetList().MaxBy(static chapter => chapter.CloseDate)!;
        session.CurrentServerTime = chapter.EndDate.AddDays(-1);
        ScoreEventPlayer player = null!;
        // The player is used right after this call, so the callback must already have run when
        // GetData returns.
        ScoreEventPlayerCache.Instance.GetData(chapter.Id, found => player = found!);
        player.StartCourse(ScoreEventCourseRank.C, 777);
        ScoreEventSelectUseItemPopupAction.CreateAndPerform(player, null, null);
        ScoreEventRecoverCostPopupAction.CreateAndPerform(player, null, null);
        ScoreEventPayCostPopupAction.CreateAndPerform(player, ScoreEventCourseRank.C, isContinue: false, null);
        Step(0.5f);
        // Makes sure that all three dialogs are really open. Otherwise the check for an empty list
        // below could pass without anything having been closed.
        Assert.Equal(3, GUIView.CreatedViews.OfType<GUIPopupView>().Count());
        session.CurrentServerTime = chapter.EndDate;
        // Nothing is clicked here: the dialogs must notice the new server time by themselves.
        Step(1);
        Assert.Empty(GUIView.CreatedViews.OfType<GUIPopupView>());
        // Dialogs that open after the end of the event are closed, too.
        ScoreEventSelectUseItemPopupAction.CreateAndPerform(player, null, null);
        Step(1);
        Assert.Empty(GUIView.CreatedViews.OfType<GUIPopupView>());
    }

    [Fact]
    public void Score_event_battle_uses_the_course_seed_and_earns_points_and_prizes()
    {
        const int MATERIAL = 80000104;
        var chapter = Master<ScoreEventStoryChapter>.GetList().MaxBy(static chapter => chapter.CloseDate)!;
        session.CurrentServerTime = chapter.EndDate.AddDays(-1);
        ScoreEventPlayer player = null!;
        ScoreEventPlayerCache.Instance.GetData(chapter.Id, found => player = found!);
        // The seed 777 is given to the course here and must be found again in the battle's seed
        // below.
        player.StartCourse(ScoreEventCourseRank.C, 777);
        var stage = AllStoryData.GetStageById(player.GetCurrentStory()!.Id);
        session.SingleStageInfo = new(stage, [], null, default);
        PrepareStage(stage.id);
        // The battle's seed is the course's seed plus the stage's subId. A stage with subId 1
        // would get 778, so the stages of a course differ but can be repeated.
        Assert.Equal((777 + stage.subId, chapter.Id), (session.RngSeed, session.Field!.EventId));

        // After two seconds of the battle (100 frames), the bonus buildings must still be marked.
        var battle = DeployAllCards();
        // Counted from the field's data before the battle runs, to be compared with the marks that
        // are drawn later.
        var bonuses = session.Field.MapElements.Count(session.Field.IsBonusMapElement);
        while (battle.Scheduler.GameTime < 100)
            battle.LogicUpdate();
        Step(0.1f);
        // At least one bonus building is required, because zero buildings and zero marks would
        // also be equal.
        Assert.InRange(bonuses, 1, int.MaxValue);
        Assert.Equal(bonuses, session.FieldObject!.GetComponentsInChildren<SpriteRenderer>().Count(static it => it.Sprite?.Name == "mark_bonus"));

        // A prize for the first point, so that any positive score earns it. The chapter is shared
        // master data, which is why the entry is removed again after the battle.
        chapter.PointPrizes[1] = [ItemSet.CreateByItemBoxItem(ItemBox.CategoryType.EvolutionMaterial, MATERIAL, 7)];
        DestroyAllBuildings(battle);
        chapter.PointPrizes.Remove(1);
        Assert.True(player.TotalEventPoint > 0 && battle.BattleResult.ScoreEventTotalScore > 0);
        // The count is read from a user returned by LoadUser and not from the player in memory. It
        // must be exactly 7, so the prize may be given only once.
        Assert.Equal(7, session.LoadUser().ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, MATERIAL));
    }

    [Fact]
    public void Current_clear_time_prizes_are_listed_after_events_of_the_same_day()
    {
        var now = TimeService.GetCurrentServerTime();
        var opened = Master<LimitedStoryChapter>.Get(2001).ReleaseDate;
        StageClearTimeRankingPrizeHeaderData CreatePrize(DateTime start, DateTime end) => new() { DisplayStartTimestamp = start, SnapshotTimestamp = end };
        // Limited stories require a castle of level 2.
        Player.Field.Castle!.ForceChangeState(BuildingState.Upgrading);
        // The upgrade is completed directly, after the castle has been put into the upgrading
        // state, so the test needn't wait for it.
        Player.Field.Castle.CompleteUpgrade(Player);
        new AttackMenuUIAction(AttackMenuUIView.Tab.Event).Perform();
        Step(0.1f);
        var menu = GUIView.CreatedViews.OfType<AttackMenuUIView>().Single();
        // The keys are stage ids. 101 began together with the limited story, 102 begins now, 103
        // ends at this very moment and 104 begins only tomorrow, so just the first two are
        // current.
        var list = new AttackMenuSubview(menu, null, new()
        {
            [101] = CreatePrize(opened, now.AddDays(1)),
            [102] = CreatePrize(now, now.AddDays(1)),
            [103] = CreatePrize(opened, now),
            [104] = CreatePrize(now.AddDays(1), now.AddDays(2)),
        });
        var stories = Master<LimitedStoryChapter>.GetList().Select(static chapter => (chapter.Id, true));
        var raids = Master<RaidBossEventMaster>.GetList().Select(static raid => (raid.Id, true));
        // 101 comes after the stories that opened at the same time, and 102 follows because it
        // began later. 102 is listed but not enabled, while 103 and 104 are missing.
        Assert.Equal([(3001, true), .. stories, (101, true), (102, false), .. raids], list.ItemInfos.Select(static info => (info.id, info.enable)));
    }

    [Theory]
    [InlineData(101)]
    [InlineData(10011)]
    [InlineData(20011)]
    public void Clear_time_prize_banner_opens_the_clear_times_of_its_stage(int stageId)
    {
        // The side story among the three cases needs a card of its character.
        Player.GotCardTypeIdList.Add(TomrelCardId);
        var banner = UIUtils.AddTemplate(new SceneObject("Banners").Transform, GUITemplatePaths.ATTACK_MENU_SCROLL_ITEM_CLEARTIME)
            .GetComponent<AttackMenuClearTimeRankingPrizeScrollItemComponent>()!;
        // The time is one millisecond before midnight, and the banner must round it up: 2030/05/01
        // 23:59:59.999 is shown as 2030/05/02 00:00. It is built as local time and then converted,
        // so the expected text is the same in every time zone.
        banner.Show(
            new(ScrollItemInfo.ItemType.StageClearTimeRankingPrize, null, default, null, stageId, enable: true),
            new() { SnapshotTimestamp = new DateTime(2030, 5, 1, 23, 59, 59, 999, DateTimeKind.Local).ToUniversalTime() });
        Assert.Equal("集計日時：2030/05/02 00:00", GetText("EndDate"));
        Assert.EndsWith(" " + AllStoryData.GetStageById(stageId).name, GetText("StageTitle"));

        banner.button.Click();
        Step(0.1f);
        var stages = GUIView.CreatedViews.OfType<SelectStageBaseUIView>().Last();
        // The banner must lead to the area of its own stage and open the tab with the clear times
        // first.
        Assert.Equal((AllStoryData.GetAreaByStageId(stageId), SelectStageBaseUIView.RewardTab.ClearTime), (stages.Area, stages.FirstTab));

        // A new card of the hero changes the list of characters below the stages. That must not open the stages again.
        Player.StageResults.Overwrite(10011, new(1, null));
        Player.GotCardTypeIdList.Add(TomrelCardId + 1);
        // Going back returns to the screen below, whose list of characters has changed in the
        // meantime.
        stages.Back();
        Step(1);
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is SelectStageBaseUIView);
    }

    /// <summary>The box shows one card for each character instead of the player's own cards, so a long press opens no details.</summary>
    [Fact]
    public void Side_story_box_does_not_mention_a_long_press()
        => Assert.DoesNotContain(OpenSideStoryBox().RootObject!.GetComponentsInChildren<Label>(), static label => label.Text?.Contains("長押し") == true);

    /// <summary>
    /// Each call opens a new box, and earlier ones may still be in the list of created views, so
    /// the last one is returned.
    /// </summary>
    private SelectSideStoryAreaUIView OpenSideStoryBox()
    {
        SelectSideStoryAreaUIAction.Open();
        Step(0.1f);
        return GUIView.CreatedViews.OfType<SelectSideStoryAreaUIView>().Last();
    }

    /// <summary>
    /// The ids are in the order of display, so index 0 is the card that the player sees first.
    /// </summary>
    private static int[] GetDisplayedCardTypeIds(SelectSideStoryAreaUIView box) => [.. box.Subview!.InventoryBoxElements.Select(static card => card!.Type.Id)];

    private static VKUIDelayLoadButtonComponent FindCardButton(int typeId)
    {
        var list = GUIView.CreatedViews.OfType<SelectSideStoryAreaUIView>().Last().Subview!;
        // The cards and their scene objects are in two lists with the same order, so the index of
        // a card also finds its button. For a card that isn't shown the index is -1, and the
        // access fails.
        return list.ObjectList[list.InventoryBoxElements.FindIndex(card => card!.Type.Id == typeId)].GetComponent<VKUIDelayLoadButtonComponent>()!;
    }

    /// <summary>
    /// Finds the button by the name of its scene object. A missing object or component makes the
    /// test fail as soon as the button is used.
    /// </summary>
    private static VKUIButtonComponent FindButton(string name) => Scene.Find(name)!.GetComponent<VKUIButtonComponent>()!;
}
