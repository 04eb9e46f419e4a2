namespace Tovari;

public partial class TierType
{
    public DateTime GetReleaseDate() => DateTime.FromBinary(ReleaseDateTime);

    public bool IsReleased(DateTime serverTime) => GetReleaseDate() <= serverTime;

    /// <summary>Returns when the next tier is released; <see cref="DateTime.MaxValue"/> if none is left.</summary>
    public static DateTime GetNextReleaseDate(DateTime serverTime) =>
        Master<TierType>.GetList()
            .Where(tier => !tier.IsReleased(serverTime))
            .Select(tier => tier.GetReleaseDate())
            .DefaultIfEmpty(DateTime.MaxValue)
            .Min();
}
