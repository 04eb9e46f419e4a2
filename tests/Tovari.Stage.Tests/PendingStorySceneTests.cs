namespace Tovari;

[Collection("Shared state")]
public sealed class PendingStorySceneTests : SessionTest
{
    private const int LastStageIdOfChapter = 105;

    private static bool IsStoryOpen => GUIView.CreatedViews.Any(static view => view is StoryUtageUIView);

    private static bool IsChapterEndingOpen => GUIView.CreatedViews.Any(static view => view is ChapterFeastUIView);

    [Fact]
    public void Missed_chapter_ending_is_shown_at_the_next_start()
    {
        PrepareStage(LastStageIdOfChapter);
        DeployAllCards().BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        ReturnHome();
        AssertNothingOpens();

        PrepareStage(LastStageIdOfChapter);
        DestroyAllBuildings(DeployAllCards());
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        ReturnHome();
        WaitUntil(static () => IsStoryOpen);
        // The story is also shown again if the game was closed in the middle of it.
        ReturnHome();
        WaitUntil(static () => IsStoryOpen);
        WaitAndSkipStory(static () => IsChapterEndingOpen);

        // Once the chapter ending has opened, neither the story nor the ending is shown again.
        ReturnHome();
        AssertNothingOpens();
    }

    /// <summary>If the game tried to show the missing story, the home screen wouldn't open.</summary>
    [Fact]
    public void Missed_ending_of_a_removed_event_is_not_shown()
    {
        const int stage = 99999;
        PendingStoryScene.StoreStage(Player.Instance!, stage);
        Player.Instance!.StageResults.Overwrite(stage, new(1, null));
        ReturnHome();
        AssertNothingOpens();
    }

    [Fact]
    public void Home_screen_opens_if_the_stored_stage_is_invalid()
    {
        FileUtils.SaveWithMD5("tale.dat", new MemoryStream([1, 2, 3]));
        ReturnHome();
        AssertNothingOpens();
    }

    /// <summary>Opens the home screen as at the start of the game, when it also shows a story that the player has missed.</summary>
    private void ReturnHome()
    {
        session.IsFinishedBuildMainUI = false;
        session.ReturnToBuildMode(false, () => session.IsFinishedBuildMainUI = true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true, IsFinishedBuildMainUI: true } && !Loader.IsLoading);
    }

    private void AssertNothingOpens()
    {
        Step(3);
        Assert.Equal((false, false), (IsStoryOpen, IsChapterEndingOpen));
    }
}
