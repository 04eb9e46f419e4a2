using Tovari;

namespace Velmora;

public static partial class SoundManager
{
    /// <summary>The music for the current battle. Score events and the last stages of the main story's chapters have special music.</summary>
    public static BGMClips BattleMusic
    {
        get
        {
            var session = GameEnvironment.GetGameLogicComponent()!;
            if (session.Field?.EventId != null)
                return BGMClips.EventBattle;
            return session.StoryStageId is { } id && SinglePlayerData.GetCampaignByStageId(id) != null
                && SinglePlayerData.Instance.GetAreaByStageId(id).Stages[^1].id == id
                ? BGMClips.CastleBattle
                : BGMClips.Battle;
        }
    }
}
