/*
 * Creates a map in three steps: CreateMap lets the player choose a plan and checks the cost,
 * SendPlan sends the command, and StartMap updates the local data once the server has answered
 * without an exception.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Planning a map, from the choice of a plan to the flag that flies over it.</summary>
public partial class RaidBossEventMainUIAction
{
    private void CreateMap() => RaidBossEventStrategyPlanningItemsPopupUIAction.CreateAndPerform(EventPlayer.EventId, plan =>
    {
        if (View.HasMap)
        {
            LogService.LogWarning("作戦マップ作成済みです");
            return;
        }
        if (EventPlayer.HasEnoughCreateMapCost(Player!))
        {
            SendPlan(plan);
            return;
        }
        var (type, cost) = EventPlayer.GetCreateMapCost();
        // SendPlan is handed over as the continuation, so the chosen plan isn't lost while the
        // player obtains the missing resources.
        NeedMoreResourceUIAction.Create(Player!, type, cost, () => SendPlan(plan), View.RootObject);
    });

    private void SendPlan(StrategyPlanningItemType plan)
    {
        var session = GameLogicComponent!;
        var answer = session.ExecuteRaidBossEventService(new CreateRaidBossEventMapCommand(plan.Id));
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer!.Exception is { } error)
                LogService.LogWarning("Exception: " + error);
            else
                StartMap(plan, answer.Result);
        });
    }

    private void StartMap(StrategyPlanningItemType plan, RaidBossEventMap map)
    {
        // Paid locally after the server's answer, so a failed command costs nothing here.
        EventPlayer.PayCreateMapCost(Player!, plan);
        RaidBossLobbyCache.AddNewlyCreated(map);
        EventPlayer.SetActiveOwnLevel(map.MapId);
        View.UpdateEventMap(map);
        new RaidBossEventPlanFlagUIAction(map.MapType!, CreateRaidBossEventMapUIAction).Perform();
    }
}
