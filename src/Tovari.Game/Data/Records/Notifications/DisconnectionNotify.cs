namespace Tovari;

/// <summary>A connection was lost: the one with this session hash, or any when it is empty.</summary>
[WireType]
public class DisconnectionNotify
{
    public string? Hash { get; set; }
}
