namespace Tovari.Server;

/// <summary>The users' fastest victories in each stage.</summary>
public sealed class ClearTimeBook
{
    /// <summary>Best times by stage id, then by user id.</summary>
    public Dictionary<int, Dictionary<long, ClearTime>> Stages { get; set; } = [];

    /// <summary>Final times of the prize stage, by the number of the period, then by user id.</summary>
    public Dictionary<int, Dictionary<long, ClearTime>> Frozen { get; set; } = [];
}

public sealed record ClearTime(int Frames, long ReplayId);

/// <summary>
/// Ranks users by their fastest victories. One stage has prizes, which are sent after each period. A period lasts a week, and its result is
/// displayed for a day before the next one begins.
/// </summary>
internal sealed class ClearTimes(GameServer server)
{
    private const int PrizeStageId = 101;

    private static readonly TimeSpan Week = TimeSpan.FromDays(7);
    private static readonly TimeSpan TimeBetweenPeriodStarts = Week + TimeSpan.FromDays(1);

    private ClearTimeBook Book => server.GetState<ClearTimeBook>();

    private Replays Replays => new(server);

    public static IntRangeDictionary<List<ItemSet>> Prizes
    {
        get
        {
            var prizes = new IntRangeDictionary<List<ItemSet>>();
            prizes.Add(new IntRangeKey(1, 1), [ItemSet.CreateByFreeGems(30)]);
            prizes.Add(new IntRangeKey(2, 10), [ItemSet.CreateByFreeGems(10)]);
            prizes.Add(new IntRangeKey(11, StageClearTimeRankingData.RANKING_BORDER), [ItemSet.CreateByFreeGems(3)]);
            return prizes;
        }
    }

    public static StageClearTimeRankingPrizeHeaderData GetCurrentPeriod()
    {
        var number = (int)((TimeService.UtcNow - DateTime.UnixEpoch) / TimeBetweenPeriodStarts);
        var start = DateTime.UnixEpoch + number * TimeBetweenPeriodStarts;
        return new() { StageId = PrizeStageId, SnapshotVersion = number, DisplayStartTimestamp = start, SnapshotTimestamp = start + Week };
    }

    /// <summary>
    /// Stores the battle if it is the user's fastest victory with all stars. Others don't count: players could otherwise take the first place by
    /// leaving the battle early. After a real user's victory, simulated players that haven't tried the stage yet do so.
    /// </summary>
    public void AddVictory(Account account, StageBattle battle)
    {
        var (stageId, result) = (battle.Battle.SingleStageId, battle.Battle.BattleResult);
        if (result.CurrentStars < CampaignData.STARS_PER_STAGE)
            return;
        if (!Book.Stages.TryGetValue(stageId, out var times))
            Book.Stages.Add(stageId, times = []);
        if (!account.IsSimulated)
            new Rivals(server).PlayStage(stageId);
        if (times.GetValueOrDefault(account.Id) is { } previous && previous.Frames <= result.BattleEndTime)
            return;
        // Keep the replay of the slower victory if a final ranking contains it.
        if (times.Remove(account.Id, out var slower) && !Book.Frozen.Values.Any(frozen => frozen.ContainsValue(slower)))
            Replays.Remove(slower.ReplayId);
        times.Add(account.Id, new(result.BattleEndTime, Replays.Add(battle.CreateReplay())));
        server.Save<ClearTimeBook>();
    }

    /// <param name="version">The number of a finished period; 0 for the current ranking.</param>
    public StageClearTimeRankingData GetRanking(int stageId, int version, long userId)
    {
        var times = (version == 0 ? Book.Stages.GetValueOrDefault(stageId) : Book.Frozen.GetValueOrDefault(version)) ?? [];
        // Negative, so that the shortest time comes first.
        var standings = new Standings([.. times.Select(static user => (user.Key, -(long)user.Value.Frames))], StageClearTimeRankingData.RANKING_BORDER);
        var ownIndex = standings.FindIndexInTop(userId);
        return new StageClearTimeRankingData(
            stageId, [.. standings.TopPlaces.Select(Describe)], ownIndex < 0 && standings.Find(userId) is { } apart ? Describe(apart) : null, ownIndex);

        StageClearTimeRankingUserData Describe(Place place)
        {
            var player = server.Accounts.Find(place.UserId)?.Player;
            return new(
                place.Rank, player?.LeaderCard?.Type.Id ?? 0, place.UserId, player?.Name ?? "", times[place.UserId].Frames, times[place.UserId].ReplayId,
                Masters.VERSION, ApplicationUtils.GetBuildNumber(), ApplicationUtils.GetBuildNumber());
        }
    }

    /// <summary>
    /// Stores the final ranking of the last finished period and sends its prizes, unless this has been done already. Called every second instead of
    /// only at the end of a period, because the server may have been off then.
    /// </summary>
    public void EndPeriod()
    {
        var version = (int)((TimeService.UtcNow - DateTime.UnixEpoch - Week) / TimeBetweenPeriodStarts);
        if (Book.Frozen.ContainsKey(version))
            return;
        Book.Frozen.Add(version, new(Book.Stages.GetValueOrDefault(PrizeStageId) ?? []));
        foreach (var row in GetRanking(PrizeStageId, version, 0).Rankers ?? [])
        {
            if (server.Accounts.Find(row.UserId) is not { IsSimulated: false } account)
                continue;
            foreach (var prize in Prizes.Items.Where(band => band.Key.low <= row.Rank && row.Rank <= band.Key.high).SelectMany(static band => band.Value))
                new Letters(server).Send(account, "クリアタイムランキング 報酬", $"{row.Rank}位になりました。", prize);
        }
        server.Save<ClearTimeBook>();
    }
}
