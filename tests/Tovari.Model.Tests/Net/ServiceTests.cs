/*
 * Follows a command from a service executor to the serialized request, and a response back to the
 * typed result of its future. ReceiveExecutor creates an executor as a client would have it, and
 * Session records the requests instead of sending them. The clock is replaced, so the tests decide
 * which time a command gets. xUnit creates a new instance for each test, which therefore starts at
 * Now with an empty queue.
 */
using System.Text;

namespace Tovari;

/// <summary>Tests how calls of the server's services are sent, and how their answers are handled.</summary>
[Collection("Shared state")]
public sealed class ServiceTests : IDisposable
{
    private static readonly DateTime Now = new(2026, 4, 1, 9, 0, 0, DateTimeKind.Utc);

    private readonly TestClock clock = new(Now);
    private readonly Session session = new();

    /// <summary>
    /// The binder has to know these two test commands before they are written to a request or read
    /// from it.
    /// </summary>
    static ServiceTests() => Array.ForEach([typeof(GetStoryExecutorCommand), typeof(CommandWithoutService)], SerializeUtils.binder.Add);

    public void Dispose() => clock.Dispose();

    [Fact]
    public void A_command_created_early_gets_service_id_and_time_when_sent()
    {
        var early = new FunctionTransportFuture<ServiceExecutor<StoryService>, FriendService>(new GetStoryExecutorCommand());
        // Creation and sending are five seconds apart, so the assertion on CommandTime shows which
        // of the two moments counts.
        clock.UtcNow = Now.AddSeconds(5);
        var friends = ReceiveExecutor(new FriendServiceExecutor(), 10005);
        friends.Execute(early);
        var (future, request) = Assert.Single(session.Queue);
        Assert.Same(early, future);
        var arrived = SerializeUtils.GetObject<GetStoryExecutorCommand>(request)!;
        Assert.Equal((10005, Now.AddSeconds(5)), (arrived.ServiceId, arrived.CommandTime));
        // A service executor accepts only commands that can carry a service id. The session itself
        // takes this command, as the test of wrong response types shows.
        Assert.Throws<ArgumentException>(() => friends.Execute(new FunctionTransportFuture<int, FriendService>(new CommandWithoutService())));
    }

    [Fact]
    public void A_service_executor_is_requested_by_its_type_name()
    {
        var command = new GetServiceExecutorCommand<ServiceExecutor<StoryService>> { CommandTime = Now };
        ReceiveExecutor(new PlayerServiceExecutor(0), 10001).Execute(command);
        // The clock moves on before the request is read, so the expected time can only come from
        // the serialized bytes, not from the moment of reading.
        clock.UtcNow = Now.AddSeconds(5);
        var text = Encoding.UTF8.GetString(session.Queue[0].Request);
        // Type names in a request contain no namespace, and they name the assembly Appcore, also
        // for nested type arguments.
        Assert.Contains("GetServiceExecutorCommand`1[[ServiceExecutor`1[[StoryService, Appcore]], Appcore]]", text);
        Assert.Equal(Now, SerializeUtils.GetObject<ServiceFunctionCommand>(session.Queue[0].Request)!.CommandTime);
    }

    [Fact]
    public void A_response_of_the_wrong_type_gives_the_default_result()
    {
        var future = (FunctionTransportFuture<int, FriendService>)session.Execute(new CommandWithoutService());
        Assert.Equal((false, 0, "CommandWithoutService NotDone"), (future.IsDone, future.Result, future.ToString()));
        // A string can't become an int, so the call counts as done with the default value 0
        // instead of throwing. The long below is converted, which matters because Json.NET reads
        // integers as long.
        future.Response = "many";
        Assert.Equal((true, 0), (future.IsDone, future.Result));
        future.Response = 7L;
        Assert.Equal((7, "CommandWithoutService Done Response:7"), (future.Result, future.ToString()));
    }

    /// <summary>Returns a copy of the executor as the client receives it from the server: deserialized and then connected to the session.</summary>
    private T ReceiveExecutor<T>(T executor, long serviceId) where T : ServiceExecutor
    {
        // The id must be set before serialization to be part of the copy.
        executor.Initialize(serviceId);
        executor = SerializeUtils.GetObject<T>(SerializeUtils.GetByteArray(executor))!;
        executor.TransportCommandExecutor = session;
        return executor;
    }

    private sealed class GetStoryExecutorCommand : ServiceFunctionCommand<ServiceExecutor<StoryService>, FriendService>
    {
        /// <summary>
        /// The tests only send commands and never run them, so an execution would be a mistake.
        /// </summary>
        public override ServiceExecutor<StoryService> Execute(FriendService service) => throw new NotSupportedException();
    }

    /// <summary>
    /// Implements FunctionCommand directly and so has a time but no service id.
    /// </summary>
    private sealed class CommandWithoutService : FunctionCommand<int, FriendService>
    {
        public DateTime CommandTime { get; set; }

        public int Execute(FriendService service) => throw new NotSupportedException();
    }

    private sealed class Session : TransportCommandExecutor
    {
        /// <summary>
        /// Keeps the futures with their requests in the order of sending. The bytes are those
        /// created at the time of the call.
        /// </summary>
        public List<(TransportFuture Future, byte[] Request)> Queue { get; } = [];

        protected override void Enqueue(TransportFuture future, byte[] request) => Queue.Add((future, request));
    }
}
