using Newtonsoft.Json;

namespace Tovari;

public interface ICommand;

/// <summary>A command that a service of type <typeparamref name="U"/> answers.</summary>
public interface FunctionCommand<out T, in U> : ICommand
{
    /// <summary>Universal time; the default until the session or its maker stamps it.</summary>
    DateTime CommandTime { get; set; }

    T Execute(U service);
}

public interface CommandExecutor
{
    IFunctionFuture<T> Execute<T, U>(FunctionCommand<T, U> command);
}

/// <summary>A call of a server's service: its fields are the arguments. Only the server runs it.</summary>
[WireType]
public abstract class ServiceFunctionCommand : ICommand
{
    [JsonProperty("S")] private long serviceId;
    [JsonProperty("T")] private DateTime commandTime;

    /// <summary>Which instance of the service it goes to. Whoever sends it writes that.</summary>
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

/// <summary>For services in the same process: functions don't travel.</summary>
public class ServiceFunction<T, U>(Func<U, T> func) : ServiceFunctionCommand<T, U>
{
    public override T Execute(U service) => func(service);
}
