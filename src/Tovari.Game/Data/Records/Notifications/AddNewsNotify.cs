namespace Tovari;

/// <summary>News were published.</summary>
[WireType]
public class AddNewsNotify
{
    public NewsSummary? NewsSummary { get; set; }
}
