using Tovari.Engine;

namespace Tovari;

/// <summary>What the fastest players of a stage win.</summary>
public class StageClearTimeRankingPrizeUIAction : GUISharedViewAction<StageClearTimeRankingPrizeUIView>
{
    private readonly StageClearTimeRankingPrizeData? prizeData;

    private StageClearTimeRankingPrizeUIAction(StageClearTimeRankingPrizeData? prizeData)
    {
        this.prizeData = prizeData;
        OnClick("HelpButton", static () => new GUIWebViewAction(URLType.Help_Story_Time).Perform());
    }

    public static void CreateAndPerform(
        CampaignData.PlaySingleStageInfo stageInfo, StageClearTimeRankingPrizeHeaderData prizeHeaderData, StageClearTimeRankingPrizeData? prizeData)
        => new StageClearTimeRankingPrizeUIAction(prizeData).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(prizeData);
    }
}

public class StageClearTimeRankingPrizeUIView : PrizeUIView
{
    public StageClearTimeRankingPrizeUIView()
    {
        WindowTitle = "クリアタイムランキング報酬";
        TemplatePathList.Add(GUITemplatePaths.STAGE_CLEAR_RANKING_PRIZE);
    }

    /// <summary>The player's own place may still change: it isn't marked.</summary>
    public void Initialize(StageClearTimeRankingPrizeData? prizeData) => Show(PrizeRow.ForRanks(prizeData?.RankingPrizes, -1), isForRanks: true);
}
