/*
 * Models a half-open period in which either end may be missing. CreateFromCsv reads both columns
 * through Read and then reports a period that IsValid rejects, whereas the constructor and
 * ConvertToUtc check nothing. Comparisons look only at ticks, so a moment passed to IsEnable must
 * be in the same time zone as the ends.
 */
namespace Tovari;

/// <summary>A period from its start up to, not including, its end. A missing end leaves it open.</summary>
public readonly struct DateTerm(DateTime? startDate, DateTime? endDate) : IEquatable<DateTerm>
{
    public DateTime? StartDate { get; } = startDate;

    public DateTime? EndDate { get; } = endDate;

    public static DateTerm CreateFromCsv(CSVReader.CSVLine line, bool isPermitNull)
    {
        var term = new DateTerm(
            Read(line, "StartDate", isPermitNull, "開始日が空です"),
            Read(line, "EndDate", isPermitNull, "終了日が空です"));
        if (!term.IsValid())
            line.ThrowException("開始日が終了日以降になっています");
        return term;
    }

    /// <summary>
    /// Equal ends fail too, because such a period would contain no moment.
    /// </summary>
    public bool IsValid() => StartDate == null || EndDate == null || StartDate < EndDate;

    public bool IsEnable(DateTime dateTime) => (StartDate == null || StartDate <= dateTime) && (EndDate == null || dateTime < EndDate);

    /// <summary>Reads the ends as times of this device.</summary>
    public DateTerm ConvertToUtc() => new(ToUtc(StartDate), ToUtc(EndDate));

    public bool Equals(DateTerm other) => StartDate?.Ticks == other.StartDate?.Ticks && EndDate?.Ticks == other.EndDate?.Ticks;

    public override bool Equals(object? obj) => obj is DateTerm other && Equals(other);

    public override int GetHashCode()
    {
        // Folds the upper half of the long into the lower; with both ends missing the result is
        // 16337.
        var hash = 16337 + 31 * (long)EndHash(StartDate) + EndHash(EndDate);
        return (int)hash ^ (int)(hash >> 32);
    }

    public override string ToString() => $"'{StartDate} - {EndDate}'";

    private static DateTime? Read(CSVReader.CSVLine line, string column, bool isPermitNull, string emptyMessage)
    {
        var text = line.GetString(column);
        // Parses by the current culture, and throws if the text isn't a date.
        if (text.Length > 0)
            return Convert.ToDateTime(text);
        if (!isPermitNull)
            line.ThrowException(emptyMessage);
        return null;
    }

    private static DateTime? ToUtc(DateTime? date) => date == null ? null : TimeService.ConvertToUtc(date.Value);

    private static int EndHash(DateTime? date) => date == null ? 0 : (int)date.Value.Ticks;
}
