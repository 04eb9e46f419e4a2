using Tovari.Engine;

namespace Tovari;

/// <summary>The fastest players of a stage. The server knows them.</summary>
public static class StageClearTimeRankingUIAction
{
    public static void CreateAndPerform(CampaignData.PlaySingleStageInfo stageInfo, SceneObject? sender)
        => new NotificationLabelUIAction("ネットワークモードのみ有効", UIUtils.WARNING_COLOR).Perform(sender);
}
