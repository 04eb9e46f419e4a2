/*
 * Shares a one-second span, created once, so callers needn't build it.
 */
namespace Tovari;

public static class TimeUtils
{
    public static readonly TimeSpan TIMESPAN_SECOND = TimeSpan.FromSeconds(1);
}
