/*
 * Builds the popup for a finished chapter. The action's constructor turns the area and the
 * player's stage results into text properties. Performing it creates the view, whose OnCreated
 * fills the guest pictures from the selected team and wires the button that closes the popup.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Celebrates the end of a chapter: shows the player's team, his stars and the name of the next chapter.</summary>
public class ChapterFeastUIAction : GUISharedViewAction<ChapterFeastUIView>
{
    public ChapterFeastUIAction(CampaignData.Area area)
    {
        var results = Player.StageResults;
        View.WindowTitle = "章クリア！";
        Properties.Add(Text("FeastChapter", area.Name));
        Properties.Add(Text("FeastStars", $"{area.Stages.Sum(stage => results.GetResult(stage.id).stars)}/{area.Stages.Count * BattleResult.MAX_STARS}"));
        // Skips everything up to and including this area, then takes one name. For the last area
        // nothing is left, so the result is null and the closing text is shown instead.
        var next = SinglePlayerData.Instance.Areas.SkipWhile(other => other.AreaId != area.AreaId).Skip(1).Select(static other => other.Name).FirstOrDefault();
        Properties.Add(Text("FeastNext", next != null ? $"次の章「{next}」へ、旅はつづく。" : "みんな、よくやった！"));
    }

    /// <summary>Returns whether the stage is the last one in a chapter of the main story.</summary>
    public static bool IsLastStage(int stageId)
        => AllStoryData.GetCategory(stageId) == CampaignData.StageCategory.SingleStage && AllStoryData.GetAreaByStageId(stageId).Stages[^1].id == stageId;

    public void Perform() => Perform(null);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        PendingStoryScene.Delete();
        SoundManager.PlayScenarioSE("chapter", null);
    }
}

public class ChapterFeastUIView : GUIPopupView
{
    public ChapterFeastUIView()
    {
        WindowType = PopupWindowType.Reward;
        TemplatePathList.Add(GUITemplatePaths.CHAPTER_FEAST);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        FastFindInChildrenCache("OkButton")!.GetComponent<VKUIButtonComponent>()!.ClickEvent += _ => Close();
        var team = Player.SelectedTeam.CardList;
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            if (FastFindInChildrenCache("Guest" + (i + 1)) is not { } guest)
                continue;
            // Slots beyond the team's size are hidden: with three cards, Guest4 and higher become
            // inactive.
            guest.SetActive(i < team.Count);
            if (i < team.Count)
                guest.GetComponent<TextureWidget>()!.Texture = UIUtils.GetThumbnailTexture(team[i].Type);
        }
        // Has to follow the loop, because the layout should reflect the visibility set there.
        FastFindInChildrenCache("Guests")!.GetComponent<Grid>()!.Reposition();
    }
}
