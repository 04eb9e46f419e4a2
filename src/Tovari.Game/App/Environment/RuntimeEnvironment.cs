namespace Tovari;

public enum RuntimeMode : byte
{
    Server,
    Client,
}

/// <summary>Indicates whether the program is a client or a server. Nothing reads this at the moment.</summary>
public sealed class RuntimeEnvironment
{
    public static RuntimeEnvironment Current { get; } = new();

    public RuntimeMode RuntimeMode { get; set; }
}
