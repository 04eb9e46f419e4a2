using System.Reflection;

namespace Tovari;

/// <summary>
/// A test of a session with a simulated server, which doesn't execute commands. Tests set the responses by <see cref="Respond{TCommand}"/> or
/// <see cref="FakeServer.Responses"/>.
/// </summary>
public abstract class OnlineTest : SessionTest, IDisposable
{
    protected OnlineTest()
    {
        session.VokSettings.UseNetWork = true;
        GameLogicComponent.ServerConnector = new FakeServerConnector(Server);
        session.OnConnecting(Server);
        session.OnConnected(Server);
        session.SetPlayerServiceExecutor(new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE) { TransportCommandExecutor = Server });
    }

    protected FakeServer Server { get; } = new();

    void IDisposable.Dispose()
    {
        session.VokSettings.UseNetWork = false;
        Dispose();
    }

    /// <summary>Waits for a request of this type, and responds to the oldest one.</summary>
    protected void Respond<TCommand>(object response) where TCommand : ICommand
    {
        Server.Respond(WaitForRequest<TCommand>(), response);
        Step(0.1f);
    }

    /// <summary>Waits for a request of this type, and responds with an error that doesn't end the session.</summary>
    protected void RespondWithError<TCommand>() where TCommand : ICommand
    {
        var request = WaitForRequest<TCommand>();
        Server.PendingRequests.Remove(request);
        request.Exception = new VokCommonException();
        Step(0.1f);
    }

    /// <summary>Adds a service that the server returns when the session requests it.</summary>
    protected void RegisterService<SERVICE>(ServiceExecutor<SERVICE> executor)
    {
        executor.TransportCommandExecutor = Server;
        Server.Responses[typeof(GetServiceExecutorCommand<ServiceExecutor<SERVICE>>)] = executor;
    }

    /// <summary>Returns the arguments of the service calls that the server has received as commands of this type, one array per call.</summary>
    protected IEnumerable<object?[]> GetServiceArguments<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => Server.ReceivedCommands.OfType<TCommand>().Select(static command =>
        {
            var recorder = DispatchProxy.Create<TService, RecordingService>();
            command.ExecuteObjectVersion(recorder);
            return ((RecordingService)(object)recorder).Arguments;
        });

    protected IEnumerable<object?> GetFirstArgumentOfEachCall<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => GetServiceArguments<TCommand, TService>().Select(static arguments => arguments[0]);

    /// <summary>Waits for a request of this type. Requests for services get their response in the meantime.</summary>
    private TransportCommandExecutor.TransportFuture WaitForRequest<TCommand>()
    {
        for (var i = 0; i < 20; i++, Step(0.1f))
        {
            if (Server.PendingRequests.Find(static future => future.Command is TCommand) is { } request)
                return request;
            foreach (var future in Server.PendingRequests.ToArray())
            {
                if (Server.CreateRequestedService(future.Command) is { } service)
                    Server.Respond(future, service);
            }
        }
        throw new InvalidOperationException($"The game sent no {typeof(TCommand).Name}");
    }

    /// <summary>A proxy for any service that only records the arguments of the last call.</summary>
    public class RecordingService : DispatchProxy
    {
        public object?[] Arguments { get; private set; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            Arguments = arguments ?? [];
            return method!.ReturnType is { IsValueType: true } type && type != typeof(void) ? Activator.CreateInstance(type) : null;
        }
    }

    /// <summary>Returns the same server for every connection.</summary>
    private sealed class FakeServerConnector(FakeServer server) : ServerConnector
    {
        public override TransportCommandExecutor Connect(ServerInfo info, Action onConnected) => server;
    }
}

public sealed class FakeServer(Dictionary<Type, object>? responses = null) : TransportCommandExecutor
{
    private static readonly Type[] executorTypes = [.. typeof(ServiceExecutor).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(ServiceExecutor)))];

    public List<TransportFuture> PendingRequests { get; } = [];

    public List<ICommand> ReceivedCommands { get; } = [];

    /// <summary>Immediate responses by type of command: an object, an exception, or a function that returns the object.</summary>
    public Dictionary<Type, object> Responses { get; } = responses ?? [];

    /// <summary>Whether requests for services get an immediate response even without an entry in <see cref="Responses"/>.</summary>
    public bool RespondsToServiceRequests { get; init; }

    /// <summary>The value of <see cref="EncryptionHash"/>, which distinguishes this connection from the player's others.</summary>
    public string? Hash { get; set; }

    public override string? EncryptionHash => Hash;

    /// <summary>Whether the connection is lost in the next frame, so that all pending requests fail.</summary>
    public bool LosesConnection { get; set; }

    public override void Update(DateTime utcNow)
    {
        if (!LosesConnection)
            return;
        Close();
        PendingRequests.ForEach(static future => future.Exception = new VokException("The test has closed the connection"));
    }

    public void Respond(TransportFuture future, object response)
    {
        PendingRequests.Remove(future);
        future.Response = response;
    }

    /// <summary>Simulates a response, because the game reads the server's time from every response.</summary>
    public void SendServerTime(DateTime utcNow) => RaiseReceived(utcNow, new Done());

    /// <summary>Creates the requested service. Returns null for commands that don't request a service.</summary>
    public ServiceExecutor? CreateRequestedService(ICommand command)
    {
        if (command.GetType() is not { IsGenericType: true } type || type.GetGenericTypeDefinition() != typeof(GetServiceExecutorCommand<>))
            return null;
        var requestedType = type.GetGenericArguments()[0];
        var executor = (ServiceExecutor)Activator.CreateInstance(executorTypes.First(type => !type.IsAbstract && type.IsSubclassOf(requestedType)))!;
        executor.TransportCommandExecutor = this;
        return executor;
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        ReceivedCommands.Add(future.Command);
        var response = Responses.GetValueOrDefault(future.Command.GetType()) ?? (RespondsToServiceRequests ? CreateRequestedService(future.Command) : null);
        if (response is Exception error)
            future.Exception = error;
        else if (response != null)
            future.Response = response is Func<object> create ? create() : response;
        else
            PendingRequests.Add(future);
    }
}
