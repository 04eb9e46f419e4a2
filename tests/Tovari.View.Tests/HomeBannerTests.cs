/*
 * Checks that the home screen's event banners and its event and quest badges follow the state
 * behind them. The tests change shared objects (a master list, the player's field and stories, the
 * count manager), let frames pass where the screen needs them, and then look up scene objects by
 * name. The shared collection keeps xUnit from running them in parallel with other tests that
 * touch the same state.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class HomeBannerTests : SessionTest
{
    [Fact]
    public void Banner_strip_receives_no_touches_without_an_event()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
        var strip = home.RootObject!.GetComponentInNamedChild<BoxCollider>("BannerStrip", includeInactive: true)!;
        // The strip must be enabled first. Otherwise the final check would also pass for a strip
        // that had never been enabled.
        WaitUntil(() => strip.IsEnabledInScene);

        Master<ScoreEventStoryChapter>.ForceClearAll();
        home.RootObject!.GetComponentInChildren<AppealBannerButtonComponent>(includeInactive: true)!.Show();
        Step(0.5f);
        Assert.False(strip.IsEnabledInScene);
    }

    [Fact]
    public void Banner_strip_is_not_empty_after_its_banners_are_replaced()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!.RootObject!;
        WaitUntil(() => home.FindInChildren("BannerRow") != null);
        var (field, row) = (Player.Instance!.Field, home.FindInChildren("BannerRow")!.Transform);
        // Kept so that the test can tell a replaced banner from one that was merely left in place.
        var old = row.Children[0];
        field.OverwriteMapElement(field.Castle!, 5, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        // No frame passes between this call and the checks, so the row must already hold its new
        // banners when Show returns.
        home.GetComponentInChildren<AppealBannerButtonComponent>()!.Show();
        Assert.NotEmpty(row.Children);
        Assert.DoesNotContain(old, row.Children);
    }

    [Fact]
    public void Event_button_has_a_badge_until_the_player_has_read_the_prologue()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!.RootObject!;
        var (player, field) = (Player.Instance!, Player.Instance!.Field);
        field.OverwriteMapElement(field.Castle!, 5, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        WaitUntil(() => home.FindInChildren("EventButton") != null);
        Step(0.1f);
        Assert.True(IsShown());

        // Reads the prologue of every chapter in the list, because a single unread one could keep
        // the badge alive.
        Master<ScoreEventStoryChapter>.GetList().ForEach(chapter => player.Stories.Read(StoryCategory.LIMITED, chapter.PrologueStoryId, isEpilogue: false));
        session.UpdateUnreadEventStoryCount();
        Assert.False(IsShown());

        bool IsShown() => home.FindInChildren("EventButton")!.GetComponentInChildren<BatchCountComponent>() != null;
    }

    /// <summary>Rewards that the player hasn't claimed can expire.</summary>
    [Fact]
    public void Quest_reward_badge_is_updated_regularly()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!.RootObject!;
        // This count is pushed in from outside. It disappears only if the game refreshes the badge
        // by itself during the longer Step below.
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.QuestReward, 77);
        Step(0.1f);
        Assert.True(IsShown());
        Step(11);
        Assert.False(IsShown());

        // A missing badge and a badge with another number both count as not shown.
        bool IsShown() => home.FindInChildren("QuestBadge") is { } badge && badge.GetComponentsInChildren<Label>().Exists(static label => label.Text == "77");
    }
}
