namespace Tovari;

/// <summary>An event that takes place for a limited time.</summary>
public interface IEventMaster
{
    int Id { get; }

    string Title { get; }

    DateTime ReleaseDate { get; }

    /// <summary>The time from which players no longer see the event.</summary>
    DateTime CloseDate { get; }

    /// <summary>Time after the end of the event in which the rankings are calculated.</summary>
    TimeSpan AggregateTimeSpan { get; }

    /// <summary>The folder below "UI/Textures/" that contains a folder of textures for each event.</summary>
    string UITexturesFolderName { get; }

    /// <summary>The castle level that a player needs, counted from 0.</summary>
    int ReleaseCastleLevel { get; }

    /// <summary>Opens the event's main screen.</summary>
    void CreateMainUI();
}

/// <summary>Something that can only be played until a certain date.</summary>
public interface IEndDate
{
    DateTime EndDate { get; }
}

/// <summary>Checks in which period an event is. Each period includes its start but not its end.</summary>
public static class EventMasterExtention
{
    public static DateTime GetCurrentServerTime() => TimeService.GetCurrentServerTime();

    /// <summary>Returns whether players can see the event.</summary>
    public static bool IsReleased(this IEventMaster it) => GetCurrentServerTime() is var now && it.ReleaseDate <= now && now < it.CloseDate;

    /// <summary>Returns whether the event can be played. Only for events that implement <see cref="IEndDate"/>.</summary>
    public static bool IsPlayable(this IEventMaster it) => GetCurrentServerTime() is var now && it.ReleaseDate <= now && now < ((IEndDate)it).EndDate;

    public static bool IsEnd(this IEndDate it) => it.EndDate <= GetCurrentServerTime();

    public static bool IsClosed(this IEventMaster it) => it.CloseDate <= GetCurrentServerTime();

    /// <summary>
    /// Returns whether the event has ended and its rankings are being calculated. Only for events that implement <see cref="IEndDate"/>.
    /// </summary>
    public static bool IsAggregating(this IEventMaster it)
    {
        var (now, end) = (GetCurrentServerTime(), ((IEndDate)it).EndDate);
        return end <= now && now < end + it.AggregateTimeSpan;
    }

    public static string To(this IEventMaster it) =>
        $"[{it.Id}]: ReleaseDate:{it.ReleaseDate}, EndDate:{((IEndDate)it).EndDate}, CloseDate:{it.CloseDate}";
}
