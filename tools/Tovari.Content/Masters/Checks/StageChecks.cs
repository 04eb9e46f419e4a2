/*
 * Checks the chapters of the main, side, limited and score event stories, and starts the raid
 * checks. CheckChapters applies the rules common to all stories, and the later methods add those
 * of a single kind of story. One set of stage ids passes through all calls of CheckChapters and on
 * to RaidBossChecks, so an id used twice is found even across stories. The order of the calls in
 * Run therefore matters. CheckRewards and CheckCard are shared helpers that report through the
 * entry of the record concerned.
 */
namespace Tovari.Content;

/// <summary>Checks the chapters and stages of all stories.</summary>
internal static class StageChecks
{
    /// <summary>
    /// Applies to both reward lists of a stage: those for medals and those for clear times.
    /// </summary>
    private const int StarsPerStage = 3;

    /// <summary>The number of stage buttons on the map of a chapter.</summary>
    private const int MaxStagesPerChapter = 10;

    /// <summary>The id of a stage's scene contains the id of the stage in 27 bits: see <see cref="StoryDatabase.CreateUniqueId"/>.</summary>
    private const int StageIdLimit = 1 << 27;

    /// <summary>
    /// The calls that fill stageIds must come before the raid checks, which only see the ids added
    /// so far.
    /// </summary>
    public static void Run(MasterRegistry registry)
    {
        // Ids must be unique across all stories, because the game finds the story of a stage by the stage's id.
        var stageIds = new HashSet<int>();
        // Must be the first call that fills the set, because the next check takes an empty set to
        // mean that the main story has no stages.
        CheckChapters<CampaignChapter>(registry, stageIds);
        if (stageIds.Count == 0)
            registry.ReportTableMistake(nameof(Campaign), "The main story needs at least one stage");
        CheckChapters<SideStoryChapter>(registry, stageIds);
        CheckChapters<LimitedStoryChapter>(registry, stageIds);
        CheckChapters<ScoreEventStoryChapter>(registry, stageIds);
        CheckScoreEvents(registry);
        // Adds the ids of the forts to the same set, so a fort can't share its id with a story
        // stage.
        RaidBossChecks.Run(registry, stageIds);
        CheckMainStory(registry);
        CheckSideAndLimitedStoryCards(registry);
    }

    /// <summary>
    /// Works for any kind of chapter through IStoryChapter. Stages are reached only through their
    /// chapters, so a stage that belongs to no chapter isn't checked here.
    /// </summary>
    private static void CheckChapters<T>(MasterRegistry registry, HashSet<int> stageIds) where T : class, IStoryChapter
    {
        foreach (var (chapter, entry) in registry.All<T>())
        {
            // Even with a wrong number of stages, the stages themselves are still checked below.
            if (chapter.Stages.Count is 0 or > MaxStagesPerChapter)
                entry.Report(nameof(chapter.Id), $"A chapter must have from 1 to {MaxStagesPerChapter} stages");
            foreach (var stage in chapter.Stages)
            {
                var stageEntry = registry.GetEntry(stage);
                // The valid ids are 1 to 134217727. An id out of range is reported without being
                // added to the set. If two stages share an id, the first is accepted and the
                // second reported.
                if (stage.Id is < 1 or >= StageIdLimit || !stageIds.Add(stage.Id))
                    stageEntry.Report(nameof(stage.Id), $"Must be at least 1, less than {StageIdLimit} and different from the ids of all other stages");
                CheckRewards(stage, stageEntry);
            }
        }
    }

    /// <summary>
    /// Adds the rules that only the main story has: chapters without gaps, castle levels that are
    /// opened once, and cards as rewards.
    /// </summary>
    private static void CheckMainStory(MasterRegistry registry)
    {
        // Shared by all chapters, because two stages must not open the same castle level even if
        // they are in different chapters.
        var castleLevels = new HashSet<int>();
        foreach (var (chapter, entry) in registry.All<CampaignChapter>())
        {
            // The first chapter has no predecessor, so the lowest id is exempt, whatever it is.
            // With the chapters 1, 2 and 4, chapter 4 is reported because 3 is missing.
            if (chapter.Id != Master<CampaignChapter>.Dictionary.Keys.Min() && !Master<CampaignChapter>.Exists(chapter.Id - 1))
                entry.Report(nameof(chapter.Id), $"Chapter {chapter.Id - 1} is missing");
            foreach (var stage in chapter.Campaigns)
            {
                // Any number of stages may have the value 0, which is left out of the comparison.
                if (stage.OpenCastleLevel > 0 && !castleLevels.Add(stage.OpenCastleLevel))
                    registry.GetEntry(stage).Report(nameof(stage.OpenCastleLevel), "Another stage already opens this castle level");
                // 0 means that the stage has no card as a reward. CheckCard itself makes no
                // exception for 0.
                if (stage.RewardCardTypeId != 0)
                    CheckCard(registry.GetEntry(stage), nameof(stage.RewardCardTypeId), stage.RewardCardTypeId);
            }
        }
    }

    /// <summary>
    /// Checks the dates, scenes, stages and grades of score events. Without grades for a course, the game fails when a player finishes it.
    /// </summary>
    private static void CheckScoreEvents(MasterRegistry registry)
    {
        foreach (var (chapter, entry) in registry.All<ScoreEventStoryChapter>())
        {
            // Equal dates are allowed. One report covers both comparisons.
            if (chapter.ReleaseDate > chapter.EndDate || chapter.EndDate > chapter.CloseDate)
                entry.Report(nameof(chapter.EndDate), "Must not be before ReleaseDate or after CloseDate");
            // Every listed id needs a title, not just the first and the last. An empty list is
            // reported by the same message.
            if (chapter.StoryIds.Count == 0 || chapter.StoryIds.Exists(static id => !Master<EventStoryMaster>.Exists(id)))
                entry.Report(nameof(chapter.StoryIds), $"Must contain the ids of the first and the last scene, both of which need a title in {nameof(EventStoryMaster)}");
            // Goes through all values of the enum, so each chapter needs stages and grades for
            // every course. A new rank in the enum makes all chapters without it fail.
            foreach (var rank in Enum.GetValues<ScoreEventCourseRank>())
            {
                if (chapter.GetStories(rank).Length != ScoreEventStoryChapter.STAGE_COUNT || chapter.GradeSetting.GetCourseInfo(rank) == null)
                    entry.Report(nameof(chapter.Id), $"Course {rank} lacks its grades or one of its {ScoreEventStoryChapter.STAGE_COUNT} stages");
            }
            // Stories holds groups of stages, which are flattened here to check the card shown for
            // each stage.
            foreach (var stage in chapter.Stories.SelectMany(static stages => stages))
                CheckCard(registry.GetEntry(stage), nameof(stage.VisualCardId), stage.VisualCardId);
        }
    }

    /// <summary>
    /// A side story names a card for the chapter and for each stage, a limited story only for its
    /// stages. Here 0 is not exempt, so each of these fields must contain an existing card.
    /// </summary>
    private static void CheckSideAndLimitedStoryCards(MasterRegistry registry)
    {
        foreach (var (chapter, entry) in registry.All<SideStoryChapter>())
        {
            CheckCard(entry, nameof(chapter.CardId), chapter.CardId);
            foreach (var stage in chapter.SideStries)
                CheckCard(registry.GetEntry(stage), nameof(stage.CardId), stage.CardId);
        }
        foreach (var stage in Master<LimitedStoryChapter>.GetList().SelectMany(static chapter => chapter.LimitedStories))
            CheckCard(registry.GetEntry(stage), nameof(stage.VisualCardId), stage.VisualCardId);
    }

    /// <summary>
    /// Runs the same checks on both reward lists. A wrong number of rewards is reported, but the
    /// rewards that are there are still checked.
    /// </summary>
    private static void CheckRewards(IStoryStage stage, MasterEntry entry)
    {
        if (stage.MedalRewards.Length != StarsPerStage)
            entry.Report(nameof(stage.MedalRewards), $"Must contain {StarsPerStage} rewards, one for each star");
        CheckRewards(stage.MedalRewards, entry, nameof(stage.MedalRewards));

        if (stage.ClearTimeRewards.Length != StarsPerStage)
            entry.Report(nameof(stage.ClearTimeRewards), $"Must contain {StarsPerStage} rewards, because the map shows this number of rewards");
        // Starts at 1 because each time is compared with the one before it. The times 180, 120, 60
        // pass, while 180, 180, 60 give one report, since equal times aren't allowed.
        for (var i = 1; i < stage.ClearTimeRewards.Length; i++)
        {
            if (stage.ClearTimeRewards[i].BorderTimeSeconds >= stage.ClearTimeRewards[i - 1].BorderTimeSeconds)
                entry.Report(nameof(stage.ClearTimeRewards), "Each time must be shorter than the one before");
        }
        // Takes the rewards out of the times, so that the overload for arrays of rewards can check
        // them too.
        CheckRewards(Array.ConvertAll(stage.ClearTimeRewards, static time => time.Reward), entry, nameof(stage.ClearTimeRewards));
    }

    private static void CheckRewards(StoryMedalReward[] rewards, MasterEntry entry, string field)
    {
        // Gives one report for each unknown reward, whereas the amounts below share one report for
        // the whole list.
        foreach (var reward in rewards.Where(r => !Exists(r)))
            entry.Report(field, $"There is no {reward.RewardType} {reward.Id} that stages can give");
        if (Array.Exists(rewards, r => r.Value < 1))
            entry.Report(field, "The amount of each reward must be at least 1");
    }

    /// <summary>
    /// Reports on the entry and field given by the caller, so the mistake appears at the record
    /// that refers to the card.
    /// </summary>
    private static void CheckCard(MasterEntry entry, string field, int cardTypeId)
    {
        if (!Master<CardType>.Exists(cardTypeId))
            entry.Report(field, $"There is no card {cardTypeId}");
    }

    /// <summary>
    /// Gems have no table, so their id is ignored. A reward type without a case here counts as
    /// unknown and is reported, so a new type that stages may give needs its own case.
    /// </summary>
    private static bool Exists(StoryMedalReward reward) => reward.RewardType switch
    {
        MedalRewardType.Gem => true,
        MedalRewardType.EvolutionMaterial => Master<EvolutionMaterialType>.Exists(reward.Id),
        MedalRewardType.Card => Master<CardType>.Exists(reward.Id),
        MedalRewardType.ConstructionTimeTicket => Master<ConstructionTimeTicketType>.Exists(reward.Id),
        MedalRewardType.BoostBattleTicket => Master<BoostBattleTicketType>.Exists(reward.Id),
        MedalRewardType.CardAbilityMaterial => Master<CardAbilityMaterialType>.Exists(reward.Id),
        MedalRewardType.Stamp => Master<Stamp>.Exists(reward.Id),
        _ => false,
    };
}
