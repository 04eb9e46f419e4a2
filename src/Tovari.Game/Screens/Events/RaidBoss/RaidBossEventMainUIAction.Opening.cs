/*
 * Leads to the raid's main screen through a chain of callbacks. Create clears the lobby cache,
 * waits for the sound scene and has the server validate the current map; Ask then loads the player
 * and the lobby, and Open builds the screen from both. A refusal by OnlineOnly, a missing raid,
 * player or lobby ends the chain without a screen, and OnPerformed isn't called.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The way into the raid: first the server tells how things stand.</summary>
public partial class RaidBossEventMainUIAction
{
    public class Arguments
    {
        /// <summary>Leads on to the player's map.</summary>
        public bool IsAfterBattle { get; init; }

        /// <summary>The fort that was attacked; 0 for none.</summary>
        public int StageId { get; init; }

        /// <summary>Runs once the screen is there.</summary>
        public Action? OnPerformed { get; init; }
    }

    public static void Create(Arguments? arguments)
    {
        var session = Tovari.GameLogicComponent.Instance!;
        if (OnlineOnly.Refuses())
            return;
        // Comes before the request in Ask, so that the screen isn't built from lobby data of an
        // earlier visit.
        RaidBossLobbyCache.Clear();
        session.StartCoroutine(SessionWaits.ForSoundScene(() =>
        {
            if (RaidBossEventMaster.GetCurrent() is { } raid)
                session.WhenAnswered(session.ExecuteRaidBossEventService(new ValidateCurrentEventMapCommand()), isChanged => Ask(raid, isChanged, arguments ?? new()));
        }));
    }

    /// <summary>Back to the raid by way of the town.</summary>
    public static void TransitionAndCreate(SceneObject? sender) => BuildMainUIAction.TransitionAndCreate(sender, static () =>
    {
        // The attack menu is performed before the raid is requested, so the raid screen comes
        // after it.
        CheckAttackMenuUIAction.TryPerform(Tovari.Player.Instance!, AttackMenuUIView.Tab.Event, null);
        Create(null);
    }, GameMode.BUILD, null);

    private static void Ask(RaidBossEventMaster raid, bool isLevelChanged, Arguments arguments)
    {
        // A changed level makes the cached player outdated, so the cache must be cleared before
        // GetData reads it.
        if (isLevelChanged)
        {
            LogService.LogWarning("レベルが変更されたので RaidBossEventPlayerCache.Clear() します");
            RaidBossEventPlayerCache.Clear();
        }
        RaidBossEventPlayerCache.GetData(raid.Id, eventPlayer =>
        {
            if (eventPlayer == null)
                return;
            RaidBossLobbyCache.GetDataBlocking(lobby =>
            {
                if (lobby == null)
                    LogService.LogWarning("RaidBossLobbyCache is empty?! @MainUIAction");
                else
                    Open(eventPlayer, lobby, arguments);
            });
        });
    }

    private static void Open(RaidBossEventPlayer eventPlayer, RaidBossEventLobbyInfo lobby, Arguments arguments)
    {
        var maps = lobby.Maps ?? [];
        var open = maps.Count(static map => RaidBossEventLobbySubview.IsInList(map, RaidBossLobbyFocusType.Available));
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.RaidBossLobbyDataCount, open);
        // If several active maps belong to the player, the last in the array is taken. Null means
        // that he has none.
        var own = Array.FindLast(maps, map => map.OwnerPlayerId == eventPlayer.UserId && RaidBossEventLobbySubview.IsInList(map, RaidBossLobbyFocusType.Active));
        LogService.LogWarning("残り挑戦権: " + eventPlayer.ChallengeResource.Amount);
        var action = new RaidBossEventMainUIAction(eventPlayer, own);
        action.Perform();
        // Needs the performed screen, because the map opens from its view.
        if (arguments.IsAfterBattle)
            action.CreateRaidBossEventMapUIAction();
        RaidBossEventStageResultUIAction.CreateIfNeeded(eventPlayer, arguments.StageId);
        arguments.OnPerformed?.Invoke();
    }
}
