namespace Tovari.Content;

/// <summary>Reads the stages of one type of story, which are listed in the order of play. They are stored inside their chapters.</summary>
internal sealed class StageMasters<TStage, TChapter>(Func<TChapter, List<TStage>> getStages) : MasterReader(typeof(TStage).Name)
    where TStage : class, IStoryStage, new() where TChapter : class
{
    public override void Clear()
    {
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var stage = ObjectWriter.Fill(new TStage(), entry);
        if (stage is Campaign campaign)
            campaign.ReleaseCondition ??= new CampaignReleaseCondition(null, 0, 0);
        for (var i = 0; i < stage.ClearTimeRewards.Length; i++)
            stage.ClearTimeRewards[i].Rank = (ClearTimeRank)i;
        if (Master<TChapter>.GetOrDefault(stage.ChapterId) is not { } chapter)
        {
            entry.Report(nameof(stage.ChapterId), $"There is no chapter {stage.ChapterId}");
            return;
        }
        getStages(chapter).Add(stage);
        stage.StoryNumber = getStages(chapter).Count;
        registry.AddEntry(stage, entry);
    }
}
