namespace Tovari;

/// <summary>A period that includes its start but not its end. If one of them is null, the period has no limit on that side.</summary>
[WireType]
public readonly struct DateTerm(DateTime? startDate, DateTime? endDate) : IEquatable<DateTerm>
{
    public readonly DateTime? StartDate = startDate;
    public readonly DateTime? EndDate = endDate;

    public static DateTerm CreateFromCsv(CSVReader.CSVLine line, bool isPermitNull)
    {
        var term = new DateTerm(
            Read(line, "StartDate", isPermitNull, "開始日が空です"),
            Read(line, "EndDate", isPermitNull, "終了日が空です"));
        if (!term.IsValid())
            line.ThrowException("開始日が終了日以降になっています");
        return term;
    }

    public bool IsValid() => StartDate == null || EndDate == null || StartDate < EndDate;

    public bool IsEnable(DateTime dateTime) => (StartDate == null || StartDate <= dateTime) && (EndDate == null || dateTime < EndDate);

    /// <summary>Converts start and end from the device's local time to UTC.</summary>
    public DateTerm ConvertToUtc() => new(ToUtc(StartDate), ToUtc(EndDate));

    public bool Equals(DateTerm other) => StartDate?.Ticks == other.StartDate?.Ticks && EndDate?.Ticks == other.EndDate?.Ticks;

    public override bool Equals(object? obj) => obj is DateTerm other && Equals(other);

    public override int GetHashCode()
    {
        var hash = 16337 + 31 * (long)GetDateHash(StartDate) + GetDateHash(EndDate);
        return (int)hash ^ (int)(hash >> 32);
    }

    public override string ToString() => $"'{StartDate} - {EndDate}'";

    private static DateTime? Read(CSVReader.CSVLine line, string column, bool isPermitNull, string emptyMessage)
    {
        var text = line.GetString(column);
        if (text.Length > 0)
            return Convert.ToDateTime(text);
        if (!isPermitNull)
            line.ThrowException(emptyMessage);
        return null;
    }

    private static DateTime? ToUtc(DateTime? date) => date == null ? null : TimeService.ConvertToUtc(date.Value);

    private static int GetDateHash(DateTime? date) => date == null ? 0 : (int)date.Value.Ticks;
}

public interface DateTermGettable
{
    DateTerm Term { get; }
}

/// <summary>Checks periods of time. A failed check throws an exception with the two periods or dates that don't fit together.</summary>
public static class DateTermsExtensions
{
    public static void CheckOverlap(this IEnumerable<DateTerm> terms, string msg = "")
    {
        DateTerm? previous = null;
        foreach (var cur in Sort(terms))
        {
            if (previous is { } prev && (prev.EndDate == null || cur.StartDate == null || cur.StartDate < prev.EndDate))
                throw new Exception($"{msg} {prev} {cur}");
            previous = cur;
        }
    }

    public static void CheckContinuity(this IEnumerable<DateTerm> terms, string msg = "")
    {
        DateTerm? latestOrNull = null;
        foreach (var cur in Sort(terms))
        {
            if (latestOrNull is not { } latest)
            {
                latestOrNull = cur;
                continue;
            }
            if (latest.EndDate < cur.StartDate)
                throw new Exception($"{msg} {latest} {cur}");
            // A period without an end never ends, so no other can end later.
            if (latest.EndDate != null && (cur.EndDate == null || latest.EndDate < cur.EndDate))
                latestOrNull = cur;
        }
    }

    /// <summary>Throws unless the first start date is the same in all groups.</summary>
    public static void CheckTermsStartDate(this IEnumerable<IEnumerable<DateTermGettable>> groups, string msg = "")
        => CheckEqualDates(groups, GetFirstStartDate, msg);

    /// <summary>Throws unless the last end date is the same in all groups.</summary>
    public static void CheckTermsEndDate(this IEnumerable<IEnumerable<DateTermGettable>> groups, string msg = "")
        => CheckEqualDates(groups, GetLastEndDate, msg);

    /// <summary>Returns null if no entry has a start.</summary>
    public static DateTime? GetFirstStartDate(this IEnumerable<DateTermGettable> entries) => entries.Min(e => e.Term.StartDate);

    /// <summary>Returns null if no entry has an end.</summary>
    public static DateTime? GetLastEndDate(this IEnumerable<DateTermGettable> entries) => entries.Max(e => e.Term.EndDate);

    private static void CheckEqualDates(IEnumerable<IEnumerable<DateTermGettable>> groups, Func<IEnumerable<DateTermGettable>, DateTime?> getDate,
        string msg)
    {
        var dates = groups.Select(getDate).ToList();
        for (var i = 1; i < dates.Count; i++)
        {
            if (dates[i - 1] != dates[i])
                throw new Exception($"{msg} {dates[i - 1]} {dates[i]}");
        }
    }

    /// <summary>Terms without a start come first: they began before all others.</summary>
    private static IEnumerable<DateTerm> Sort(IEnumerable<DateTerm> terms) => terms.OrderBy(t => t.StartDate);
}
