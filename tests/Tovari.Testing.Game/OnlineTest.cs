using System.Reflection;

namespace Tovari;

/// <summary>A test of a session with a simulated server. The test itself determines the responses.</summary>
public abstract class OnlineTest : SessionTest, IDisposable
{
    protected OnlineTest()
    {
        session.VokSettings.UseNetWork = true;
        GameLogicComponent.ServerConnector = new FakeServerConnector(Server);
        session.Open(Server);
        session.Connect(Server);
        session.SetPlayerService(new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE) { TransportCommandExecutor = Server });
    }

    protected AnsweringServer Server { get; } = new();

    void IDisposable.Dispose()
    {
        session.VokSettings.UseNetWork = false;
        Dispose();
    }

    /// <summary>Waits for a request of this type, and responds to the oldest one.</summary>
    protected void Answer<TCommand>(object answer) where TCommand : ICommand
    {
        Server.Answer(Await<TCommand>(), answer);
        Step(0.1f);
    }

    /// <summary>Waits for a request of this type, and responds with an error that doesn't end the session.</summary>
    protected void Fail<TCommand>() where TCommand : ICommand
    {
        var request = Await<TCommand>();
        Server.Waiting.Remove(request);
        request.Exception = new VokCommonException();
        Step(0.1f);
    }

    /// <summary>Adds a service that the server returns when the session requests it.</summary>
    protected void RegisterService<SERVICE>(ServiceExecutor<SERVICE> executor)
    {
        executor.TransportCommandExecutor = Server;
        Server.Answers[typeof(GetServiceExecutorCommand<ServiceExecutor<SERVICE>>)] = executor;
    }

    /// <summary>Returns the arguments of the service calls that the server has received as commands of this type.</summary>
    protected IEnumerable<object?[]> GetRequests<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => Server.Heard.OfType<TCommand>().Select(static command =>
        {
            var desk = DispatchProxy.Create<TService, RecordingService>();
            command.ExecuteObjectVersion(desk);
            return ((RecordingService)(object)desk).Arguments;
        });

    /// <summary>Returns the first argument of each service call.</summary>
    /// <inheritdoc cref="GetRequests"/>
    protected IEnumerable<object?> GetFirstArguments<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => GetRequests<TCommand, TService>().Select(static arguments => arguments[0]);

    /// <summary>Waits for a request of this type. Requests for services get their response in the meantime.</summary>
    private TransportCommandExecutor.TransportFuture Await<TCommand>()
    {
        for (var i = 0; i < 20; i++, Step(0.1f))
        {
            if (Server.Waiting.Find(static future => future.Command is TCommand) is { } found)
                return found;
            foreach (var future in Server.Waiting.ToArray())
            {
                if (Server.FindService(future.Command) is { } service)
                    Server.Answer(future, service);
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
    private sealed class FakeServerConnector(AnsweringServer server) : ServerConnector
    {
        public override TransportCommandExecutor Connect(ServerInfo info, Action connected) => server;
    }
}

public sealed class AnsweringServer(Dictionary<Type, object>? answers = null) : TransportCommandExecutor
{
    private static readonly Type[] executors = [.. typeof(ServiceExecutor).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(ServiceExecutor)))];

    public List<TransportFuture> Waiting { get; } = [];

    public List<ICommand> Heard { get; } = [];

    /// <summary>Commands with an immediate response: an object, an exception, or a function that creates a new object each time.</summary>
    public Dictionary<Type, object> Answers { get; } = answers ?? [];

    /// <summary>Whether requests for services get an immediate response.</summary>
    public bool ShowsServices { get; init; }

    public string? Hash { get; set; }

    public override string? EncryptionHash => Hash;

    /// <summary>Whether the connection is lost in the next frame, with all pending requests.</summary>
    public bool IsDying { get; set; }

    public override void Update(DateTime utcNow)
    {
        if (!IsDying)
            return;
        Close();
        Waiting.ForEach(static future => future.Exception = new VokException("The test has closed the connection"));
    }

    public void Answer(TransportFuture future, object answer)
    {
        Waiting.Remove(future);
        future.Response = answer;
    }

    public void TellTime(DateTime utcNow) => TellReceived(utcNow, new Done());

    /// <summary>Creates the requested service. Returns null for commands that don't request a service.</summary>
    public ServiceExecutor? FindService(ICommand command)
    {
        if (command.GetType() is not { IsGenericType: true } type || type.GetGenericTypeDefinition() != typeof(GetServiceExecutorCommand<>))
            return null;
        var wanted = type.GetGenericArguments()[0];
        var executor = (ServiceExecutor)Activator.CreateInstance(executors.First(type => !type.IsAbstract && type.IsSubclassOf(wanted)))!;
        executor.TransportCommandExecutor = this;
        return executor;
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        Heard.Add(future.Command);
        var answer = Answers.GetValueOrDefault(future.Command.GetType()) ?? (ShowsServices ? FindService(future.Command) : null);
        if (answer is Exception error)
            future.Exception = error;
        else if (answer != null)
            future.Response = answer is Func<object> make ? make() : answer;
        else
            Waiting.Add(future);
    }
}
