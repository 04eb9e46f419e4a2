/*
 * Tests the tutorial in a running session: how it moves through its steps, how skipping or a
 * restart ends it, when its progress is saved, and when battle tips appear after a defeat.
 * PlayTutorial registers a substitute scene for each step, while PlayTutorialBattle lets the
 * game's own battle scene run and only taps through its texts. Both set the player's current step
 * and the session's flags before they create the tutorial component.
 */
using System.Collections;

namespace Tovari;

[Collection("Shared state")]
public sealed class TutorialTests : SessionTest
{
    [Fact]
    public void Tutorial_continues_with_the_next_step_after_an_exception()
    {
        var (played, ended) = (new List<TutorialStep>(), 0);
        PlayTutorial(TutorialStep.OPENING, Play, () => ended++);
        Assert.Equal(Enum.GetValues<TutorialStep>().Except([TutorialStep.END]), played);
        // The completion callback must run for failed steps too, so its count equals the number of
        // played steps.
        Assert.Equal((played.Count, TutorialStep.END), (ended, Player.Instance!.TutorialData.CurrentStep));

        IEnumerator Play(TutorialStep step)
        {
            yield return null;
            played.Add(step);
            // Steps 2, 4, 6 and so on throw after they were recorded, so the list is complete only
            // if the tutorial survives each failure.
            if (played.Count % 2 == 0)
                throw new InvalidOperationException("The building doesn't exist");
        }
    }

    [Fact]
    public void Skipping_a_tutorial_step_at_home_skips_all_following_steps()
    {
        var played = new List<TutorialStep>();
        PlayTutorial(TutorialStep.FIELD_GUIDE_GETTING_CARDS, Play, static () => { });
        Assert.Equal([TutorialStep.FIELD_GUIDE_GETTING_CARDS], played);

        IEnumerator Play(TutorialStep step)
        {
            played.Add(step);
            TutorialScenes.Skip();
            yield return null;
        }
    }

    [Fact]
    public void Battle_tutorial_places_camp_and_platoons_for_an_idle_player()
    {
        var platoonCount = 0;
        PlayTutorialBattle(() =>
        {
            // The condition is polled between one-second steps, so the maximum keeps the highest
            // number of poses seen in any poll.
            platoonCount = Math.Max(platoonCount, UnitDragDropCardComponent.DroppedPoses.Count);
            return session.Field is { IsAssaulted: true };
        });
        Assert.Equal((2, TutorialStep.BATTLE_GUIDE), (platoonCount, Player.Instance!.TutorialData.CurrentStep));
    }

    [Fact]
    public void Battle_tutorial_moves_the_camera_to_the_town_when_the_assault_begins()
    {
        PlayTutorialBattle(() => session.Field is { IsAssaulted: true });
        Step(3);
        var centre = TouchSystem.GetCurrentCenterPoint();
        Assert.Equal(42, centre.x.ToFloat(), 0.5f);
        Assert.Equal(42, centre.y.ToFloat(), 0.5f);
    }

    [Fact]
    public void Battle_tutorial_keeps_animations_running_while_it_explains_the_horn()
    {
        var hornPrompt = NavigationTexts.Instance.GetTextInfo(13056);
        PlayTutorialBattle(() => GUIViewNGUI.GetFirstView<NavigationUIView>()?.TextInfo == hornPrompt, maxSeconds: 900);
        Assert.Equal(FixedPoint.ZERO, session.LogicSpeed);
        // The game logic stands still at speed zero, but the animators must keep their own speed
        // of 1.
        Assert.All(session.FieldObject!.GetComponentsInChildren<Animator>(), static animator => Assert.Equal(1, animator.Speed));
    }

    [Fact]
    public void Base_of_a_skipped_tutorial_disappears_behind_the_loading_screen()
    {
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        session.VokSettings.IsSkipTutorial = false;
        new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null && !Loader.IsLoading);
        Step(1);
        TutorialScenes.Skip();
        WaitUntil(() => !session.FieldObject!.ActiveInHierarchy);
        // Checked as soon as the field is inactive, without another step: the cover must already
        // be fully opaque at that moment.
        Assert.Equal(1, Scene.Find("Cover")?.GetComponent<Widget>()!.FinalAlpha);
    }

    /// <summary>The restrictions must not apply to another player who logs in after the restart.</summary>
    [Fact]
    public void Restart_during_the_tutorial_lifts_its_input_restrictions()
    {
        // The restrictions are held in static members, which outlive the session's objects unless
        // the cleanup resets them.
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        GameLogicComponent.Screens.BeginTutorial();
        (UnitDragDropCardComponent.TutorialEnabledIds, HQDragDropCardComponent.IsDisabledForTutorial) = ([], true);
        Assert.False(GameEnvironment.CanTouchMapElement);
        session.Cleanup();
        Step(0.1f);
        Assert.Equal((true, null, false), (GameEnvironment.CanTouchMapElement, UnitDragDropCardComponent.TutorialEnabledIds, HQDragDropCardComponent.IsDisabledForTutorial));
    }

    [Fact]
    public void Tutorial_step_is_saved_before_the_home_base_is_initialized()
    {
        // Without older files, the loaded step can only come from the save below.
        FileUtils.DeleteFiles(GameLogicComponent.userFilenames);
        (Player.Instance!.TutorialData.CurrentStep, session.IsInitialized) = (TutorialStep.BATTLE_GUIDE, false);
        session.ForceSaveAll();
        Assert.Equal(TutorialStep.BATTLE_GUIDE, session.LoadUser().TutorialData.CurrentStep);
    }

    [Fact]
    public void Battle_tips_appear_only_after_the_first_defeat_of_the_day()
    {
        FileUtils.DeleteFiles(GameLogicComponent.popupStatusFilenames);
        // Neither a battle with one star nor a defeat at castle level 0 may open the tips. They
        // must not use up the day's single display either, because the next defeat still has to
        // show it.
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

    /// <summary>Plays the tutorial's battle until the condition holds. The player only taps to continue the texts.</summary>
    private void PlayTutorialBattle(Func<bool> isDone, int maxSeconds = 600)
    {
        Player.Instance!.TutorialData.CurrentStep = TutorialStep.BATTLE_GUIDE;
        session.VokSettings.IsSkipTutorial = false;
        new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        for (var seconds = 0; !isDone(); seconds++)
        {
            // Each pass plays one second, so the limit is game time. It turns a battle that never
            // reaches the condition into a failure instead of an endless loop.
            Assert.True(seconds < maxSeconds);
            if (GUIViewNGUI.GetFirstView<NavigationUIView>() is { TextInfo.BlockInput: true } sentence)
                sentence.RootObject!.FindInChildren("ScreenButton")!.GetComponent<VKUIElementComponentNGUI>()!.Click();
            Step(1);
        }
    }

    /// <summary>Plays the tutorial from a step to its end. <paramref name="play"/> replaces the game's own scenes.</summary>
    private void PlayTutorial(TutorialStep first, Func<TutorialStep, IEnumerator> play, Action onStepCompleted)
    {
        Player.Instance!.TutorialData.CurrentStep = first;
        // Both flags become false. The wait at the end relies on this, since a main UI finished
        // earlier would end it at once.
        session.VokSettings.IsSkipTutorial = session.IsFinishedBuildMainUI = false;
        var tutorial = new SceneObject("Tutorial").AddComponent<TutorialSceneComponent>();
        // END gets a scene as well, so a tutorial that wrongly played it would show up in the
        // recorded steps.
        foreach (var step in Enum.GetValues<TutorialStep>())
            tutorial.RegisterScene(step, () => play(step), onStepCompleted);
        WaitUntil(() => session.IsFinishedBuildMainUI && !Loader.IsLoading);
    }
}
