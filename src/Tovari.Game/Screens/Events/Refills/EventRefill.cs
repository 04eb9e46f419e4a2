using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Refills the resource that the player spends on an event's battles, first on the server (if there is one) and then in the local player data.
/// </summary>
internal static class EventRefill
{
    /// <param name="onDone">Receives whether the resource was refilled. Not called if the server refuses.</param>
    public static void RefillByGems(IEventPlayer eventPlayer, Action<bool> onDone) => Send(
        eventPlayer, new ScoreEventRecoveryChallengeResourceCommand(eventPlayer.EventId), new RaidBossEventRecoveryChallengeResourceCommand(eventPlayer.EventId),
        eventPlayer.TryRecoveryChallengeResource, onDone);

    /// <inheritdoc cref="RefillByGems"/>
    public static void RefillByItem(IEventPlayer eventPlayer, int itemTypeId, Action<bool> onDone) => Send(
        eventPlayer, new ScoreEventRecoveryChallengeResourceByItemCommand(eventPlayer.EventId, itemTypeId),
        new RaidBossEventRecoveryChallengeResourceByItemCommand(eventPlayer.EventId, itemTypeId),
        player => eventPlayer.TryRecoveryChallengeResource(player, itemTypeId), onDone);

    /// <summary>Sends the command for the event's type, and refills the resource locally unless the server refuses.</summary>
    /// <param name="command">Sent for a score event; <paramref name="raidCommand"/> is sent for a raid.</param>
    private static void Send(
        IEventPlayer eventPlayer, ServiceFunctionCommand<bool, ScoreEventService> command, ServiceFunctionCommand<bool, IRaidBossEventService> raidCommand,
        Func<Player, bool> refill, Action<bool> onDone)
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
            onDone(isRefilled);
        }
    }
}
