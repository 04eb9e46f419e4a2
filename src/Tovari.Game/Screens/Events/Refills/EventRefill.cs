using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Refills the resource that the battles of an event cost, first on the server (if there is one) and then in the local player data.
/// </summary>
internal static class EventRefill
{
    /// <param name="isDone">Called with true if anything was refilled. Not called if the server refuses.</param>
    public static void ByGems(IEventPlayer eventPlayer, Action<bool> isDone) => Send(
        eventPlayer, new ScoreEventRecoveryChallengeResourceCommand(eventPlayer.EventId), new RaidBossEventRecoveryChallengeResourceCommand(eventPlayer.EventId),
        eventPlayer.TryRecoveryChallengeResource, isDone);

    /// <inheritdoc cref="ByGems"/>
    public static void ByItem(IEventPlayer eventPlayer, int itemTypeId, Action<bool> isDone) => Send(
        eventPlayer, new ScoreEventRecoveryChallengeResourceByItemCommand(eventPlayer.EventId, itemTypeId),
        new RaidBossEventRecoveryChallengeResourceByItemCommand(eventPlayer.EventId, itemTypeId),
        player => eventPlayer.TryRecoveryChallengeResource(player, itemTypeId), isDone);

    private static void Send(
        IEventPlayer eventPlayer, ServiceFunctionCommand<bool, ScoreEventService> command, ServiceFunctionCommand<bool, IRaidBossEventService> raidCommand,
        Func<Player, bool> refill, Action<bool> isDone)
    {
        if (eventPlayer.ChallengeResource.Type == ResourceType.ScoreEventResource)
        {
            ScoreEventCommandRunner.Execute(command, Refill);
            return;
        }
        var session = GameLogicComponent.Instance!;
        session.WhenAnswered(session.ExecuteRaidBossEventService(raidCommand), isAccepted =>
        {
            if (isAccepted)
                Refill();
        });

        void Refill()
        {
            var isRefilled = refill(Player.Instance!);
            if (isRefilled)
                LocalNotificationUtilities.TryRegisterScoreEventResourceMax(eventPlayer);
            isDone(isRefilled);
        }
    }
}
