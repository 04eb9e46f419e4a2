namespace Tovari;

public enum RuntimeMode : byte
{
    Server,
    Client,
}

/// <summary>Tells the rules that client and server share on which side they run.</summary>
public sealed class RuntimeEnvironment
{
    public static RuntimeEnvironment Current { get; } = new();

    public RuntimeMode RuntimeMode { get; set; }
}
