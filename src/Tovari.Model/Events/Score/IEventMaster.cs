namespace Tovari;

/// <summary>An event that is held for a time.</summary>
public interface IEventMaster
{
    int Id { get; }

    string Title { get; }

    DateTime ReleaseDate { get; }

    /// <summary>From here on nobody sees it any more.</summary>
    DateTime CloseDate { get; }

    /// <summary>How long the rankings are counted after the last battle.</summary>
    TimeSpan AggregateTimeSpan { get; }

    /// <summary>The folder below "UI/Textures/" with a folder of pictures for each event.</summary>
    string UITexturesFolderName { get; }

    /// <summary>Counted from 0.</summary>
    int ReleaseCastleLevel { get; }

    /// <summary>Opens the event's main screen.</summary>
    void CreateMainUI();
}

/// <summary>Something that can't be played any more from a date on.</summary>
public interface IEndDate
{
    DateTime EndDate { get; }
}

/// <summary>The periods of events. Each begins with its first moment and ends before its last.</summary>
public static class EventMasterExtention
{
    public static DateTime GetCurrentServerTime() => TimeService.GetCurrentServerTime();

    /// <summary>Players see it.</summary>
    public static bool IsReleased(this IEventMaster it) => GetCurrentServerTime() is var now && it.ReleaseDate <= now && now < it.CloseDate;

    /// <summary>For events that end.</summary>
    public static bool IsPlayable(this IEventMaster it) => GetCurrentServerTime() is var now && it.ReleaseDate <= now && now < ((IEndDate)it).EndDate;

    public static bool IsEnd(this IEndDate it) => it.EndDate <= GetCurrentServerTime();

    public static bool IsClosed(this IEventMaster it) => it.CloseDate <= GetCurrentServerTime();

    /// <summary>For events that end: nobody fights any more, and nobody knows his rank yet.</summary>
    public static bool IsAggregating(this IEventMaster it)
    {
        var (now, end) = (GetCurrentServerTime(), ((IEndDate)it).EndDate);
        return end <= now && now < end + it.AggregateTimeSpan;
    }

    public static string To(this IEventMaster it) =>
        $"[{it.Id}]: ReleaseDate:{it.ReleaseDate}, EndDate:{((IEndDate)it).EndDate}, CloseDate:{it.CloseDate}";
}
