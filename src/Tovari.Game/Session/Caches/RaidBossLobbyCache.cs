using Tovari;
using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>
/// The raid maps from the server, kept up to date by notifications. When a map changes, screens receive the cached object, not a copy.
/// </summary>
public static class RaidBossLobbyCache
{
    private static Lobby CurrentLobby => World.Current.State<Lobby>();

    private static GameLogicComponent? Session => GameEnvironment.GetGameLogicComponent();

    /// <param name="callback">Receives null if the request fails.</param>
    public static void GetDataBlocking(Action<RaidBossEventLobbyInfo?> callback)
    {
        if (CurrentLobby.Data is { } cachedLobby)
        {
            callback(cachedLobby);
            return;
        }
        RegisterNotification();
        var (session, lobby) = (Session!, CurrentLobby);
        var answer = session.ExecuteRaidBossEventService(new GetRaidBossLobbyDataCommand());
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer!.Exception == null)
                lobby.Data = answer.Result;
            callback(lobby.Data);
        });
    }

    /// <summary>Adds a map that the player has just created.</summary>
    public static void AddNewlyCreated(RaidBossEventMap eventMap) => Insert(eventMap);

    public static void RegisterUpdateCallback(Action<RaidBossEventMap> callback) => CurrentLobby.Updated += callback;

    public static void UnregisterUpdateCallback(Action<RaidBossEventMap> callback) => CurrentLobby.Updated -= callback;

    /// <summary>Keeps the update callbacks, because each screen removes its own.</summary>
    public static void Clear()
    {
        CurrentLobby.Data = null;
        Session?.UnregisterNotificationReceiver(typeof(RaidBossChangeNotify), NotificationCallback);
    }

    private static void RegisterNotification()
    {
        Session?.UnregisterNotificationReceiver(typeof(RaidBossChangeNotify), NotificationCallback);
        Session?.RegisterNotificationReceiver(typeof(RaidBossChangeNotify), NotificationCallback);
    }

    private static void NotificationCallback(object notification)
    {
        if (notification is RaidBossChangeNotify notify && CurrentLobby.Data != null && Session != null)
            UpdateFromNotify(notify);
    }

    private static void UpdateFromNotify(RaidBossChangeNotify notify)
    {
        var lobby = CurrentLobby;
        if (!notify.ChangedHistory && lobby.Data!.GetById(notify.MapId) is { } cached)
        {
            cached.UpdateFromNotify(notify);
            lobby.RaiseUpdated(cached);
            return;
        }
        // Doesn't block the player's input, because battles of other players can cause this request at any time.
        var answer = Session!.ExecuteRaidBossEventService(new GetRaidBossEventMapCommand(notify.MapId));
        Session!.AddFutureObservers(answer, () =>
        {
            if (answer!.Exception is { } error)
                LogService.LogWarning("Exception at UpdateFromNotify: " + error);
            else
                Insert(answer.Result.EventMap);
        });
    }

    private static void Insert(RaidBossEventMap? map)
    {
        // The lobby may have been cleared before the answer arrived.
        if (map == null || CurrentLobby.Data is not { } lobby)
            return;
        lobby.InsertOrReplace(map);
        CurrentLobby.RaiseUpdated(lobby.GetById(map.MapId)!);
    }

    private class Lobby
    {
        public event Action<RaidBossEventMap> Updated = static _ => { };

        public RaidBossEventLobbyInfo? Data { get; set; }

        public void RaiseUpdated(RaidBossEventMap map) => Updated(map);
    }
}
