/*
 * Gives tests a session whose server lives in memory. The constructor connects the session to an
 * AnsweringServer and sets a player service that sends through it. A command that is sent arrives
 * in Enqueue, which notes it in Heard and either answers it from Answers or leaves it in Waiting.
 * Answer and Fail find such a request through Await, complete it and let a tenth of a second pass,
 * so that the session can react.
 */
namespace Tovari;

/// <summary>A session that plays with a server, whose answers come when the test gives them.</summary>
public abstract class OnlineStage : SessionStage, IDisposable
{
    private static readonly Type[] executors = [.. typeof(ServiceExecutor).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(ServiceExecutor)))];

    protected OnlineStage()
    {
        session.VokSettings.UseNetWork = true;
        session.Connect(Server);
        session.SetPlayerService(new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE) { TransportCommandExecutor = Server });
    }

    private protected AnsweringServer Server { get; } = new();

    /// <summary>
    /// Naming IDisposable again makes a call through the interface land here. The inner Dispose()
    /// is the inherited method, so this does not call itself.
    /// </summary>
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
        // Enqueue looks answers up by the exact runtime type, so only a lookup of this very
        // service is answered by the entry.
        Server.Answers[typeof(GetServiceExecutorCommand<ServiceExecutor<SERVICE>>)] = executor;
    }

    /// <summary>Services are found on the way.</summary>
    private TransportCommandExecutor.TransportFuture Await<TCommand>()
    {
        // Twenty rounds of 0.1 seconds give the request two seconds to come. Each round also
        // answers pending service lookups, since the wanted command may be sent only after them.
        for (var i = 0; i < 20; i++, Step(0.1f))
        {
            if (Server.Waiting.Find(static future => future.Command is TCommand) is { } found)
                return found;
            // Server.Answer removes from Waiting, so the loop runs over a copy.
            foreach (var future in Server.Waiting.ToArray())
            {
                if (future.Command.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(GetServiceExecutorCommand<>))
                    Server.Answer(future, MakeExecutor(type.GetGenericArguments()[0]));
            }
        }
        throw new InvalidOperationException($"Nobody sent a {typeof(TCommand).Name}");
    }

    private ServiceExecutor MakeExecutor(Type wanted)
    {
        // The first concrete subclass is taken. Without one First throws, and the class needs a
        // constructor without parameters.
        var executor = (ServiceExecutor)Activator.CreateInstance(executors.First(type => !type.IsAbstract && type.IsSubclassOf(wanted)))!;
        executor.TransportCommandExecutor = Server;
        return executor;
    }
}

internal sealed class AnsweringServer : TransportCommandExecutor
{
    public List<TransportFuture> Waiting { get; } = [];

    public List<ICommand> Heard { get; } = [];

    /// <summary>Commands that are answered at once.</summary>
    public Dictionary<Type, object> Answers { get; } = [];

    public string? Hash { get; set; }

    public override string? EncryptionHash => Hash;

    public void Answer(TransportFuture future, object answer)
    {
        Waiting.Remove(future);
        future.Response = answer;
    }

    protected override void Enqueue(TransportFuture future, byte[] request)
    {
        Heard.Add(future.Command);
        if (Answers.TryGetValue(future.Command.GetType(), out var answer))
            future.Response = answer;
        else
            Waiting.Add(future);
    }
}
