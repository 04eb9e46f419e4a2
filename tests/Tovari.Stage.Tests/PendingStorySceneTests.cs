namespace Tovari;

[Collection("Clock")]
public sealed class PendingStorySceneTests : SessionTest
{
    private const int LastOfChapter = 105;

    private static bool IsTold => GUIView.CreatedViews.Any(static view => view is StoryUtageUIView);

    private static bool IsFeast => GUIView.CreatedViews.Any(static view => view is ChapterFeastUIView);

    [Fact]
    public void Missed_chapter_ending_is_shown_at_the_next_start()
    {
        PrepareStage(LastOfChapter);
        DeployAllCards().BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        ComeBack();
        AssertQuiet();

        PrepareStage(LastOfChapter);
        DestroyAllBuildings(DeployAllCards());
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        ComeBack();
        WaitUntil(static () => IsTold);
        // The story is also shown again if the game was closed in the middle of it.
        ComeBack();
        WaitUntil(static () => IsTold);
        WaitThroughStory(static () => IsFeast);

        // Once the player has seen the story, it isn't shown again.
        ComeBack();
        AssertQuiet();
    }

    /// <summary>Otherwise the missing story would block the home base forever.</summary>
    [Fact]
    public void Missed_ending_of_a_removed_event_is_not_shown()
    {
        const int stage = 99999;
        PendingStoryScene.Begin(Player.Instance!, stage);
        Player.Instance!.StageResults.Overwrite(stage, new(1, null));
        ComeBack();
        AssertQuiet();
    }

    /// <summary>Returns to the home base, as at the start of the game.</summary>
    private void ComeBack()
    {
        session.IsFinishedBuildMainUI = false;
        session.ReturnToBuildMode(false, () => session.IsFinishedBuildMainUI = true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true, IsFinishedBuildMainUI: true } && !Loader.IsLoading);
    }

    private void AssertQuiet()
    {
        Step(3);
        Assert.Equal((false, false), (IsTold, IsFeast));
    }
}
