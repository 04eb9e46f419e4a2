/*
 * Checks the tutorial's guidance: arrows, the dragging finger, messages with their text table, and
 * the condition for a battle lesson. Some tests call functions with plain numbers; others create a
 * widget below the UI target, attach an arrow or finger to it and step the game so that it can
 * follow. Messages are opened by Perform and closed by a tap, by the next message or by force, and
 * a counter in the callback shows when it ran.
 */
using System.Numerics;

namespace Tovari;

public sealed class GuideTests : UITest
{
    /// <summary>
    /// Shared by the message tests. Tests of non-blocking messages take a copy with BlockInput set
    /// to false, so this instance stays unchanged.
    /// </summary>
    private static readonly NavigationTextInfo SampleMessage = new(NavigationUIView.ViewPosition.CHARA, "エルナ", "", "はい", false, true, false, "");

    /// <summary>
    /// The expected value is the direction in which the arrow points, opposite to the side it
    /// stands on: a target at x -1.5 gets Left, with the arrow on its right. A target in the centre
    /// gets Right.
    /// </summary>
    [Theory]
    [InlineData(-1.5f, 0, Direction4.Left)]
    [InlineData(1.5f, 0, Direction4.Right)]
    [InlineData(0, 0.8f, Direction4.Up)]
    [InlineData(0, -0.8f, Direction4.Down)]
    [InlineData(0, 0, Direction4.Right)]
    public void Arrow_is_placed_on_the_side_with_the_most_room(float x, float y, Direction4 expected)
        => Assert.Equal(expected, TutorialArrowComponent.GetArrowDirection(new Bounds(new Vector3(x, y, 0), new Vector3(-0.2f, -0.2f, 0)), 720 / 1280f));

    [Fact]
    public void Arrow_appears_only_after_it_was_placed_next_to_its_button()
    {
        var button = new SceneObject("Target", GameEnvironment.GetUITargetTransform()).AddComponent<Widget>();
        (button.Size, button.Transform.LocalPosition) = (new Vector2(72), new Vector3(-500, 0, 0));
        var arrow = GUIViewUtils.CreateArrow(button.SceneObject, isSmallArrow: false, forceDirection: null);
        var picture = arrow.SceneObject.GetComponentInChildren<SpriteWidget>(includeInactive: true)!.SceneObject;
        // The picture starts inactive, which is why the search above includes inactive objects;
        // otherwise the arrow could be drawn before it has its place.
        Assert.False(picture.ActiveSelf);
        Step(0.1f);
        Assert.Equal((true, Direction4.Left), (picture.ActiveSelf, arrow.dir));
        // The arrow's distance from the button's centre is half the width of the button (36) plus a gap (18).
        Assert.Equal(-500 + 36 + 18, arrow.Transform.LocalPosition.X, 0.5f);
    }

    [Fact]
    public void Arrow_is_removed_when_its_message_closes()
    {
        // The message refers to its target by name, so the object has to exist before Perform.
        _ = new SceneObject("Target", GameEnvironment.GetUITargetTransform()).AddComponent<Widget>();
        new NavigationUIAction(SampleMessage, null).SetArrow("Target").Perform();
        Assert.Single(FindArrows());
        GUIView.CloseAll(destroyImmediate: true);
        Step(0.1f);
        Assert.Empty(FindArrows());

        static IEnumerable<TutorialArrowComponent> FindArrows() => GameEnvironment.GetUITarget()!.GetComponentsInChildren<TutorialArrowComponent>();
    }

    [Fact]
    public void Arrow_is_visible_only_while_its_target_is_visible()
    {
        var button = new SceneObject("Target", GameEnvironment.GetUITargetTransform()).AddComponent<Widget>().SceneObject;
        var picture = GUIViewUtils.CreateArrow(button, isSmallArrow: false, forceDirection: null).SceneObject
            .GetComponentInChildren<SpriteWidget>(includeInactive: true)!.SceneObject;
        // The second true checks that the picture comes back after it was hidden.
        foreach (var isShown in (bool[])[true, false, true])
        {
            button.SetActive(isShown);
            Step(0.1f);
            Assert.Equal(isShown, picture.ActiveSelf);
        }
        Scene.Destroy(button);
        Step(0.1f);
        Assert.False(picture.ActiveSelf);
    }

    /// <summary>
    /// Shrinkage reaches 1 at 0.1 while Progress is still 0. Progress is half done at 0.29 and
    /// complete at 0.5, where Fade is still 0; at 0.9 Fade is 1.
    /// </summary>
    [Theory]
    [InlineData(0.04f, 0, 0.48f, 0)]
    [InlineData(0.1f, 0, 1, 0)]
    [InlineData(0.29f, 0.5f, 1, 0)]
    [InlineData(0.5f, 1, 1, 0)]
    [InlineData(0.9f, 1, 1, 1)]
    public void Finger_in_the_tutorial_appears_moves_and_fades_out(float moment, float progress, float size, float fade)
    {
        var phase = TutorialDragComponent.GetPhase(moment);
        Assert.Equal((progress, size, fade), (MathF.Round(phase.Progress, 2), MathF.Round(phase.Shrinkage, 2), MathF.Round(phase.Fade, 2)));
    }

    [Fact]
    public void Finger_starts_at_the_current_position_of_its_card()
    {
        var card = new SceneObject("Card", GameEnvironment.GetUITargetTransform()).AddComponent<Widget>();
        // Added before the card moves, so a start position remembered at this moment would fail
        // the test.
        TutorialScenes.AddDragArrow(card.SceneObject, Vector3.Zero);
        // The card moves, for example because the window is enlarged.
        card.Transform.LocalPosition = new Vector3(300, -200, 0);
        Step(0.1f);
        var finger = GameEnvironment.GetUITarget()!.GetComponentInChildren<TutorialDragComponent>()!;
        Assert.Equal(card.Transform.Position, finger.Transform.Position);
    }

    [Fact]
    public void Tutorial_texts_are_parsed_from_their_table_rows()
    {
        var texts = new Dictionary<int, NavigationTextInfo>();
        // The row without an id gives no entry. Id 1 occurs twice and ends up with the text of the
        // later row, whose lowercase true leaves BlockInput off, while the TRUE of id 2 turns it
        // on. The text holds a backslash and an n, which become a line break.
        const string table = "Id,Position,Name,Text,BlockInput\n1,c,,,\n,C,,だれ,TRUE\n1,C,エルナ,あ\\nい,true\n2,R,,う,TRUE";
        foreach (var line in new CSVReader("", table, false).Lines)
            NavigationTexts.AddText(texts, line);
        Assert.Equal([1, 2], texts.Keys);
        Assert.Equal((NavigationUIView.ViewPosition.CHARA, "あ\nい", false), (texts[1].Position, texts[1].Text, texts[1].BlockInput));
        Assert.Equal((NavigationUIView.ViewPosition.RIGHT, true), (texts[2].Position, texts[2].BlockInput));
    }

    [Fact]
    public void Unknown_tutorial_text_is_empty_and_blocks_input()
        => Assert.Equal(("", true), (NavigationTexts.Instance.GetTextInfo(-5).Text, NavigationTexts.Instance.GetTextInfo(-5).BlockInput));

    [Fact]
    public void Tap_anywhere_closes_a_tutorial_message()
    {
        var count = 0;
        new NavigationUIAction(SampleMessage, () => count++).Perform();
        Assert.Equal((0, false), (count, TouchSystem.SwipeEnabled));
        // Clicks the button directly instead of simulating a touch, so the delay against early
        // clicks doesn't hold it back.
        GUIViewNGUI.GetFirstView<NavigationUIView>()!.RootObject!.FindInChildren("ScreenButton")!.GetComponent<VKUIElementComponentNGUI>()!.Click();
        Assert.Equal((1, true), (count, TouchSystem.SwipeEnabled));
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());
    }

    /// <summary>The second message opens when the first one closes, as in the tutorial.</summary>
    [Fact]
    public void Unread_tutorial_message_ignores_early_clicks_double_clicks_and_drags()
    {
        Step(0.5f);
        var closedMessages = 0;
        new NavigationUIAction(SampleMessage, () =>
        {
            // The second message is opened inside the callback of the first, so the counter is 1
            // while the second is open and 2 once it has closed.
            closedMessages++;
            new NavigationUIAction(SampleMessage, () => closedMessages++).Perform();
        }).Perform();
        // Clicks right after a message has appeared are ignored, because they weren't meant for it.
        ClickOrDrag(0);
        Assert.Equal(0, closedMessages);
        Step(0.5f);
        ClickOrDrag(60);
        Assert.Equal(0, closedMessages);
        ClickOrDrag(0);
        // The second click of a double click meets the message that has just opened and must not
        // close it.
        ClickOrDrag(0);
        Assert.Equal(1, closedMessages);
        // A message that was opened by a click accepts the next click sooner.
        ClickOrDrag(20);
        Assert.Equal(2, closedMessages);

        // A distance of 0 is a plain click. 20 still counts as a click, while 60 is a drag and
        // closes nothing.
        void ClickOrDrag(float distance)
        {
            Input.Flick(new Vector2(640, 360), new Vector2(640 + distance, 360), 0.1f);
            Input.Wait(0.06f);
        }
    }

    [Fact]
    public void Non_blocking_tutorial_message_stays_until_the_next_one_replaces_it()
    {
        var count = 0;
        new NavigationUIAction(SampleMessage with { BlockInput = false }, () => count++).Perform();
        var first = GUIViewNGUI.GetFirstView<NavigationUIView>()!;
        // The callback has already run during Perform, and there is no button that could close the
        // message.
        Assert.Equal((1, null), (count, first.RootObject!.FindInChildren("ScreenButton")));
        new NavigationUIAction(SampleMessage with { BlockInput = false }, null).Perform();
        Assert.False(first.IsCreated);
        NavigationUIAction.ForceClose();
        Assert.Null(GUIViewNGUI.GetFirstView<NavigationUIView>());
    }

    /// <summary>
    /// The total doesn't decide: 1000 and 250 add up to more than 600 and 600, yet only the former
    /// pair is due. One building with a low value is enough, even beside a full one.
    /// </summary>
    [Theory]
    [InlineData(600, 390, true)]
    [InlineData(600, 600, false)]
    [InlineData(1000, 250, true)]
    public void Ambush_lesson_waits_until_the_resource_buildings_are_half_destroyed(int first, int second, bool isDue)
        => Assert.Equal(isDue, BattleGuide.AreHalfDestroyed([(first, 1000), (second, 1000)]));
}
