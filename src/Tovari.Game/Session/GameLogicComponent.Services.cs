using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Sends commands to the server's services. Without a server, nothing is sent, and the returned futures are null.</summary>
public partial class GameLogicComponent
{
    private readonly ServiceCalls serviceCalls;
    private readonly Stopwatch serverTimeStopwatch = Stopwatch.StartNew();
    private Reachability? reachability;
    // The device's time, until a server has sent its own.
    private DateTime lastServerTime = TimeService.UtcNow;

    /// <summary>Whether the player waits for an answer of the server.</summary>
    public static bool IsWaitingFuture => Loader.IsPlayerAwaitingAnswer;

    /// <summary>The server's time in UTC; without a server, the device's time. Between two updates, a stopwatch advances it.</summary>
    public DateTime CurrentServerTime
    {
        get => lastServerTime + serverTimeStopwatch.Elapsed;
        set
        {
            lastServerTime = TimeService.ConvertServerDateToUtc(value);
            serverTimeStopwatch.Restart();
        }
    }

    /// <summary>Whether the server has answered the login, even with a rejection.</summary>
    public bool IsFinishedLogin { get; internal set; }

    /// <summary>Whether the player has switched off notifications.</summary>
    public bool IsIgnoreUserPushNotification { get; set; }

    public IFunctionFuture<T>? ExecuteDispatchService<T>(ServiceFunctionCommand<T, DispatchService> command) => UseNetwork() ? serviceCalls.ExecuteImmediately(command) : null;

    public IFunctionFuture<T>? ExecuteServerService<T>(ServiceFunctionCommand<T, ServerService> command) => UseNetwork() ? serviceCalls.ExecuteImmediately(command) : null;

    public IFunctionFuture<T>? ExecutePlayerService<T>(ServiceFunctionCommand<T, PlayerService> command) => UseNetwork() ? serviceCalls.ExecuteImmediately(command) : null;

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

    /// <summary>Requests the executor of a service before it is needed.</summary>
    public void CacheServiceExecutor<SERVICE>(Action? cachedCallback)
    {
        if (UseNetwork())
            serviceCalls.GetOrTryCache<SERVICE>(cachedCallback);
    }

    /// <summary>Runs the action when the answer arrives, even if it is an error.</summary>
    public void AddFutureObservers<T>(IFunctionFuture<T>? functionFuture, Action action)
    {
        if (UseNetwork())
            serviceCalls.Observe(functionFuture!, action);
    }

    /// <summary>
    /// Like <see cref="AddFutureObservers"/>, but blocks the player's input and shows the loading indicator until the answer arrives.
    /// </summary>
    public void AddFutureBlockingObservers<T>(IFunctionFuture<T>? functionFuture, Action action)
        => BlockInputUntilAnswered(functionFuture, action, TimeSpan.Zero);

    /// <param name="startTime">Local time at which the player began to wait. The time limit for the answer counts from then.</param>
    /// <inheritdoc cref="AddFutureBlockingObservers{T}(IFunctionFuture{T}?, Action)"/>
    public void AddFutureBlockingObservers<T>(IFunctionFuture<T>? functionFuture, Action action, DateTime startTime)
        => BlockInputUntilAnswered(functionFuture, action, DateTime.Now - startTime);

    /// <inheritdoc cref="ServiceCalls.AwaitedAnswers"/>
    internal IEnumerable<IFuture> AwaitedAnswers => serviceCalls.AwaitedAnswers;

    /// <inheritdoc cref="ServiceCalls.IsRequestPending"/>
    internal bool IsRequestPending(IFuture future) => serviceCalls.IsRequestPending(future);

    /// <summary>Makes the player wait for the answer, and then runs the action, unless there was an error.</summary>
    internal void WhenAnswered<T>(IFunctionFuture<T>? functionFuture, Action<T> action)
        => AddFutureBlockingObservers(functionFuture, UnlessFailed(functionFuture, action));

    /// <summary>Like <see cref="WhenAnswered"/>, but the player doesn't have to wait.</summary>
    internal void WhenAnsweredWithoutBlocking<T>(IFunctionFuture<T>? functionFuture, Action<T> action)
        => AddFutureObservers(functionFuture, UnlessFailed(functionFuture, action));

    /// <summary>
    /// Like <see cref="WhenAnswered"/>, for requests that can leave the local record different from the server's. An error ends the
    /// session, because the next login loads the server's record.
    /// </summary>
    internal void WhenAnsweredOrEndSession<T>(IFunctionFuture<T>? functionFuture, Action<T> action) => AddFutureBlockingObservers(functionFuture, () =>
    {
        if (functionFuture!.Exception is { } refusal)
            EndSession(refusal);
        else
            action(functionFuture.Result);
    });

    /// <summary>Replaces the player's resources with those that the server has stored.</summary>
    public void SyncUserResourceFromServer(Action? callback) => WhenAnsweredOrEndSession(ExecutePlayerService(new GetLatestUserResourcesCommand()), latest =>
    {
        Player.Instance!.Resources.SynchronizeTo(latest.UserResources);
        callback?.Invoke();
    });

    public static void DecrementWaitingFutureCount()
    {
        Loader.AwaitedAnswerCount--;
        Loader.FixActive();
    }

    /// <summary>Passes the server's time to the action; in a game without a server, the device's time.</summary>
    public void SetServerdateTimeAddFutureBlockingObservers(Action<DateTime> act)
    {
        if (!UseNetwork())
        {
            act(TimeService.UtcNow);
            return;
        }
        WhenAnswered(ExecuteServerService(new GetServerDateTimeCommand()), act);
    }

    /// <summary>Sets the executor for the player service, which the server has sent with its answer to the login.</summary>
    internal void SetPlayerServiceExecutor(ServiceExecutor<PlayerService> executor) => serviceCalls.Add(executor);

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

    private void BlockInputUntilAnswered<T>(IFunctionFuture<T>? functionFuture, Action action, TimeSpan waitedTime)
    {
        if (!UseNetwork())
            return;
        Loader.AwaitedAnswerCount++;
        serviceCalls.Observe(functionFuture!, () =>
        {
            DecrementWaitingFutureCount();
            action();
        }, waitedTime);
        Loader.FixActive();
    }

    private IFunctionFuture<T>? ExecuteService<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command) => UseNetwork() ? serviceCalls.Execute(command) : null;
}
