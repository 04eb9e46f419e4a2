namespace Tovari;

/// <summary>A season of the league.</summary>
[WireType]
public class EventSeason
{
    public DateTerm Term { get; set; }

    /// <exception cref="InvalidOperationException">The season has no such date.</exception>
    public DateTime StartDate => Term.StartDate!.Value;

    /// <inheritdoc cref="StartDate"/>
    public DateTime EndDate => Term.EndDate!.Value;
}

[WireType]
public class EventSeasonList : List<EventSeason>;
