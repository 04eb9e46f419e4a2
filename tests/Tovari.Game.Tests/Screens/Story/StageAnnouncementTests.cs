/*
 * Checks when popups for new stages, side stories and battle tips appear, and how often. The Check
 * methods of NewOpenedStageNews decide whether a stage is announced and make its popup wait;
 * BuildMainUIView.StartAutoPerform then lets it appear. The stage is recorded on the player, so
 * the tests compare the player's data with what was shown. Battle tips keep their state in a file
 * instead, which a new SummaryPopupStatus reads.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class StageAnnouncementTests : OnlineTest
{
    [Fact]
    public void New_stage_is_announced_once_and_can_be_opened()
    {
        var player = Player.Instance!;
        Assert.False(NewOpenedStageNews.Instance.CheckSingleStagePopup());
        // No stage of the main story is announced before the player begins to upgrade his castle for the first time.
        player.Field.Castle!.ForceChangeState(BuildingState.Upgrading);
        // A stage of the main story is announced only if the player can pay for a battle.
        var wheat = player.Resources.Wheat;
        // One unit of wheat below the battle cost is still too little; the exact cost is enough.
        wheat.SetAmount(player.GetBattleCost() - 1);
        Assert.False(NewOpenedStageNews.Instance.CheckSingleStagePopup());
        wheat.SetAmount(player.GetBattleCost());
        // Read before the popup appears, because the player's last opened stage is compared with
        // it afterwards.
        var stage = player.GetNewSinglePlayerStageId();
        Assert.True(NewOpenedStageNews.Instance.CheckSingleStagePopup());
        // The repeated check is false here while the popup still waits, and again below after it
        // was shown.
        Assert.False(NewOpenedStageNews.Instance.CheckSingleStagePopup());
        BuildMainUIView.StartAutoPerform();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NewOpenedStageNewsUIView>() != null);
        Assert.Equal(stage, player.LastOpenedSingleStageId);
        Assert.False(NewOpenedStageNews.Instance.CheckSingleStagePopup());

        // Continues without a server, because the map would need responses that the simulated server doesn't send.
        session.VokSettings.UseNetWork = false;
        Click<NewOpenedStageNewsUIView>("OkButton");
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NewOpenedStageNewsUIView>() == null);
        Assert.NotNull(GUIViewNGUI.GetFirstView<SelectStageUIView>());
    }

    [Fact]
    public void New_stage_without_a_reward_card_is_announced_with_the_default_card()
    {
        var stage = SinglePlayerData.GetCampaignByStageId(101)!;
        var reward = stage.RewardCardTypeId;
        // An id of 0 means that the stage has no reward card.
        stage.RewardCardTypeId = 0;
        try
        {
            new NewOpenedStageNewsUIAction(stage.Id, static () => { }).Perform();
        }
        finally
        {
            // The campaign data is shared, so later tests would otherwise see the stage without
            // its card.
            stage.RewardCardTypeId = reward;
        }
        Assert.Equal(Master<CardType>.Get(4001604).Name, GetText("CardName"));
    }

    [Fact]
    public void New_side_stage_counts_as_announced_only_after_its_popup_was_shown()
    {
        var player = Player.Instance!;
        player.Field.Castle!.ForceChangeState(BuildingState.Upgrading);
        var hero = Master<CardType>.Get(4000601);
        var stage = SideStoryData.Instance.GetStageIdByCardType(hero);
        // Simulates a stage that was announced earlier. It is removed again below so that the next
        // check can succeed.
        player.OpenedSideStageIdList.Add(stage);
        Assert.False(NewOpenedStageNews.Instance.CheckSideStagePopup(hero));
        player.OpenedSideStageIdList.Remove(stage);
        Assert.True(NewOpenedStageNews.Instance.CheckSideStagePopup(hero));
        // The next stage of the card's side story is locked until the player has won the first one.
        player.GotCardTypeIdList.Add(hero.NextCardType()!.Id);
        Assert.False(NewOpenedStageNews.Instance.CheckSideStagePopup(hero.NextCardType()!));
        // The successful check has only made the popup wait; the stage enters the list when the
        // popup appears.
        Assert.DoesNotContain(stage, player.OpenedSideStageIdList);
        BuildMainUIView.StartAutoPerform();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NewOpenedStageNewsUIView>() != null);
        Assert.Contains(stage, player.OpenedSideStageIdList);
    }

    [Fact]
    public void Side_stories_are_explained_once()
    {
        NewOpenedStageNews.Instance.ShowSideStageSummaryPopup();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NewOpenedSideStageSummaryUIView>() != null);
        var view = GUIViewNGUI.GetFirstView<NewOpenedSideStageSummaryUIView>()!;
        Assert.True(view.Subview!.ContentsCount > 1);
        // The first page has nothing to its left, so this arrow is hidden and the search has to
        // include inactive objects.
        Assert.False(view.RootObject!.FindInChildren("LeftArrowButton", includeInactive: true)!.ActiveSelf);
        Assert.True(view.RootObject.FindInChildren("RightArrowButton", includeInactive: true)!.ActiveSelf);

        view.Close();
        Step(1);
        NewOpenedStageNews.Instance.ShowSideStageSummaryPopup();
        Step(1);
        Assert.Null(GUIViewNGUI.GetFirstView<NewOpenedSideStageSummaryUIView>());
    }

    [Fact]
    public void Battle_tips_are_shown_once_a_day()
    {
        // Removes any saved status, so that the next check finds no earlier display.
        FileUtils.DeleteFiles(GameLogicComponent.popupStatusFilenames);
        Assert.True(new SummaryPopupStatus().IsShowBattleSummary());
        // A new instance has to know of the first check, so that check must have saved its date
        // itself.
        Assert.False(new SummaryPopupStatus().IsShowBattleSummary());
        // Replaces the saved date with one from the day before, which makes the tips due again.
        var yesterday = new SummaryPopupStatusData { ShowLastBattleSummaryDateTime = DateTime.Now.AddDays(-1) };
        FileUtils.SaveLatestFile(GameLogicComponent.popupStatusFilenames, SerializeUtils.GetByteArray(yesterday));
        Assert.True(new SummaryPopupStatus().IsShowBattleSummary());
    }
}
