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
            return session.StoryStage is { } id && SinglePlayerData.GetCampaignByStageId(id) != null
                && SinglePlayerData.Instance.GetAreaByStageId(id).Stages[^1].id == id
                ? BGMClips.CastleBattle
                : BGMClips.Battle;
        }
    }
}
