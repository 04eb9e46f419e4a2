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

    void IDisposable.Dispose()
    {
        session.VokSettings.UseNetWork = false;
        Dispose();
    }

    /// <summary>Answers the oldest request of that kind, once it has come. Services are found on the way.</summary>
    protected void Answer<TCommand>(object answer) where TCommand : ICommand
    {
        for (var i = 0; i < 20; i++)
        {
            if (Server.Waiting.Find(static future => future.Command is TCommand) is { } found)
            {
                Server.Answer(found, answer);
                Step(0.1f);
                return;
            }
            foreach (var future in Server.Waiting.ToArray())
            {
                if (future.Command.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(GetServiceExecutorCommand<>))
                    Server.Answer(future, MakeExecutor(type.GetGenericArguments()[0]));
            }
            Step(0.1f);
        }
        Assert.Fail($"Nobody sent a {typeof(TCommand).Name}");
    }

    private ServiceExecutor MakeExecutor(Type wanted)
    {
        var executor = (ServiceExecutor)Activator.CreateInstance(executors.First(type => !type.IsAbstract && type.IsSubclassOf(wanted)))!;
        executor.TransportCommandExecutor = Server;
        return executor;
    }
}

internal sealed class AnsweringServer : TransportCommandExecutor
{
    public List<TransportFuture> Waiting { get; } = [];

    public void Answer(TransportFuture future, object answer)
    {
        Waiting.Remove(future);
        future.Response = answer;
    }

    protected override void Enqueue(TransportFuture future, byte[] request) => Waiting.Add(future);
}
