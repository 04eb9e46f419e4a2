namespace Tovari;

/// <summary>Tells advertisers which of their players got how far. The desktop has none, so nothing is told to anybody.</summary>
public static class AttributionUtils
{
    public static void Initialize()
    {
    }

    public static void OnLogin(long userId)
    {
    }

    public static void TrackSimpleEvent(string name)
    {
    }

    public static void TrackCastleLevel(int level)
    {
    }

    public static void TrackBattleScore(int score)
    {
    }

    public static void TrackLeagueScore(int score)
    {
    }

    public static void TrackTournamentScore(int score)
    {
    }

    public static void TrackUsedGems(PrioritizedResourcesChangeDetails details, string target)
    {
    }

    public static void TrackAcceptFriend()
    {
    }
}
