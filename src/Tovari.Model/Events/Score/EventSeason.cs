namespace Tovari;

/// <summary>A season of the battles between classes.</summary>
[WireType]
public class EventSeason
{
    public DateTerm Term { get; set; }

    /// <exception cref="InvalidOperationException">The season has none.</exception>
    public DateTime StartDate => Term.StartDate!.Value;

    /// <inheritdoc cref="StartDate"/>
    public DateTime EndDate => Term.EndDate!.Value;
}

[WireType]
public class EventSeasonList : List<EventSeason>;
