namespace Tovari;

/// <summary>A chapter that is open for a time.</summary>
[WireType]
public partial class LimitedStoryChapter
{
    public int Id { get; set; }

    public DateTime CloseDate { get; set; }
}
