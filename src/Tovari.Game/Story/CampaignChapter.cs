namespace Tovari;

/// <summary>A chapter of the main story with its stages in the order of play.</summary>
[WireType]
public partial class CampaignChapter
{
    public int Id { get; set; }

    public string Title { get; set; } = "";

    public int ReleaseCastleLevelCondition { get; set; }

    public List<Campaign> Campaigns { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    /// <summary>From when on clear times count.</summary>
    public DateTime ClearTimeRewardReleaseDateTime { get; set; }
}
