namespace Tovari.Content;

/// <summary>The chapters and stages of the main story.</summary>
internal static class StageChecks
{
    private const int Stars = 3;
    private const int MostStages = 10;
    private const int StageIdLimit = 1 << 27;

    public static void Run(MasterBook book)
    {
        var stages = new HashSet<int>();
        var castleLevels = new HashSet<int>();
        foreach (var (chapter, entry) in book.All<CampaignChapter>())
        {
            if (chapter.Campaigns.Count is 0 or > MostStages)
                entry.Report(nameof(chapter.Id), $"A chapter has between 1 and {MostStages} stages");
            if (chapter.Id != Master<CampaignChapter>.Dictionary.Keys.Min() && !Master<CampaignChapter>.Exists(chapter.Id - 1))
                entry.Report(nameof(chapter.Id), $"Chapter {chapter.Id - 1} is missing");
            foreach (var stage in chapter.Campaigns)
            {
                var place = book.EntryOf(stage);
                if (stage.Id is < 1 or >= StageIdLimit || !stages.Add(stage.Id))
                    place.Report(nameof(stage.Id), $"A stage has an id of its own between 1 and {StageIdLimit}");
                if (stage.OpenCastleLevel > 0 && !castleLevels.Add(stage.OpenCastleLevel))
                    place.Report(nameof(stage.OpenCastleLevel), "Another stage opens this level");
                CheckRewards(stage, place);
            }
        }
        if (stages.Count == 0)
            book.ReportMissing(nameof(Campaign), "The story needs a stage");
    }

    private static void CheckRewards(Campaign stage, MasterEntry entry)
    {
        if (stage.MedalRewards.Length != Stars)
            entry.Report(nameof(stage.MedalRewards), $"Give {Stars}: one for each star");
        if (stage.ClearTimeRewards.Length > Stars)
            entry.Report(nameof(stage.ClearTimeRewards), $"Players can get {Stars} at most");
        foreach (var reward in stage.MedalRewards.Where(r => !Exists(r)))
            entry.Report(nameof(stage.MedalRewards), $"Stages give no {reward.RewardType} {reward.Id}");
        if (Array.Exists(stage.MedalRewards, r => r.Value < 1))
            entry.Report(nameof(stage.MedalRewards), "Each reward gives at least 1");
        if (stage.RewardCardTypeId != 0 && !Master<CardType>.Exists(stage.RewardCardTypeId))
            entry.Report(nameof(stage.RewardCardTypeId), $"There is no card {stage.RewardCardTypeId}");
    }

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
