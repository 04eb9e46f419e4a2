namespace Tovari;

/// <summary>One gacha. Each of its <see cref="PriceSettings"/> is one way to draw from it.</summary>
[WireType]
public class GachaBaseSetting
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string TabName { get; set; } = "";

    public int Priority { get; set; }

    /// <summary>Number of banner images for the home screen.</summary>
    public int Banners { get; set; }

    public DateTime StartTimestamp { get; set; }

    public DateTime EndTimestamp { get; set; }

    public int OldestTier { get; set; }

    public int LatestTier { get; set; }

    public Dictionary<int, GachaPriceSetting> PriceSettings { get; set; } = [];

    public string Caution { get; set; } = "";

    /// <summary>The displayed probabilities of the cards, by the id of the price setting.</summary>
    public Dictionary<int, List<GachaRateData>> DisplayRateMaps { get; set; } = [];

    /// <summary>Whether none of the ways to draw costs gems.</summary>
    public bool IsFree => PriceSettings.Values.All(static step => step.IsFree);

    public bool IsEnableTimestamp(DateTime time) => StartTimestamp <= time && time < EndTimestamp;

    public bool IsEnd(DateTime time) => EndTimestamp <= time;
}
