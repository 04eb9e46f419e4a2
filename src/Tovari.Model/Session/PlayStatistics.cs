namespace Tovari;

/// <summary>What happens in the game and somebody may want to count. Nobody here knows who listens.</summary>
public class PlayStatistics
{
    public event Action<string> HappenedObservers = static _ => { };

    public event Action<int> CastleLevelObservers = static _ => { };

    /// <summary>Told what was paid, and for what in the words of the statistics.</summary>
    public event Action<IResourceChangeDetail, string> UsedGemsObservers = static (_, _) => { };

    /// <summary>Those of this thread's game.</summary>
    public static PlayStatistics Instance => SessionState.Current.Statistics;

    public void TellHappened(string name) => HappenedObservers(name);

    public void TellCastleLevel(int level) => CastleLevelObservers(level);

    public void TellUsedGems(IResourceChangeDetail details, string target) => UsedGemsObservers(details, target);
}
