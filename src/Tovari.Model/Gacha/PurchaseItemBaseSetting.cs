namespace Tovari;

/// <summary>All packs of gems, including those that aren't on sale now.</summary>
[WireType]
public class PurchaseItemLineup
{
    public Dictionary<int, PurchaseItemBaseSetting> BaseSettings { get; set; } = [];

    public DateTime NextUpateTimeUtc { get; set; }
}

public enum PurchaseItemType : byte
{
    Gems,
}

/// <summary>A pack of gems for sale.</summary>
[WireType]
public class PurchaseItemBaseSetting
{
    public int Id { get; set; }

    public PurchaseItemType Type { get; set; }

    /// <summary>"{0}" is replaced by the name that players see for gems.</summary>
    public string DisplayName { get; set; } = "";

    public string TextureName { get; set; } = "";

    /// <summary>Packs with a higher value come first.</summary>
    public int Priority { get; set; }

    /// <summary>In yen.</summary>
    public int Price { get; set; }

    /// <summary>Number of gems in the pack.</summary>
    public int Amount { get; set; }

    /// <summary>0 for no limit.</summary>
    public int LimitCount { get; set; }

    public DateTime StartTimestamp { get; set; }

    public DateTime EndTimestamp { get; set; }

    public int PurchasedCount { get; set; }

    public bool HasRemainingPurchaseCount => LimitCount == 0 || PurchasedCount < LimitCount;

    public bool IsEnableTimestamp(DateTime time) => StartTimestamp <= time && time < EndTimestamp;
}
