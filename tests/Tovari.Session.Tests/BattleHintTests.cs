/*
 * Opens a stage whose hint consists of message boxes, and checks that the battle screen stays away
 * until they are closed. The same hint is then requested again, directly from the sequencer.
 */
namespace Tovari;

[Collection("Clock")]
public sealed class BattleHintTests : SessionStage
{
    /// <summary>Its base has a mortar, and the hint points at it.</summary>
    private const int STAGE = 103;

    [Theory]
    [InlineData("OkButton", 2)]
    [InlineData("CancelButton", 1)]
    public void The_battle_waits_until_its_hint_is_read_or_skipped(string button, int clicks)
    {
        session.TargetUser = session.ReturnSingleStageId = STAGE;
        session.SetupBattle(BattleMode.Single, false);
        // Reading takes two boxes and skipping one, and the battle screen must still be missing
        // before each click.
        for (; clicks > 0; clicks--)
        {
            WaitUntil(static () => GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null && !Loader.IsLoading);
            Assert.Null(GUIViewNGUI.GetFirstView<BattleScreenUIView>());
            Click<MessageBoxUIView>(button);
            Step(1);
        }
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null);
        Assert.Null(GUIViewNGUI.GetFirstView<MessageBoxUIView>());

        // The hint has been seen, so the second request must end at once with NoHint.
        BattleHintEndState? again = null;
        BattleHintSequencer.StartHint(AllStoryData.GetStageById(STAGE), state => again = state);
        Assert.Equal(BattleHintEndState.NoHint, again);
    }
}
