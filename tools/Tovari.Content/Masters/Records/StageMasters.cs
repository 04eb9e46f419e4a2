namespace Tovari.Content;

/// <summary>The stages of the main story, in the order of play. They are stored inside their chapters.</summary>
internal sealed class StageMasters() : MasterKind(nameof(Campaign))
{
    public override void Clear()
    {
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterBook book)
    {
        var stage = ObjectWriter.Fill(new Campaign(), entry);
        stage.ReleaseCondition ??= new CampaignReleaseCondition(null, 0, 0);
        if (Master<CampaignChapter>.GetOrDefault(stage.ChapterId) is not { } chapter)
        {
            entry.Report(nameof(Campaign.ChapterId), $"There is no chapter {stage.ChapterId}");
            return;
        }
        chapter.Campaigns.Add(stage);
        stage.StoryNumber = chapter.Campaigns.Count;
        book.Remember(stage, entry);
    }
}
