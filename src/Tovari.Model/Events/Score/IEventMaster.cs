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
    public static bool IsReleased(this IEventMaster eventMaster) => GetCurrentServerTime() is var now && eventMaster.ReleaseDate <= now && now < eventMaster.CloseDate;

    /// <summary>Returns whether the event can be played. Only for events that implement <see cref="IEndDate"/>.</summary>
    public static bool IsPlayable(this IEventMaster eventMaster) => GetCurrentServerTime() is var now && eventMaster.ReleaseDate <= now && now < ((IEndDate)eventMaster).EndDate;

    public static bool IsEnd(this IEndDate timedObject) => timedObject.EndDate <= GetCurrentServerTime();

    public static bool IsClosed(this IEventMaster eventMaster) => eventMaster.CloseDate <= GetCurrentServerTime();

    /// <summary>
    /// Returns whether the event has ended and its rankings are being calculated. Only for events that implement <see cref="IEndDate"/>.
    /// </summary>
    public static bool IsAggregating(this IEventMaster eventMaster)
    {
        var (now, end) = (GetCurrentServerTime(), ((IEndDate)eventMaster).EndDate);
        return end <= now && now < end + eventMaster.AggregateTimeSpan;
    }

    /// <summary>Returns the id and the dates of the event as text.</summary>
    public static string To(this IEventMaster eventMaster) =>
        $"[{eventMaster.Id}]: ReleaseDate:{eventMaster.ReleaseDate}, EndDate:{((IEndDate)eventMaster).EndDate}, CloseDate:{eventMaster.CloseDate}";
}
