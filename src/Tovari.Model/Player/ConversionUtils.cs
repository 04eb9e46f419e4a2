namespace Tovari;

/// <summary>Calculates the prices of resources and time in gems. Large amounts cost less per unit than small ones.</summary>
public static class ConversionUtils
{
    // Points of the price curves. ResToGems interpolates between them.
    private static readonly (int Amount, int Gems)[] goldToGems =
        [(100, 1), (1000, 2), (10000, 10), (100000, 50), (1000000, 250), (10000000, 1250), (100000000, 6000)];

    private static readonly (int Amount, int Gems)[] wheatToGems = [(100, 1), (1000, 4), (10000, 20), (100000, 100)];

    private static readonly (int Amount, int Gems)[] milkToGems =
        [(10, 1), (100, 5), (1000, 25), (10000, 125), (100000, 600), (1000000, 3000)];

    private static readonly (int Seconds, int Gems)[] timeToGems =
        [(100, 1), (1000, 6), (10000, 36), (100000, 216), (1000000, 1296), (10000000, 7776)];

    public static int ResourceToGems(ResourceType resourceType, int x) => resourceType switch
    {
        ResourceType.Milk => ResToGems(milkToGems, x),
        ResourceType.Wheat => ResToGems(wheatToGems, x),
        ResourceType.Gold => ResToGems(goldToGems, x),
        _ => throw new ArgumentException("unknown ... " + resourceType),
    };

    /// <summary>Returns the price of skipping a waiting time.</summary>
    public static int TimeToGems(int seconds) => ResToGems(timeToGems, seconds);

    public static int SupposesCastleLevelToStrength(CardType cardType) => cardType.SupposesCastleLevel is >= 1 and <= 10 and var level
        ? level
        : throw new ArgumentException("Unknown supposes castle level: " + cardType.SupposesCastleLevel);

    /// <summary>Interpolates linearly between the points. Beyond the last one, the price is proportional to the amount.</summary>
    private static int ResToGems((int Amount, int Gems)[] points, int x)
    {
        if (x < 1)
            return 0;
        var (fromAmount, fromGems) = points[0];
        if (x <= fromAmount)
            return fromGems;
        foreach (var (toAmount, toGems) in points)
        {
            if (x <= toAmount)
                return fromGems + (int)((long)(x - fromAmount) * (toGems - fromGems) / (toAmount - fromAmount));
            (fromAmount, fromGems) = (toAmount, toGems);
        }
        return (int)((long)x * fromGems / fromAmount);
    }
}
