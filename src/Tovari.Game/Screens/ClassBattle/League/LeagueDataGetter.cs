using Tovari.Engine;

namespace Tovari;

/// <summary>Fetches what the server knows of the league. Without one nobody is ever called back.</summary>
public class LeagueDataGetter
{
    public static LeagueDataGetter Instance => World.Current.State<LeagueDataGetter>();

    /// <summary>The last answer. The result of a battle counts on from the points there.</summary>
    public LeagueCurrentData? LeagueCurrentDataCache { get; private set; }

    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    /// <param name="blocking">The player waits for it.</param>
    public void GetCurrentData(Action<LeagueCurrentData> callback, bool blocking = true)
    {
        if (!Session.UseNetwork())
        {
            LogService.LogWarning("ネットワークモードでテストしてください");
            return;
        }
        var answer = Session.ExecuteLeagueService(new GetCurrentLeagueDataCommand());
        if (blocking)
            Session.WhenAnswered(answer, Take);
        else
            Session.OnAnswered(answer, Take);

        void Take(LeagueCurrentData data)
        {
            LeagueCurrentDataCache = data;
            callback(data);
            AttributionUtils.TrackLeagueScore(data.LeagueUser.LeagueRate);
        }
    }

    public void GetLeagueUser(Action<LeagueUser> callback) => Ask(new GetLeagueUserCommand(), user =>
    {
        callback(user);
        AttributionUtils.TrackLeagueScore(user.LeagueRate);
    });

    public void GetLeagueHistories(Action<List<LeagueHistorySummary>> callback) => Ask(new GetLeagueHistorySummaryCommand(), histories => callback([.. histories]));

    public void GetHistoryMatching(long matchingUserId, Action<LeagueMatching> callback) => Ask(new GetLeagueMatchingCommand(matchingUserId), callback);

    private static void Ask<T>(ServiceFunctionCommand<T, LeagueService> command, Action<T> callback) => Session.WhenAnswered(Session.ExecuteLeagueService(command), callback);
}
