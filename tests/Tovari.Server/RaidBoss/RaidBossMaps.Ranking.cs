/*
 * Turns the points that SavePlayer stores in Book.Points into standings, for display and for
 * prizes. GetEventRanking and SendRankingPrizes both rank through Rank, but the filter that they
 * pass decides who takes up a place. Book.Paid remembers the events already handled, so repeated
 * calls skip them.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>Rankings by points, and their prizes.</summary>
public sealed partial class RaidBossMaps
{
    public RaidBossEventRankingData GetEventRanking(int eventId, long userId, Predicate<long> isListed)
    {
        var standings = Rank(eventId, isListed);
        var ownIndex = standings.FindIndexInTop(userId);
        // A negative index means that the user isn't among the top places. Only then does he get a
        // separate row and a next goal.
        var ownPlaceBelowTop = ownIndex < 0 ? standings.Find(userId) : null;
        var lastRankWithBetterPrize = ownPlaceBelowTop is { } place ? Master<RaidBossEventMaster>.Get(eventId).TotalPointRankingPrizes.GetNextKeyHigh(place.Rank) : null;
        return new(eventId, [.. standings.TopPlaces.Select(CreateRow)], ownPlaceBelowTop is { } mine ? CreateRow(mine) : null, ownIndex,
            lastRankWithBetterPrize is { } rank && standings.GetPlace(rank) is { } next ? CreateRow(next) : null);
    }

    /// <summary>Sends the ranking prizes of events whose points are final, also to users below the displayed ranks.</summary>
    public void SendRankingPrizes()
    {
        foreach (var raid in Master<RaidBossEventMaster>.GetList().Where(raid => raid.IsEnd() && !raid.IsAggregating() && !Book.Paid.Contains(raid.Id)).ToList())
        {
            // Marked and saved before the first letter, so that an interrupted run isn't repeated
            // and nobody gets a prize twice.
            Book.Paid.Add(raid.Id);
            Save();
            // Simulated players keep their places here although they get no letters: a user behind
            // two of them stays third.
            var standings = Rank(raid.Id, static _ => true);
            foreach (var account in server.Accounts.All.Where(static account => !account.IsSimulated).ToList())
            {
                if (standings.Find(account.Id) is not { } place)
                    continue;
                var prizes = raid.TotalPointRankingPrizes.Items.Where(band => band.Key.low <= place.Rank && place.Rank <= band.Key.high).SelectMany(static band => band.Value);
                foreach (var prize in prizes)
                    new Letters(server).Send(account, raid.Title + " 報酬", $"獲得ポイントランキングで{place.Rank}位になりました。", prize.Clone(true));
            }
        }
    }

    /// <summary>
    /// Users without points have no place, so they get neither a row nor a prize.
    /// </summary>
    private Standings Rank(int eventId, Predicate<long> isListed) => new(
        [.. Book.Points.GetValueOrDefault(eventId, []).Where(user => user.Value > 0 && isListed(user.Key)).Select(static user => (user.Key, user.Value))],
        RaidBossEventRankingData.RANKING_BORDER);

    private RaidBossEventRankingUserData CreateRow(Place place) => CreateRow(place.Rank, place.UserId, place.Value);

    private RaidBossEventRankingUserData CreateRow(int rank, long userId, long points)
    {
        var player = server.Accounts.Find(userId)?.Player;
        return new(rank, player?.LeaderCard?.Type.Id ?? 0, userId, player?.Name, points);
    }
}
