using Newtonsoft.Json;

namespace Tovari;

public static class ServiceIds
{
    public const long SERVER = 1;
    public const long DISPATCH = 2;
    public const long INTER_DISPATCH = 3;

    /// <summary>The server hands out ids from here up, inside of executors.</summary>
    public const long DYNAMIC_BASE = 10000;
}

/// <summary>Stands for one instance of a service on the server.</summary>
[WireType]
public class ServiceExecutor
{
    [JsonIgnore]
    private TransportCommandExecutor? transportCommandExecutor;

    protected long serviceId = -1;

    /// <summary>The session through which the commands go. It attaches itself to executors that arrive.</summary>
    public TransportCommandExecutor? TransportCommandExecutor
    {
        get => transportCommandExecutor;
        set => transportCommandExecutor = value;
    }

    public void Initialize(long serviceId) => this.serviceId = serviceId;
}

[WireType]
public class ServiceExecutor<SERVICE> : ServiceExecutor
{
    public ServiceExecutor()
    {
    }

    public ServiceExecutor(long serviceId) => Initialize(serviceId);

    public long ServiceId => serviceId;

    public IFunctionFuture<T> Execute<T>(ServiceFunctionCommand<T, SERVICE> command)
    {
        command.ServiceId = ServiceId;
        return TransportCommandExecutor!.Execute(command);
    }

    /// <summary>Sends what was asked before the way to the service was known.</summary>
    public void Execute<T>(FunctionTransportFuture<T, SERVICE> future)
    {
        if (future.Command is not ServiceFunctionCommand<T, SERVICE> command)
            throw new ArgumentException($"Unexpected command type {future.Command.GetType()} at {GetType()}");
        command.ServiceId = ServiceId;
        TransportCommandExecutor!.Execute(future, command);
    }
}

/// <summary>An answer that carries an executor.</summary>
public interface HasServiceExecutor
{
    ServiceExecutor? ServiceExecutor { get; }
}

/// <summary>Asks the player's service for the way to another one.</summary>
[WireType]
public class GetServiceExecutorCommand<T> : ServiceFunctionCommand<T, PlayerService>
{
    public override T Execute(PlayerService service) => service.GetServiceExecutor<T>();

    public override string ToString() => $"GetServiceExecutorCommand<{typeof(T).FullName}>";
}
