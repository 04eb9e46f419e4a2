namespace Tovari;

/// <summary>Raises events for usage statistics.</summary>
public class PlayStatistics
{
    public event Action<string> EventObservers = static _ => { };

    public event Action<int> CastleLevelObservers = static _ => { };

    /// <summary>
    /// Raised with the gems that were spent and a suffix for the name of the statistics event, such as the name of a building; empty for none.
    /// </summary>
    public event Action<IResourceChangeDetail, string> UsedGemsObservers = static (_, _) => { };

    /// <summary>The statistics of the current thread's session.</summary>
    public static PlayStatistics Instance => SessionState.Current.Statistics;

    public void ReportEvent(string name) => EventObservers(name);

    public void ReportCastleLevel(int level) => CastleLevelObservers(level);

    public void ReportUsedGems(IResourceChangeDetail details, string target) => UsedGemsObservers(details, target);
}
