namespace Tovari;

/// <summary>
/// Data for which the player's record has no fields. It is saved after the record in the same file, so that the two always match.
/// </summary>
[WireType]
public class LocalPlayerData
{
    private readonly List<int> gotCardTypeIds = [];

    // The side stages that are no longer new to the player, and those that are open, but that he hasn't tried yet.
    private readonly List<int> openedSideStageIds = [];
    private readonly List<int> notPlaySideStageIds = [];

    /// <summary>The stage of the main story that is marked as new; -1 for none.</summary>
    private readonly int notPlaySingleStageId = -1;

    private readonly List<uint> readStoryIds = [];
    private readonly List<TweetMessage> tweets = [];
    private readonly List<ScoreEventPlayer> scoreEvents = [];
    private readonly List<Spell> spells = [];
    private readonly List<ProduceMagic> spellsInTheMaking = [];

    /// <summary>The time up to which the production of spells has been calculated.</summary>
    private readonly DateTime productionTime;

    /// <summary>For each entry of <see cref="scoreEvents"/>, the points required for those prizes that the player hasn't been shown yet.</summary>
    private readonly List<long[]> untoldPrizes = [];

    /// <summary>
    /// The event runs whose results haven't been shown yet, each in a separate <see cref="ScoreEventPlayer"/>, because runs can't be serialized
    /// alone.
    /// </summary>
    private readonly List<ScoreEventPlayer> untoldRuns = [];

    public LocalPlayerData(Player player)
    {
        gotCardTypeIds = player.GotCardTypeIdList;
        openedSideStageIds = player.OpenedSideStageIdList;
        (notPlaySingleStageId, notPlaySideStageIds) = (player.NotPlaySingleStageId, player.NotPlaySideStageIdList);
        readStoryIds = [.. player.Stories.ReadStoryIds];
        tweets = player.Tweets;
        scoreEvents = player.ScoreEvents;
        untoldPrizes = scoreEvents.ConvertAll(static it => it.NeedPopupPrizes.Select(static prize => prize.Key).ToArray());
        untoldRuns = [.. scoreEvents.SelectMany(static it => it.WrapRunsToShow())];
        if (FindLaboratory(player) is not { } laboratory)
            return;
        spells = laboratory.SpellList;
        spellsInTheMaking = [.. laboratory.TimedMagicProducer.ProduceMagics];
        productionTime = laboratory.TimedMagicProducer.CalculatedUntil;
    }

    private LocalPlayerData()
    {
    }

    public void CopyTo(Player player)
    {
        player.GotCardTypeIdList.AddRange(gotCardTypeIds.Except(player.GotCardTypeIdList).ToArray());
        player.OpenedSideStageIdList.AddRange(openedSideStageIds.Except(player.OpenedSideStageIdList).ToArray());
        player.NotPlaySingleStageId = notPlaySingleStageId;
        player.NotPlaySideStageIdList.AddRange(notPlaySideStageIds.Except(player.NotPlaySideStageIdList).ToArray());
        player.Stories.AddReadStories(readStoryIds);
        player.Tweets = tweets;
        player.ScoreEvents.AddRange(scoreEvents);
        foreach (var (i, prizes) in untoldPrizes.Index())
            scoreEvents[i].RestoreNeedPopupPrizes(prizes);
        foreach (var run in untoldRuns)
            player.GetScoreEvent(run.EventId).NeedPopupCourseResult.Enqueue(new(run.CurrentCourseResult!, run.HighEventPoint));
        FindLaboratory(player)?.Restore(spells, spellsInTheMaking, productionTime);
    }

    private static MagicLaboratory? FindLaboratory(Player player) => player.Field.GetBuildingByType(MapType.MagicLaboratory) as MagicLaboratory;
}
