using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The calls of the server's services. Without the network they send nothing and give null, and what waits for an answer
/// never runs.
/// </summary>
public partial class GameLogicComponent
{
    private readonly ServiceCalls calls;
    private readonly Stopwatch sinceServerTime = Stopwatch.StartNew();
    private Reachability? reachability;
    // Until a server answers, the device's clock tells what is released.
    private DateTime lastServerTime = TimeService.UtcNow;

    /// <summary>Whether the player waits for an answer of the server.</summary>
    public static bool IsWaitingFuture => Loader.IsAwaitingAnswer;

    /// <summary>The server's clock, in universal time. Between two answers it goes on by itself, whatever happens to the device's.</summary>
    public DateTime CurrentServerTime
    {
        get => lastServerTime + sinceServerTime.Elapsed;
        set
        {
            lastServerTime = TimeService.ReadServerDate(value);
            sinceServerTime.Restart();
        }
    }

    /// <summary>Whether the login's answer has come.</summary>
    public bool IsFinishedLogin { get; internal set; }

    /// <summary>The player wants no notices.</summary>
    public bool IsIgnoreUserPushNotification { get; set; }

    public IFunctionFuture<T>? ExecuteDispatchService<T>(ServiceFunctionCommand<T, DispatchService> command) => UseNetwork() ? calls.ExecuteKnown(command) : null;

    public IFunctionFuture<T>? ExecuteServerService<T>(ServiceFunctionCommand<T, ServerService> command) => UseNetwork() ? calls.ExecuteKnown(command) : null;

    public IFunctionFuture<T>? ExecutePlayerService<T>(ServiceFunctionCommand<T, PlayerService> command) => UseNetwork() ? calls.ExecuteKnown(command) : null;

    public IFunctionFuture<T>? ExecuteAccountService<T>(ServiceFunctionCommand<T, AccountService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteBattleService<T>(ServiceFunctionCommand<T, BattleService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteCampaignService<T>(ServiceFunctionCommand<T, CampaignService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteDirectMessageService<T>(ServiceFunctionCommand<T, DirectMessageService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteFriendService<T>(ServiceFunctionCommand<T, FriendService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteGachaService<T>(ServiceFunctionCommand<T, GachaService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteGeneralService<T>(ServiceFunctionCommand<T, GeneralService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteLeagueService<T>(ServiceFunctionCommand<T, LeagueService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteNewsService<T>(ServiceFunctionCommand<T, NewsService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecutePaymentService<T>(ServiceFunctionCommand<T, PaymentService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecutePrizeShopService<T>(ServiceFunctionCommand<T, PrizeShopService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteQuestService<T>(ServiceFunctionCommand<T, QuestService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteRaidBossEventService<T>(ServiceFunctionCommand<T, IRaidBossEventService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteReinforcementService<T>(ServiceFunctionCommand<T, ReinforcementService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteScoreEventService<T>(ServiceFunctionCommand<T, ScoreEventService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteStoryService<T>(ServiceFunctionCommand<T, StoryService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteTournamentService<T>(ServiceFunctionCommand<T, TournamentService> command) => ExecuteService(command);

    public IFunctionFuture<T>? ExecuteTweetService<T>(ServiceFunctionCommand<T, TweetService> command) => ExecuteService(command);

    /// <summary>Asks for the way to a service before it is needed.</summary>
    public void CacheServiceExecutor<SERVICE>(Action? cachedCallback)
    {
        if (UseNetwork())
            calls.GetOrTryCache<SERVICE>(cachedCallback);
    }

    /// <summary>Runs the action when the answer is there, good or bad.</summary>
    public void AddFutureObservers<T>(IFunctionFuture<T>? functionFuture, Action action)
    {
        if (UseNetwork())
            calls.Observe(functionFuture!, action);
    }

    /// <summary>The same, and the player waits for it behind the loading sign.</summary>
    public void AddFutureBlockingObservers<T>(IFunctionFuture<T>? functionFuture, Action action)
        => Await(functionFuture, action, TimeSpan.Zero);

    /// <param name="startTime">Since when he waits, by the device's clock.</param>
    /// <inheritdoc cref="AddFutureBlockingObservers{T}(IFunctionFuture{T}?, Action)"/>
    public void AddFutureBlockingObservers<T>(IFunctionFuture<T>? functionFuture, Action action, DateTime startTime)
        => Await(functionFuture, action, DateTime.Now - startTime);

    /// <inheritdoc cref="ServiceCalls.Awaited"/>
    internal IEnumerable<IFuture> AwaitedAnswers => calls.Awaited;

    /// <inheritdoc cref="ServiceCalls.IsExpected"/>
    internal bool IsExpected(IFuture future) => calls.IsExpected(future);

    /// <summary>The player waits for the answer. After an error the action doesn't run.</summary>
    internal void WhenAnswered<T>(IFunctionFuture<T>? functionFuture, Action<T> action)
        => AddFutureBlockingObservers(functionFuture, UnlessFailed(functionFuture, action));

    /// <summary>The same, but the player goes on meanwhile.</summary>
    internal void OnAnswered<T>(IFunctionFuture<T>? functionFuture, Action<T> action)
        => AddFutureObservers(functionFuture, UnlessFailed(functionFuture, action));

    /// <summary>For what the server settles while this record is ahead of it or behind: after an error only another login brings both together.</summary>
    internal void WhenSettled<T>(IFunctionFuture<T>? functionFuture, Action<T> action) => AddFutureBlockingObservers(functionFuture, () =>
    {
        if (functionFuture!.Exception is { } refusal)
            EndAfter(refusal);
        else
            action(functionFuture.Result);
    });

    /// <summary>Takes over the wallet as the server has it.</summary>
    public void SyncUserResourceFromServer(Action? callback) => WhenSettled(ExecutePlayerService(new GetLatestUserResourcesCommand()), latest =>
    {
        Player.Instance!.Resources.SynchronizeTo(latest.UserResources);
        callback?.Invoke();
    });

    public static void DecrementWaitingFutureCount()
    {
        Loader.AwaitedAnswers--;
        Loader.FixActive();
    }

    /// <summary>Asks for the server's time; without the network that is the device's.</summary>
    public void SetServerdateTimeAddFutureBlockingObservers(Action<DateTime> act)
    {
        if (!UseNetwork())
        {
            act(TimeService.UtcNow);
            return;
        }
        WhenAnswered(ExecuteServerService(new GetServerDateTimeCommand()), act);
    }

    /// <summary>The login's answer leads to the player's own service.</summary>
    internal void SetPlayerService(ServiceExecutor<PlayerService> executor) => calls.Add(executor);

    private static Action UnlessFailed<T>(IFunctionFuture<T>? functionFuture, Action<T> action) => () =>
    {
        if (functionFuture!.Exception == null)
            action(ServiceCalls.GetResult(functionFuture));
    };

    private void LogReachability()
    {
        if (reachability == Device.Reachability)
            return;
        reachability = Device.Reachability;
        LogService.LogOnClient("ネットワーク接続 " + reachability switch
        {
            Reachability.LocalNetwork => "Wifi通信",
            Reachability.Carrier => "キャリア通信",
            _ => "なし",
        });
    }

    private void Await<T>(IFunctionFuture<T>? functionFuture, Action action, TimeSpan waited)
    {
        if (!UseNetwork())
            return;
        Loader.AwaitedAnswers++;
        calls.Observe(functionFuture!, () =>
        {
            DecrementWaitingFutureCount();
            action();
        }, waited);
        Loader.FixActive();
    }

    private IFunctionFuture<T>? ExecuteService<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command) => UseNetwork() ? calls.Execute(command) : null;
}
