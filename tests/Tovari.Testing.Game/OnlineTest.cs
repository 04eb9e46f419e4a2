using System.Reflection;

namespace Tovari;

/// <summary>A session that plays with a server, whose answers come when the test gives them.</summary>
public abstract class OnlineTest : SessionTest, IDisposable
{
    protected OnlineTest()
    {
        session.VokSettings.UseNetWork = true;
        GameLogicComponent.ServerLink = new Link(Server);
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

    /// <summary>Answers the oldest request of that kind, once it has come.</summary>
    protected void Answer<TCommand>(object answer) where TCommand : ICommand
    {
        Server.Answer(Await<TCommand>(), answer);
        Step(0.1f);
    }

    /// <summary>Refuses it with a message after which the player can go on.</summary>
    protected void Fail<TCommand>() where TCommand : ICommand
    {
        var request = Await<TCommand>();
        Server.Waiting.Remove(request);
        request.Exception = new VokCommonException();
        Step(0.1f);
    }

    /// <summary>Lets the session find a service by itself.</summary>
    protected void Introduce<SERVICE>(ServiceExecutor<SERVICE> executor)
    {
        executor.TransportCommandExecutor = Server;
        Server.Answers[typeof(GetServiceExecutorCommand<ServiceExecutor<SERVICE>>)] = executor;
    }

    /// <summary>What the commands of that kind have asked their service for.</summary>
    protected IEnumerable<object?[]> GetRequests<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => Server.Heard.OfType<TCommand>().Select(static command =>
        {
            var desk = DispatchProxy.Create<TService, Desk>();
            command.ExecuteObjectVersion(desk);
            return ((Desk)(object)desk).Arguments;
        });

    /// <summary>The first argument of each.</summary>
    /// <inheritdoc cref="GetRequests"/>
    protected IEnumerable<object?> GetWishes<TCommand, TService>() where TCommand : ServiceFunctionCommand where TService : class
        => GetRequests<TCommand, TService>().Select(static arguments => arguments[0]);

    /// <summary>Services are found on the way.</summary>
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
        throw new InvalidOperationException($"Nobody sent a {typeof(TCommand).Name}");
    }

    /// <summary>Stands in for any service, and only listens.</summary>
    public class Desk : DispatchProxy
    {
        public object?[] Arguments { get; private set; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            Arguments = arguments ?? [];
            return method!.ReturnType is { IsValueType: true } type && type != typeof(void) ? Activator.CreateInstance(type) : null;
        }
    }

    /// <summary>Whoever starts over meets the same server.</summary>
    private sealed class Link(AnsweringServer server) : ServerLink
    {
        public override TransportCommandExecutor Connect(ServerInfo info, Action connected) => server;
    }
}

public sealed class AnsweringServer(Dictionary<Type, object>? answers = null) : TransportCommandExecutor
{
    private static readonly Type[] executors = [.. typeof(ServiceExecutor).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(ServiceExecutor)))];

    public List<TransportFuture> Waiting { get; } = [];

    public List<ICommand> Heard { get; } = [];

    /// <summary>Commands that are answered at once. A function makes a new answer each time.</summary>
    public Dictionary<Type, object> Answers { get; } = answers ?? [];

    /// <summary>Whether clients find their services at once.</summary>
    public bool ShowsServices { get; init; }

    public string? Hash { get; set; }

    public override string? EncryptionHash => Hash;

    /// <summary>In the next frame the line is lost with all that was asked.</summary>
    public bool IsDying { get; set; }

    public override void Update(DateTime utcNow)
    {
        if (!IsDying)
            return;
        Close();
        Waiting.ForEach(static future => future.Exception = new VokException("Lost"));
    }

    public void Answer(TransportFuture future, object answer)
    {
        Waiting.Remove(future);
        future.Response = answer;
    }

    public void TellTime(DateTime utcNow) => TellReceived(utcNow, new Done());

    /// <summary>Null if the command asks for something else.</summary>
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
