using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The catalogue of raid boss events. There are none yet.</summary>
public class RaidBossEventStoryData : MainStoryData
{
    public override CampaignData.StageCategory Category => CampaignData.StageCategory.RaidBossEvent;

    public override bool IsNeedBattleCost => false;

    protected override void CreateAreas()
    {
    }
}
