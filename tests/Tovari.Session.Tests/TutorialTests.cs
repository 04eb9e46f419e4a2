using System.Collections;

namespace Tovari;

[Collection("Clock")]
public sealed class TutorialTests : SessionTest
{
    [Fact]
    public void A_lesson_that_fails_is_over_and_the_next_one_follows()
    {
        var (played, ended) = (new List<TutorialStep>(), 0);
        Teach(TutorialStep.OPENING, Play, () => ended++);
        Assert.Equal(Enum.GetValues<TutorialStep>().Except([TutorialStep.END]), played);
        Assert.Equal((played.Count, TutorialStep.END), (ended, Player.Instance!.TutorialData.CurrentStep));

        IEnumerator Play(TutorialStep step)
        {
            yield return null;
            played.Add(step);
            if (played.Count % 2 == 0)
                throw new InvalidOperationException("The building has gone");
        }
    }

    [Fact]
    public void Who_skips_a_lesson_at_home_sees_nothing_of_the_others()
    {
        var played = new List<TutorialStep>();
        Teach(TutorialStep.FIELD_GUIDE_GETTING_CARDS, Play, static () => { });
        Assert.Equal([TutorialStep.FIELD_GUIDE_GETTING_CARDS], played);

        IEnumerator Play(TutorialStep step)
        {
            played.Add(step);
            TutorialScenes.Skip();
            yield return null;
        }
    }

    [Fact]
    public void Who_only_reads_has_his_camp_and_platoons_placed()
    {
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        session.VokSettings.IsSkipTutorial = false;
        new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        var places = 0;
        for (var seconds = 0; seconds < 600 && session.Field is not { IsAssaulted: true }; seconds++)
        {
            if (GUIViewNGUI.GetFirstView<NavigationUIView>() is { TextInfo.BlockInput: true } sentence)
                sentence.RootObject!.FindInChildren("ScreenButton")!.GetComponent<VKUIElementComponentNGUI>()!.Click();
            Step(1);
            places = Math.Max(places, UnitDragDropCardComponent.DroppedPoses.Count);
        }
        Assert.Equal((2, TutorialStep.BATTLE_GUIDE, true), (places, Player.Instance.TutorialData.CurrentStep, session.Field!.IsAssaulted));
    }

    [Fact]
    public void The_town_of_the_lesson_is_cleared_away_behind_the_cover()
    {
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        session.VokSettings.IsSkipTutorial = false;
        new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null && !Loader.IsLoading);
        Step(1);
        TutorialScenes.Skip();
        WaitUntil(() => !session.FieldObject!.ActiveInHierarchy);
        Assert.Equal(1, Scene.Find("Cover")?.GetComponent<Widget>()!.FinalAlpha);
    }

    /// <summary>Another player may log in after the restart.</summary>
    [Fact]
    public void A_restart_in_the_middle_of_a_lesson_gives_the_player_everything_back()
    {
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        GameLogicComponent.Screens.BeginTutorial();
        (UnitDragDropCardComponent.TutorialEnabledIds, HQDragDropCardComponent.IsDisabledForTutorial) = ([], true);
        Assert.False(GameEnvironment.CanTouchMapElement);
        session.Cleanup();
        Step(0.1f);
        Assert.Equal((true, null, false), (GameEnvironment.CanTouchMapElement, UnitDragDropCardComponent.TutorialEnabledIds, HQDragDropCardComponent.IsDisabledForTutorial));
    }

    [Fact]
    public void A_step_counts_before_there_is_a_town()
    {
        FileUtils.DeleteFiles(GameLogicComponent.userFilenames);
        (Player.Instance!.TutorialData.CurrentStep, session.IsInitialized) = (TutorialStep.BATTLE_GUIDE, false);
        session.ForceSaveAll();
        Assert.Equal(TutorialStep.BATTLE_GUIDE, session.LoadUser().TutorialData.CurrentStep);
    }

    [Fact]
    public void Who_wins_nothing_gets_tips_once_a_day()
    {
        FileUtils.DeleteFiles(GameLogicComponent.popupStatusFilenames);
        BattleSummaryUIAction.CheckAndCreate(battleResultStar: 1, playerCastleLevel: 1);
        BattleSummaryUIAction.CheckAndCreate(battleResultStar: 0, playerCastleLevel: 0);
        Assert.Null(GUIViewNGUI.GetFirstView<BattleSummaryUIView>());
        BattleSummaryUIAction.CheckAndCreate(battleResultStar: 0, playerCastleLevel: 1);
        Step(1);
        Click<BattleSummaryUIView>("OkButton");
        Step(1);
        BattleSummaryUIAction.CheckAndCreate(battleResultStar: 0, playerCastleLevel: 1);
        Assert.Null(GUIViewNGUI.GetFirstView<BattleSummaryUIView>());
    }

    /// <summary>Plays the tutorial from a step to its end, with the given lessons instead of the game's.</summary>
    private void Teach(TutorialStep first, Func<TutorialStep, IEnumerator> play, Action onCompleted)
    {
        Player.Instance!.TutorialData.CurrentStep = first;
        session.VokSettings.IsSkipTutorial = session.IsFinishedBuildMainUI = false;
        var tutorial = new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        foreach (var step in Enum.GetValues<TutorialStep>())
            tutorial.RegisterScene(step, () => play(step), onCompleted);
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
    }
}
