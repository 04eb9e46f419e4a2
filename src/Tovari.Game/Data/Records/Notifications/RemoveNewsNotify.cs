namespace Tovari;

/// <summary>News were taken back.</summary>
[WireType]
public class RemoveNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}
