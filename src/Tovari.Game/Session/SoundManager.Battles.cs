using Tovari;

namespace Velmora;

public static partial class SoundManager
{
    /// <summary>Events have their own, and so has whoever waits at the end of a chapter.</summary>
    public static BGMClips BattleMusic
    {
        get
        {
            var session = GameEnvironment.GetGameLogicComponent()!;
            if (session.Field?.EventId != null)
                return BGMClips.EventBattle;
            return session is { BattleMode: BattleMode.Single, SingleStageInfo.Stage: { stageCategory: CampaignData.StageCategory.SingleStage } stage }
                && SinglePlayerData.Instance.GetAreaById(stage.areaId).Stages[^1].id == stage.id
                ? BGMClips.CastleBattle
                : BGMClips.Battle;
        }
    }
}
