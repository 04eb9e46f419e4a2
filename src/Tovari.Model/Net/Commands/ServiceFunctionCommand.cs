using Newtonsoft.Json;

namespace Tovari;

public interface ICommand;

/// <summary>A command that is executed by a service of type <typeparamref name="U"/>.</summary>
public interface FunctionCommand<out T, in U> : ICommand
{
    /// <summary>In UTC. If not set, it becomes the current time when the command is sent.</summary>
    DateTime CommandTime { get; set; }

    T Execute(U service);
}

public interface CommandExecutor
{
    IFunctionFuture<T> Execute<T, U>(FunctionCommand<T, U> command);
}

/// <summary>A call to a service, with its arguments as fields. The process that runs the service executes it.</summary>
[WireType]
public abstract class ServiceFunctionCommand : ICommand
{
    [JsonProperty("S")] private long serviceId;
    [JsonProperty("T")] private DateTime commandTime;

    /// <summary>The id of the service instance that the command is for. It is set when the command is sent.</summary>
    public long ServiceId
    {
        get => serviceId;
        set => serviceId = value;
    }

    public virtual DateTime CommandTime
    {
        get => commandTime;
        set => commandTime = value;
    }

    public abstract object? ExecuteObjectVersion(object service);
}

[WireType]
public abstract class ServiceFunctionCommand<T, U> : ServiceFunctionCommand, FunctionCommand<T, U>
{
    public override object? ExecuteObjectVersion(object service) => Execute((U)service);

    public abstract T Execute(U service);
}

/// <summary>Calls a delegate. Only for services in the same process, because delegates can't be serialized.</summary>
public class ServiceFunction<T, U>(Func<U, T> func) : ServiceFunctionCommand<T, U>
{
    public override T Execute(U service) => func(service);
}
