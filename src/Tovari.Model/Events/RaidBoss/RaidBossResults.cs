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

/// <summary>Ends a map whose fort has fallen.</summary>
public partial class SucceededRaidBossEventMapCommand
{
    public enum Reason : byte
    {
        SUCCESS,
        STILL_ALIVE,
        ALREADY_OVER,
        ALREADY_SUCCEEDED,
        ALREADY_FAILED,
        HAVE_NOT_ATTACKED,
    }
}
