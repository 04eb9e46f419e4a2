/*
 * Prices waiting time in gems by linear interpolation between the rows of a table, which must stay
 * sorted by rising seconds.
 */
namespace Tovari;

public static partial class ConversionUtils
{
    private static readonly (int Seconds, int Gems)[] timePrices =
        [(100, 1), (1000, 6), (10000, 36), (100000, 216), (1000000, 1296), (10000000, 7776)];

    /// <summary>The price of not waiting: each second costs less than the one before.</summary>
    public static int TimeToGems(int seconds)
    {
        // Zero and negative times cost nothing; 1 to 100 seconds cost the first row's single gem.
        if (seconds < 1)
            return 0;
        var (fromSeconds, fromGems) = timePrices[0];
        if (seconds <= fromSeconds)
            return fromGems;
        // The first row can't match here, as longer times only get this far, so the division by a
        // zero span is never reached. For 550 seconds the row (1000, 6) matches: 1 + 450 * 5 / 900
        // = 3, rounded down.
        foreach (var (toSeconds, toGems) in timePrices)
        {
            if (seconds <= toSeconds)
                return fromGems + (int)((long)(seconds - fromSeconds) * (toGems - fromGems) / (toSeconds - fromSeconds));
            (fromSeconds, fromGems) = (toSeconds, toGems);
        }
        // Beyond the last row the price grows in proportion: 20000000 seconds cost 15552 gems. The
        // product needs a long, as it exceeds an int.
        return (int)((long)seconds * fromGems / fromSeconds);
    }
}
