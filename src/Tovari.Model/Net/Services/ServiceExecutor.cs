using Newtonsoft.Json;

namespace Tovari;

public static class ServiceIds
{
    public const long SERVER = 1;
    public const long DISPATCH = 2;
    public const long INTER_DISPATCH = 3;

    /// <summary>The lowest id of the services that the server creates for a client. The client receives their ids in service executors.</summary>
    public const long DYNAMIC_BASE = 10000;
}

/// <summary>The client's proxy for one instance of a service on the server.</summary>
[WireType]
public class ServiceExecutor
{
    [JsonIgnore]
    private TransportCommandExecutor? transportCommandExecutor;

    protected long serviceId = -1;

    /// <summary>The session that sends the commands. It sets this property on the executors that it receives.</summary>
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

    /// <summary>Sends a request that was made before the id of the service was known.</summary>
    public void Execute<T>(FunctionTransportFuture<T, SERVICE> future)
    {
        if (future.Command is not ServiceFunctionCommand<T, SERVICE> command)
            throw new ArgumentException($"Unexpected command type {future.Command.GetType()} at {GetType()}");
        command.ServiceId = ServiceId;
        TransportCommandExecutor!.Execute(future, command);
    }
}

/// <summary>A response that contains an executor.</summary>
public interface HasServiceExecutor
{
    ServiceExecutor? ServiceExecutor { get; }
}

/// <summary>Gets the executor of another service from the player's service.</summary>
[WireType]
public class GetServiceExecutorCommand<T> : ServiceFunctionCommand<T, PlayerService>
{
    public override T Execute(PlayerService service) => service.GetServiceExecutor<T>();

    public override string ToString() => $"GetServiceExecutorCommand<{typeof(T).FullName}>";
}
