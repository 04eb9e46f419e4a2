namespace Tovari;

public enum RuntimeMode : byte
{
    Server,
    Client,
}

/// <summary>Indicates whether code that client and server share is running on the client or on the server.</summary>
public sealed class RuntimeEnvironment
{
    public static RuntimeEnvironment Current { get; } = new();

    public RuntimeMode RuntimeMode { get; set; }
}
