namespace Tovari;

/// <summary>Checks of periods that stand in tables made by hand. Each stops at the first pair that doesn't fit.</summary>
public static class DateTermsExtensions
{
    public static void CheckOverlap(this IEnumerable<DateTerm> terms, string msg = "")
    {
        DateTerm? reach = null;
        foreach (var cur in Sort(terms))
        {
            if (reach is { } prev && (prev.EndDate == null || cur.StartDate == null || cur.StartDate < prev.EndDate))
                throw new Exception($"{msg} {prev} {cur}");
            reach = cur;
        }
    }

    public static void CheckContinuity(this IEnumerable<DateTerm> terms, string msg = "")
    {
        DateTerm? reached = null;
        foreach (var cur in Sort(terms))
        {
            if (reached is not { } reach)
            {
                reached = cur;
                continue;
            }
            if (reach.EndDate < cur.StartDate)
                throw new Exception($"{msg} {reach} {cur}");
            // An open end reaches for ever.
            if (reach.EndDate != null && (cur.EndDate == null || reach.EndDate < cur.EndDate))
                reached = cur;
        }
    }

    public static void CheckTermsStartDate(this IEnumerable<IEnumerable<DateTermGettable>> groups, string msg = "")
        => CheckSame(groups, GetFirstStartDate, msg);

    public static void CheckTermsEndDate(this IEnumerable<IEnumerable<DateTermGettable>> groups, string msg = "")
        => CheckSame(groups, GetLastEndDate, msg);

    /// <summary>None when no entry has a start.</summary>
    public static DateTime? GetFirstStartDate(this IEnumerable<DateTermGettable> entries) => entries.Min(e => e.Term.StartDate);

    /// <summary>None when no entry has an end.</summary>
    public static DateTime? GetLastEndDate(this IEnumerable<DateTermGettable> entries) => entries.Max(e => e.Term.EndDate);

    private static void CheckSame(IEnumerable<IEnumerable<DateTermGettable>> groups, Func<IEnumerable<DateTermGettable>, DateTime?> read,
        string msg)
    {
        var dates = groups.Select(read).ToList();
        for (var i = 1; i < dates.Count; i++)
        {
            if (dates[i - 1] != dates[i])
                throw new Exception($"{msg} {dates[i - 1]} {dates[i]}");
        }
    }

    /// <summary>Terms without a start come first: they began before all others.</summary>
    private static IEnumerable<DateTerm> Sort(IEnumerable<DateTerm> terms) => terms.OrderBy(t => t.StartDate);
}
