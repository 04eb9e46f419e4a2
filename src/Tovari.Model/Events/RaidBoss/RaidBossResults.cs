/*
 * Defines result codes for raid boss participation and requests, with success as the default value
 * 0, and byte-sized ranking selectors.
 */
namespace Velmora.RaidBossEvent;

public enum RaidBossParticipationResult
{
    SUCCESS,
    FULL,
    NOT_INVITED,
    ALREADY_OVER,
    TOO_MANY_ROOMS,
}

public enum RaidBossRequestResult
{
    SUCCESS,
    ATTACK_FIRST,
    WAIT_COOLDOWN,
    ALREADY_OVER,
    NOT_OWNED,
}

public enum RaidBossEventRankingType : byte
{
    TotalScore,
}

public enum RaidBossEventRankingFocusType : byte
{
    All,
    Friends,
}
