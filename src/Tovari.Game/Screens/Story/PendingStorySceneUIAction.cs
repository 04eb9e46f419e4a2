using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays the scene that follows a won battle if the player hasn't seen it yet, for example because he has closed the program. The action's own view
/// is never shown: it only reserves a place in the home screen's queue.
/// </summary>
internal sealed class PendingStorySceneUIAction(CampaignData.Stage stage) : GUISharedViewAction<StoryUtageUIView>
{
    /// <summary>Returns an action for the scene that the player hasn't seen yet, or null if there is none.</summary>
    public static PendingStorySceneUIAction? Find(Player player)
        => PendingStoryScene.FindStageId(player) is { } stageId && AllStoryData.GetStageById(stageId) is var stage
            && StoryManager.ContainsScenario(new StoryUtageSettings(stage, isBattleEnded: true).GetScenarioLabel()) ? new(stage) : null;

    protected override void OnPerform(SceneObject? sender)
        => StoryManager.TryPerformStoryUtageUIAction(new StoryUtageSettings(stage, isBattleEnded: true), _ => GameLogicComponent.ReturnToBuildMode(false, OnSceneEnded));

    private void OnSceneEnded()
    {
        if (!ChapterFeastUIAction.IsLastStage(stage.id))
        {
            PendingStoryScene.Delete();
            return;
        }
        // The feast deletes the pending scene when it opens.
        var feast = new ChapterFeastUIAction(AllStoryData.GetAreaByStageId(stage.id));
        BuildMainUIView.QueueFirst(feast, feast.View);
    }
}
