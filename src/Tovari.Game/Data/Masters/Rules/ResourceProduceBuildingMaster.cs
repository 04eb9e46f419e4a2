/*
 * Turns an hourly output into the time per unit: 1800 per hour gives 2 seconds.
 */
namespace Tovari;

public partial class ResourceProduceBuildingMaster
{
    private const int SECONDS_PER_HOUR = 3600;

    public FixedPoint GetSecondsPerUnit()
    {
        var seconds = FixedPoint.Create(SECONDS_PER_HOUR) / ResourcePerHour;
        // Keeps very high rates from yielding zero seconds.
        return seconds < FixedPoint.SMALLEST_FRACTION ? FixedPoint.SMALLEST_FRACTION : seconds;
    }
}
