using Tovari.Engine;

namespace Tovari;

/// <summary>Requests the league's data from the server. Without a server, callbacks are never called.</summary>
public class LeagueDataGetter
{
    public static LeagueDataGetter Instance => World.Current.State<LeagueDataGetter>();

    /// <summary>
    /// The last response to <see cref="GetCurrentData"/>. The result screen of a league battle reads the player's previous points from it.
    /// </summary>
    public LeagueCurrentData? LeagueCurrentDataCache { get; private set; }

    private static GameLogicComponent Session => GameLogicComponent.Instance!;

    /// <param name="blocking">Whether the player has to wait for the response.</param>
    public void GetCurrentData(Action<LeagueCurrentData> callback, bool blocking = true)
    {
        if (!Session.UseNetwork())
        {
            LogService.LogWarning("ネットワークモードでテストしてください");
            return;
        }
        var response = Session.ExecuteLeagueService(new GetCurrentLeagueDataCommand());
        if (blocking)
            Session.WhenAnswered(response, HandleData);
        else
            Session.WhenAnsweredWithoutBlocking(response, HandleData);

        void HandleData(LeagueCurrentData data)
        {
            LeagueCurrentDataCache = data;
            callback(data);
            AttributionUtils.TrackLeagueScore(data.LeagueUser.LeagueRate);
        }
    }

    public void GetLeagueUser(Action<LeagueUser> callback) => SendRequest(new GetLeagueUserCommand(), user =>
    {
        callback(user);
        AttributionUtils.TrackLeagueScore(user.LeagueRate);
    });

    public void GetLeagueHistories(Action<List<LeagueHistorySummary>> callback) => SendRequest(new GetLeagueHistorySummaryCommand(), histories => callback([.. histories]));

    /// <param name="matchingUserId">Id of a league group, not of a user.</param>
    public void GetHistoryMatching(long matchingUserId, Action<LeagueMatching> callback) => SendRequest(new GetLeagueMatchingCommand(matchingUserId), callback);

    private static void SendRequest<T>(ServiceFunctionCommand<T, LeagueService> command, Action<T> callback) => Session.WhenAnswered(Session.ExecuteLeagueService(command), callback);
}
