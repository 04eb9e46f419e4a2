namespace Tovari;

/// <summary>One gacha. There may be several ways to draw from it.</summary>
[WireType]
public class GachaBaseSetting
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string TabName { get; set; } = "";

    public int Priority { get; set; }

    /// <summary>The number of its pictures for the home screen.</summary>
    public int Banners { get; set; }

    public DateTime StartTimestamp { get; set; }

    public DateTime EndTimestamp { get; set; }

    public int OldestTier { get; set; }

    public int LatestTier { get; set; }

    public Dictionary<int, GachaPriceSetting> PriceSettings { get; set; } = [];

    public string Caution { get; set; } = "";

    /// <summary>By the id of the way to draw.</summary>
    public Dictionary<int, List<GachaRateData>> DisplayRateMaps { get; set; } = [];

    /// <summary>No way to draw costs gems.</summary>
    public bool IsFree => PriceSettings.Values.All(static step => step.IsFree);

    public bool IsEnableTimestamp(DateTime time) => StartTimestamp <= time && time < EndTimestamp;

    public bool IsEnd(DateTime time) => EndTimestamp <= time;
}
