/*
 * Reinforcement calls that clients make after the login, by sending commands through a
 * ReinforcementServiceExecutor.
 */
namespace Tovari;

public interface ReinforcementService : Service
{
    GetReinforcementCountResult GetReinforcementCount(long requestId, long targetId);

    SendUnitResult SendUnit(long requestId, long targetId, long cardId, int unitCount);

    void SendEnableReinforcementNotify();
}
