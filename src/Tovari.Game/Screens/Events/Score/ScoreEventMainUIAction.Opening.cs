/*
 * Leads into the main screen of a score event, with a story in front of it if one is unread.
 * CreateAndPerform gets the player's event data and decides between the prologue, the epilogue of
 * an ended event and the screen itself. After a story, TellStory returns to build mode and enters
 * CreateAndPerform again, which decides anew. The story has to count as read by then, or the same
 * branch would be taken again.
 */
namespace Tovari;

/// <summary>The way into a score event, by its scenes.</summary>
public partial class ScoreEventMainUIAction
{
    /// <param name="isShowRule">Opens the rules over it.</param>
    /// <param name="onPerformed">Runs once the screen is there, but not when a scene comes first.</param>
    public static void CreateAndPerform(int eventId, bool isAfterBattle, bool isShowRule, Action? onPerformed) =>
        Tovari.GameLogicComponent.Instance!.StartCoroutine(SessionWaits.ForSoundScene(() => ScoreEventPlayerCache.Instance.GetData(eventId, eventPlayer =>
        {
            if (eventPlayer == null)
                return;
            var (chapter, stories) = (eventPlayer.Event, Tovari.GameLogicComponent.Instance!.StoryDatabase);
            // If an ended event has both stories unread, the prologue comes first, then the
            // epilogue, then the screen. The rules requested after the prologue are passed on
            // through the epilogue.
            if (stories != null && !eventPlayer.IsReadPrologue(stories))
                TellStory(chapter.PrologueStoryId, () => CreateAndPerform(eventId, isAfterBattle, isShowRule: true, null));
            else if (stories != null && chapter.IsEnd() && !eventPlayer.IsReadEpilogue(stories))
                TellStory(chapter.EpilogueStoryId, () => CreateAndPerform(eventId, isAfterBattle, isShowRule, null));
            else
                Tovari.GameLogicComponent.Instance.GuaranteeCampaignDataAndExecute(() => Open(eventId, isAfterBattle, isShowRule, onPerformed));
        })));

    private static void Open(int eventId, bool isAfterBattle, bool isShowRule, Action? onPerformed)
    {
        new ScoreEventMainUIAction(eventId, isAfterBattle).Perform();
        if (isShowRule)
            EventSummaryUIAction.CreateAndPerform(EventSummaryType.ScoreEvent);
        onPerformed?.Invoke();
    }

    private static void TellStory(int storyId, Action then)
    {
        var settings = new LimitedStoryUtageSettings(storyId, isBattleEnded: false);
        StoryManager.TryPerformStoryUtageUIAction(settings, state =>
        {
            var session = Tovari.GameLogicComponent.Instance!;
            // Who could never read it would never get in.
            if (state == StoryEndState.NoStory)
                StoryManager.ReadStory(settings);
            session.UpdateUnreadEventStoryCount();
            session.ReturnToBuildMode(false, then);
        });
    }
}
