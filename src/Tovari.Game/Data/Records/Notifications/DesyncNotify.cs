namespace Tovari;

/// <summary>The server's state and this client's have come apart.</summary>
[WireType]
public class DesyncNotify
{
    /// <summary>For the log, not for the player.</summary>
    public string? Details { get; set; }

    public override string ToString() => $"{nameof(DesyncNotify)}[{Details}]";
}
