/*
 * Supplies the stage map with what is specific to a limited-time chapter: its stage lists, story
 * texts and lock messages. The action sets the chapter before it builds the properties, because
 * that step fills the lists from it. The base view then reads them for each selected stage.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens a chapter that is available for a limited time.</summary>
public class SelectLimitedStoryStageUIAction : GUISharedViewAction<SelectLimitedStoryStageUIView>
{
    public SelectLimitedStoryStageUIAction(CampaignData.Area area)
    {
        View.Area = area;
        View.SetNewViewProps();
    }
}

public class SelectLimitedStoryStageUIView : SelectStageBaseUIView
{
    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.LimitedStage;

    protected override string BackgroundTexturePath => "UI/UIResource/UIImages/league_bg.png";

    protected override string MapPictureName => "story_map_" + Area.AreaId;

    public override void SetNewViewProps()
    {
        base.SetNewViewProps();
        Properties.Add(Visible("Arrows", false));
        Properties.Add(Visible("HeaderButton_Single", false));
    }

    protected override void SetStageLists()
    {
        unlockStageList = Player.StageResults.GetShowStageListForSingleStage(Area);
        // Relies on the unlocked stages being the first ones of the chapter: with 3 unlocked of 5,
        // this takes the fourth; with all unlocked, the list is empty.
        nextStageList = [.. Area.Stages.Skip(unlockStageList.Count).Take(1)];
    }

    protected override IEnumerable<GUIInfo> GetStoryDisplayGUIViewInfo(CampaignData.Stage stage)
    {
        var chapter = Master<LimitedStoryChapter>.Get(Area.AreaId);
        // The stage's subId is a zero-based index, so the chapter needs a story at that position
        // even for a locked stage.
        var story = chapter.LimitedStories[stage.subId];
        var isUnlocked = unlockStageList.Contains(stage);
        yield return GetCardPictureViewInfo(isUnlocked ? Master<CardType>.Get(story.VisualCardId) : null);
        yield return Text("StoryMainName", chapter.Title);
        yield return Text("StoryName", isUnlocked ? story.Title : "？？？");
    }

    /// <summary>
    /// The check is false for an empty unlocked list, so [^1] always finds a stage. If its subId is
    /// 2, the text names story 3.
    /// </summary>
    protected override string GetReleaseConditionText(CampaignData.Stage stage)
        => IsNeedBeforeStageClear(stage) ? $"{unlockStageList[^1].subId + 1}話のステージをクリアしてください" : LaterStageConditionText;
}
