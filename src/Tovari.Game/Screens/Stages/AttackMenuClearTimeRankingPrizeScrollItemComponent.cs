using Tovari.Engine;

namespace Tovari;

/// <summary>The banner of a stage whose fastest players win prizes.</summary>
public class AttackMenuClearTimeRankingPrizeScrollItemComponent : Component, IAttackMenuEventScrollItemComponent
{
    [TemplateField] public VKUIButtonComponent button;
    [TemplateField] private Label stageTitleLabel;
    [TemplateField] private Label endDateTimeLabel;

    public void Initialize(ScrollItemInfo scrollItemInfo)
        => StageClearTimeRankingPrizeCache.Instance.GetStageData(scrollItemInfo.id, prize =>
        {
            // The menu may have closed before the server answered.
            if (prize != null && this.Exists())
                Show(scrollItemInfo, prize);
        });

    internal void Show(ScrollItemInfo info, StageClearTimeRankingPrizeHeaderData prize)
    {
        // One millisecond later, so that 23:59:59.999 is displayed as 00:00.
        endDateTimeLabel.Text = "集計日時：" + UIUtils.DateTimeToString(TimeService.ConvertFromUtc(prize.SnapshotTimestamp.AddMilliseconds(1)));
        stageTitleLabel.Text = $"{AllStoryData.GetAreaByStageId(info.id).Name} {AllStoryData.GetStageById(info.id).name}";
        button.IsEnabled = info.enable;
        if (info.enable)
            button.ClickEvent += _ => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(() => Open(info.id));
    }

    private static void Open(int stageId)
    {
        switch (AllStoryData.GetCategory(stageId))
        {
            case CampaignData.StageCategory.SingleStage:
                OpenWithClearTimes(new SelectStageUIAction(stageId));
                break;
            case CampaignData.StageCategory.LimitedStory:
                OpenWithClearTimes(new SelectLimitedStoryStageUIAction(AllStoryData.GetAreaByStageId(stageId)));
                break;
            case CampaignData.StageCategory.SideStory:
                OpenSideStory(stageId);
                break;
            case var category:
                LogService.LogError("Unexpected category : " + category);
                break;
        }
    }

    /// <summary>Opens the list of characters and, once that has been created, the stages on top of it.</summary>
    private static void OpenSideStory(int stageId)
    {
        var characters = new SelectSideStoryAreaUIAction(CardBoxUIAction.SelectSideStoryAreaState());
        characters.View.CreatedSuviewObservers += OpenStages;
        characters.Perform();

        void OpenStages()
        {
            // The list is created again if the player returns to it with a new card.
            characters.View.CreatedSuviewObservers -= OpenStages;
            OpenWithClearTimes(new SelectSideStoryStageUIAction(SideStoryData.Instance.GetAreaByStageId(stageId), Player.Instance!.GotCardTypeIdList, null));
        }
    }

    private static void OpenWithClearTimes<T>(GUISharedViewAction<T> stages) where T : SelectStageBaseUIView, new()
    {
        stages.View.FirstTab = SelectStageBaseUIView.RewardTab.ClearTime;
        stages.Perform();
    }
}
