/*
 * Tests the hint that is told before a stage's battle: when it appears, how it is skipped or
 * repeated, and what happens to the battle, camera and result screen afterwards. OpenBattleHint
 * sets up a single battle and waits until the first hint text is visible, so most tests start from
 * there. Others call BattleHintSequencer directly and read the end state from its callback.
 * ClickElement presses a button of the newest view of a type.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

[Collection("Shared state")]
public sealed class BattleHintTests : SessionTest
{
    private const int STAGE_ID = 101;
    private const int LIMITED_STORY_STAGE_ID = 20011;

    [Fact]
    public void Battle_hint_delays_the_battle_and_appears_once_per_player()
    {
        OpenBattleHint();
        for (var messageCount = 0; GUIViewNGUI.GetFirstView<BattleScreenUIView>() == null; messageCount++)
        {
            // The limit stops the test if taps don't lead to the battle screen, which would
            // otherwise loop forever.
            Assert.True(messageCount < 5, "The hint doesn't end");
            ClickElement<NavigationUIView>("ScreenButton");
            Step(1);
        }
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());
        Assert.Null(GUIViewNGUI.GetFirstView<TutorialPartButtonsUIView>());

        // Watching a replay of the stage doesn't make the hint appear again.
        var replay = new Replay(new EventRecorder(), 0, 5, TimeService.UtcNow);
        replay.SetPlayers(session.ClonePlayer(Player.Instance!), session.LoadStagePlayer(STAGE_ID));
        session.PlayReplay(replay, null);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        // The state starts as null to tell a callback with NoHint from no callback at all.
        BattleHintEndState? repeatedState = null;
        BattleHintSequencer.StartHint(AllStoryData.GetStageById(STAGE_ID), state => repeatedState = state);
        Assert.Equal(BattleHintEndState.NoHint, repeatedState);

        // Another player on this device hasn't read the hint yet.
        repeatedState = null;
        // The id differs by one from the player who has read the hint. The state then stays null
        // because the new hint is still running and hasn't called back.
        Player.Instance = new Player(Player.Instance!.Id + 1, "", fillField: false);
        BattleHintSequencer.StartHint(AllStoryData.GetStageById(STAGE_ID), state => repeatedState = state);
        Assert.Null(repeatedState);
    }

    /// <summary>After the hint, the button that leaves the battle appears at the position of the skip button.</summary>
    [Fact]
    public void Double_click_on_the_skip_button_does_not_leave_the_battle()
    {
        OpenBattleHint();
        // The position is taken while the skip button still exists, because the second tap must
        // hit the same point after the button is gone.
        var skip = GameEnvironment.GetNGUICamera()!.WorldToScreen(Scene.Find("SkipButton")!.Transform.Position);
        Input.Tap(new(skip.X, skip.Y));
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null);
        Input.Tap(new(skip.X, skip.Y));
        Step(1);
        Assert.NotNull(GUIViewNGUI.GetFirstView<BattleScreenUIView>());
    }

    [Fact]
    public void Repeating_a_battle_hint_needs_confirmation_but_skipping_it_does_not()
    {
        OpenBattleHint();
        var message = GUIViewNGUI.GetFirstView<NavigationUIView>()!;
        ClickElement<TutorialPartButtonsUIView>("BackButton");
        // The confirmation box hides the hint text. Cancelling it must bring back both the text
        // and the buttons.
        Assert.False(message.Visible);
        Click<MessageBoxUIView>("CancelButton");
        Step(1);
        Assert.Equal((true, true), (message.Visible, GUIViewNGUI.GetFirstView<TutorialPartButtonsUIView>()!.Visible));

        ClickElement<TutorialPartButtonsUIView>("SkipButton");
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null);
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());

        // The callback receives whether the hint was skipped, because the game sends this to the server.
        Step(1);
        BattleHintEndState? end = null;
        // The hint was already shown to this player above, so without the reset StartHint would
        // report NoHint instead of playing it.
        BattleHintSequencer.ResetExplanation(STAGE_ID);
        BattleHintSequencer.StartHint(AllStoryData.GetStageById(STAGE_ID), state => end = state);
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NavigationUIView>() != null);
        ClickElement<TutorialPartButtonsUIView>("SkipButton");
        Step(1);
        Assert.Equal(BattleHintEndState.Skipped, end);
    }

    [Fact]
    public void Camera_can_be_moved_at_home_after_leaving_a_battle_hint()
    {
        OpenBattleHint();
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session.IsBuildMode && session.IsCreatedField && !Loader.IsLoading);
        // The hint is left without finishing or skipping it, so leaving the battle has to enable
        // swiping again.
        Assert.True(TouchSystem.SwipeEnabled);
    }

    [Fact]
    public void Trying_a_lost_stage_again_shows_its_hint_again()
    {
        OpenBattleHint();
        ClickElement<TutorialPartButtonsUIView>("SkipButton");
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null);
        // All cards are deployed before the battle is stopped by its button, which leads to the
        // result screen with the button to try again.
        DeployAllCards().BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleResultUIView>() != null);
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());
        var result = GUIViewNGUI.GetFirstView<BattleResultUIView>()!;
        Assert.True(result.RootObject!.FindInChildren("AgainButton", includeInactive: true)!.ActiveSelf);
        // The target is switched to a raid boss stage only for this check. It must be restored,
        // because the steps below read the target again.
        session.TargetUser = Master<RaidBossEventStageType>.GetList()[0].Id;
        Assert.False(result.CanTryAgain);
        session.TargetUser = STAGE_ID;
        // A replay that can't be loaded must not block the other buttons.
        WaitUntil(() => session.AttackHistories.Count > 0);
        // The replay files are deleted only after the history has an entry, so that ShowReplay has
        // something to load and fails on the missing file.
        FileUtils.DeleteFilesWithWildcard("lb*.dat");
        result.ShowReplay();
        Step(0.5f);
        ClickElement<MessageBoxUIView>("OkButton");
        Step(0.5f);
        // A story that is only open for a limited time may have closed during the battle.
        session.TargetUser = LIMITED_STORY_STAGE_ID;
        var now = session.CurrentServerTime;
        // The clock is set exactly to the closing time, the first moment at which the story must
        // count as closed. TryAgain must then not enter the preparation of a battle.
        session.CurrentServerTime = AllStoryData.GetAreaByStageId(LIMITED_STORY_STAGE_ID).CloseDateTime!.Value;
        result.TryAgain();
        Step(0.5f);
        Assert.False(session.IsPrebattleMode);
        (session.TargetUser, session.CurrentServerTime) = (STAGE_ID, now);
        result.TryAgain();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<NavigationUIView>() != null);
    }

    /// <summary>
    /// The first script refers to an effect and a talk, the second to a scroll mode that doesn't
    /// exist. Both must end the hint as not skipped, without leaving a text on the screen.
    /// </summary>
    [Theory]
    [InlineData("<a><starteffect id='a' x='0' y='0' blink='true'/><talk name='エルナ'>だれも聞かない</talk></a>")]
    [InlineData("<a><scroll mode='Nowhere'/></a>")]
    public void Faulty_hint_script_does_not_block_the_battle(string script)
    {
        // The script is packed in memory and added to the assets, so the sequencer loads it by
        // path like any other story.
        var memory = new MemoryStream();
        AssetPackWriter.Write(memory, [("Stories/Faulty.xml", System.Text.Encoding.UTF8.GetBytes(script))]);
        Assets.AddPack(AssetPack.Open("faulty", memory.ToArray()));
        bool? isSkipped = null;
        var hint = new BattleHintSequencer("Stories/Faulty.xml", isSkip => isSkipped = isSkip);
        hint.Start();
        Step(1);
        Assert.Equal((false, true), (isSkipped, hint.IsStoped));
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());
    }

    /// <summary>
    /// Takes the view created last, since several views of one type may exist, and clicks the
    /// component directly instead of sending a touch.
    /// </summary>
    private static void ClickElement<TView>(string button) where TView : GUIView
        => GUIView.CreatedViews.OfType<TView>().Last().RootObject!.FindInChildren(button)!.GetComponent<VKUIElementComponentNGUI>()!.Click();

    private void OpenBattleHint()
    {
        session.VokSettings.IsSkipTutorial = false;
        session.TargetUser = session.ReturnSingleStageId = STAGE_ID;
        session.SetupBattle(BattleMode.Single, false);
        WaitUntil(() =>
        {
            // A story scene may come before the hint. It is skipped on each poll, because it can
            // open at any time during the wait.
            GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.Skip();
            return GUIViewNGUI.GetFirstView<NavigationUIView>() != null;
        });
    }
}
