namespace Tovari;

public enum RuntimeMode : byte
{
    Server,
    Client,
}

/// <summary>Indicates to code that client and server share on which side it runs.</summary>
public sealed class RuntimeEnvironment
{
    public static RuntimeEnvironment Current { get; } = new();

    public RuntimeMode RuntimeMode { get; set; }
}
