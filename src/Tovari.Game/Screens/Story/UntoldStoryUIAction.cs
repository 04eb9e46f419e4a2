using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Goes on with the story where the player has closed the program. Its own view only keeps its turn among the news: each scene has another.
/// </summary>
internal sealed class UntoldStoryUIAction(CampaignData.Stage stage) : GUISharedViewAction<StoryUtageUIView>
{
    /// <summary>Null when he has seen all that he has won.</summary>
    public static UntoldStoryUIAction? Find(Player player)
        => UntoldStory.Find(player) is { } stageId && AllStoryData.GetStageById(stageId) is var stage
            && StoryManager.ContainsScenario(new StoryUtageSettings(stage, isBattleEnded: true).GetScenarioLabel()) ? new(stage) : null;

    protected override void OnPerform(SceneObject? sender)
        => StoryManager.TryPerformStoryUtageUIAction(new StoryUtageSettings(stage, isBattleEnded: true), _ => GameLogicComponent.ReturnToBuildMode(false, End));

    private void End()
    {
        if (!ChapterFeastUIAction.IsLastStage(stage.id))
        {
            UntoldStory.Forget();
            return;
        }
        var feast = new ChapterFeastUIAction(AllStoryData.GetAreaByStageId(stage.id));
        BuildMainUIView.AddForemost(feast, feast.View);
    }
}
