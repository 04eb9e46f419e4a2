namespace Tovari;

/// <summary>News were opened, perhaps on another device.</summary>
[WireType]
public class OpenNewsNotify
{
    public long NewsId { get; set; }

    public NewsType NewsType { get; set; }
}
