using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Reports the player's progress and actions to a service that counts installations. Without the service's library, as on desktops, nothing is
/// reported.
/// </summary>
public static class AttributionUtils
{
    /// <summary>Points between two reported scores: 200, 400 and so on.</summary>
    private const int ScoreStep = 200;

    private static readonly IReadOnlyDictionary<string, string> NoValues = new Dictionary<string, string>();

    /// <summary>Pause between two events of the same name.</summary>
    private static readonly WaitRealSeconds EVENT_MARGIN_WAIT = new(20);

    private static readonly WaitRealSeconds PauseBetweenRequests = new(1);

    /// <summary>Must be set before <see cref="Initialize"/> is called.</summary>
    public static IAttributionClient? Client
    {
        get => CurrentState.Client;
        set => CurrentState.Client = value;
    }

    private static State CurrentState => World.Current.State<State>();

    private static bool IsInitialized => World.HasCurrent && CurrentState.TrackerCallbacks != null;

    /// <summary>Starts to report. Does nothing without a <see cref="Client"/>, and after the first successful call.</summary>
    public static void Initialize()
    {
        if (EnvironmentUtils.IS_EDITOR || IsInitialized || Client is not { } client)
            return;
        var callbacks = CurrentState.TrackerCallbacks = new SceneObject("Attribution") { SurvivesReload = true }.AddComponent<AttributionCallbacks>();
        if (GameEnvironment.IsDevelop())
            LogService.LogWarning("The service that counts installations runs in debug mode");
        SubscribeToStatistics(PlayStatistics.Instance);
        client.Start("JPY", GameEnvironment.IsDevelop());
        callbacks.StartCoroutine(UploadConversionData(client, callbacks));
        LogService.LogOnClient("Installations and events are reported");
    }

    /// <summary>Passes the user's id to the service, and reports the first login of each day.</summary>
    public static void OnLogin(long userId)
    {
        if (!IsInitialized)
            return;
        Client!.SetCustomerUserId(userId.ToString());
        if (SentData.LoginDate == DateTime.Today)
            return;
        TrackSimpleEvent("af_login");
        SentData.LoginDate = DateTime.Today;
        SaveSentData();
    }

    public static void TrackCastleLevel(int level)
        => TrackScore(level, static sent => sent.CastleLevel, 1, "castle_level_", static (sent, value) => sent.CastleLevel = value);

    public static void TrackBattleScore(int score)
        => TrackScore(score, static sent => sent.BattleScore, ScoreStep, "battle_socre_", static (sent, value) => sent.BattleScore = value);

    public static void TrackLeagueScore(int score)
        => TrackScore(score, static sent => sent.LeagueScore, ScoreStep, "rank_battle_score_", static (sent, value) => sent.LeagueScore = value);

    public static void TrackTournamentScore(int score)
        => TrackScore(score, static sent => sent.TournamentScore, ScoreStep, "rank_battle_score_", static (sent, value) => sent.TournamentScore = value);

    /// <summary>Reports spent gems if some of them were bought.</summary>
    public static void TrackUsedGems(IResourceChangeDetail details, string target)
    {
        if (details is PrioritizedResourcesChangeDetails { ContainsPurchase: true } gems)
            TrackSimpleEvent($"gem_used_{gems.Reason}{(target.Length > 0 ? "_" + target : "")}");
    }

    /// <summary>Reports one event for each friend who was added after the last reported one.</summary>
    public static void TrackAcceptFriend()
    {
        if (!IsInitialized)
            return;
        var dates = FriendCache.Instance.Elements.Select(static friend => friend.AcceptDate).Where(static date => date > SentData.AcceptFriendDate).ToList();
        if (dates.Count == 0)
            return;
        dates.ForEach(static _ => TrackSimpleEvent("regist_friend"));
        SentData.AcceptFriendDate = dates.Max();
        SaveSentData();
    }

    public static void TrackSimpleEvent(string name) => TrackEvent(name, NoValues);

    public static void TrackEvent(string name, IReadOnlyDictionary<string, string> values)
    {
        if (!IsInitialized)
            return;
        if (!CurrentState.Events.TryGetValue(name, out var queue))
        {
            CurrentState.Events.Add(name, queue = new Queue<AttributionEvent>());
            CurrentState.TrackerCallbacks!.StartCoroutine(SendEvent(name));
        }
        queue.Enqueue(new AttributionEvent(name, values));
    }

    /// <summary>Removes the handlers before it adds them, because the statistics can outlive a <see cref="World"/> and still have them.</summary>
    private static void SubscribeToStatistics(PlayStatistics statistics)
    {
        statistics.EventObservers -= TrackSimpleEvent;
        statistics.EventObservers += TrackSimpleEvent;
        statistics.CastleLevelObservers -= TrackCastleLevel;
        statistics.CastleLevelObservers += TrackCastleLevel;
        statistics.UsedGemsObservers -= TrackUsedGems;
        statistics.UsedGemsObservers += TrackUsedGems;
    }

    private static AttributionSentData SentData => CurrentState.SentData ??= LoadSentData();

    /// <summary>Loads the reported progress. If the file is missing or damaged, reports begin again from the first step.</summary>
    private static AttributionSentData LoadSentData()
        => FileUtils.LoadLatestFile(GameLogicComponent.attributionFilenames) is { } data
            && SerializeUtils.DeserializeObject<AttributionSentData>(new MemoryStream(data), out var sent) ? sent! : new AttributionSentData();

    private static void SaveSentData() => FileUtils.SaveLatestFile(GameLogicComponent.attributionFilenames, SerializeUtils.GetByteArray(SentData));

    /// <summary>Reports all steps up to the score, except those that were reported before.</summary>
    /// <param name="border">Distance between two steps.</param>
    /// <param name="callback">Stores the last reported step.</param>
    private static void TrackScore(int score, Func<AttributionSentData, int> getSent, int border, string label, Action<AttributionSentData, int> callback)
    {
        if (!IsInitialized || score < getSent(SentData) + border)
            return;
        var sent = getSent(SentData);
        for (; score >= sent + border; sent += border)
            TrackSimpleEvent(label + (sent + border));
        callback(SentData, sent);
        SaveSentData();
    }

    private static IEnumerator SendEvent(string name)
    {
        var (client, queue) = (Client!, CurrentState.Events[name]);
        while (true)
        {
            if (queue.TryDequeue(out var next))
            {
                client.SendEvent(next.Name, next.Values);
                yield return EVENT_MARGIN_WAIT;
            }
            else
            {
                yield return null;
            }
        }
    }

    /// <summary>Reports to the game's server who uses this installation, and later also how he found the game.</summary>
    private static IEnumerator UploadConversionData(IAttributionClient client, AttributionCallbacks callbacks)
    {
        callbacks.RequestConverionData(client);
        while (client.InstallationId.Length == 0)
            yield return null;
        UserCertification? certification;
        while ((certification = GameLogicComponent.LoadUserCertification()) == null)
            yield return PauseBetweenRequests;
        QueueUpload(1, null);

        while (callbacks.ConversionData.Length == 0)
        {
            if (callbacks.ConversionError.Length > 0)
            {
                LogService.LogOnClient("The request for the source of the installation failed and is repeated");
                LogService.LogError(callbacks.ConversionError);
                callbacks.RequestConverionData(client);
            }
            yield return PauseBetweenRequests;
        }
        QueueUpload(2, callbacks.ConversionData);

        void QueueUpload(int step, string? conversionData) => ClientLogManager.GetSenderComponent().Send(
            session => session.IsConnected
                ? session.ExecuteDispatchService(new SendConversionDataCommand(certification.UserId, client.InstallationId, conversionData))
                : null,
            () => LogService.LogOnClient($"The server has stored the data about this installation (step {step} of 2)"));
    }

    private readonly record struct AttributionEvent(string Name, IReadOnlyDictionary<string, string> Values);

    private class State
    {
        public IAttributionClient? Client { get; set; }

        /// <summary>Null until <see cref="Initialize"/> is called with a <see cref="Client"/>.</summary>
        public AttributionCallbacks? TrackerCallbacks { get; set; }

        public AttributionSentData? SentData { get; set; }

        public Dictionary<string, Queue<AttributionEvent>> Events { get; } = [];
    }
}
