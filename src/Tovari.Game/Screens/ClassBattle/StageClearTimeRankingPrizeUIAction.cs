/*
 * Opens a window with the rank prizes for a stage's clear times. CreateAndPerform is the way in,
 * as the constructor is private; the action keeps the prize data until OnPerform creates the view
 * and passes it on. The view turns the data into rows for the display inherited from PrizeUIView.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the prizes for the fastest players of a stage.</summary>
public class StageClearTimeRankingPrizeUIAction : GUISharedViewAction<StageClearTimeRankingPrizeUIView>
{
    /// <summary>
    /// Null if the stage has no prizes. The window still opens then, and CreateRankRows receives
    /// null.
    /// </summary>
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

    /// <summary>Shows the prizes, without marking the one for the player's own rank.</summary>
    public void Initialize(StageClearTimeRankingPrizeData? prizeData) => Show(PrizeRow.CreateRankRows(prizeData?.RankingPrizes, -1), isForRanks: true);
}
