/*
 * Fills the player's card box with 300 cards and measures how long the view needs after an action
 * until its cells are there. Each measurement performs the action and then steps the game until
 * the page stays filled, so the next action starts from a settled view. The order in Run matters:
 * turning a page and scrolling need an open box, and opening needs a closed one. Calls of Measure
 * whose result is dropped only bring the view into that state.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>Measures a card box with 300 cards: its first opening, later ones, turning a page, and a single page with all cards.</summary>
public sealed class CardBoxBench : IBench
{
    private const int CardCount = 300;
    private static readonly int Rounds = Program.IsBrief ? 1 : 20;

    private const float FrameSeconds = 1 / 60f;

    public void Run(TextWriter output)
    {
        using var game = new HeadlessGame();
        var player = Player.Instance!;
        (player.InitialMaxCardCount, player.FinalMaxCardCount) = (CardCount, CardCount);
        var types = Master<CardType>.GetList();
        // The condition looks at the number of cards, not at i, so cards that the player already
        // owns count towards the 300. Types, levels 1 to 9 and the last value 0 to 2 repeat
        // independently: i = 10 gives level 2 and the value 1.
        for (var i = 0; player.Cards.Count < CardCount; i++)
            player.AddCard(Card.CreateByLevel(player.Id, 0, types[i % types.Count], 1 + i % 9, i % 3), ResourceChangeReason.CHEAT);
        game.Step(1);

        output.WriteLine("first opening:           " + Measure(game, static () => Open(isPaging: true)));
        Measure(game, Close);
        output.WriteLine("later openings:          " + MeasureHighestCost(game, static () => Open(isPaging: true), Close));
        Measure(game, static () => Open(isPaging: true));
        // Nothing is undone between the rounds, so each click continues from the page that the
        // previous one reached.
        output.WriteLine("turning a page:          " + MeasureHighestCost(game, static () => Scene.Find("ScrollRightButton")!.GetComponent<VKUIButtonComponent>()!.Click(), DoNothing));
        Measure(game, Close);
        output.WriteLine("opening without pages:   " + MeasureHighestCost(game, static () => Open(isPaging: false), Close));
        Measure(game, static () => Open(isPaging: false));
        output.WriteLine("scrolling without pages: " + MeasureHighestCost(game, static () => Drag(-400), DoNothing));
    }

    /// <summary>
    /// Throws unless exactly one card box exists, so it must not be read before opening or after
    /// closing.
    /// </summary>
    private static CardBoxUIView CardBoxView => GUIView.CreatedViews.OfType<CardBoxUIView>().Single();

    private static void Open(bool isPaging)
    {
        var state = CardBoxUIAction.GetMultiCombineMaterialsState(
            Player.Instance!.Cards[0], static _ => true, static _ => CardBoxDisableLevel.Enabled, static _ => { });
        state.IsPaging = isPaging;
        new CardBoxUIAction(state, CardBoxType.CombineMaterial).Perform();
    }

    private static void Close() => CardBoxView.Back();

    private static void DoNothing()
    {
    }

    private static void Drag(float pixels)
    {
        IDragHandler list = CardBoxView.CardBoxSubview!.ViewCamera!;
        list.OnGrab();
        list.OnDrag(new Vector2(pixels, 0));
        list.OnRelease();
    }

    private static Cost MeasureHighestCost(HeadlessGame game, Action action, Action after)
    {
        // Each figure has its own maximum, so the three can come from different rounds: (5, 10, 4)
        // and (3, 12, 6) give (5, 12, 6).
        var worst = new Cost(0, 0, 0);
        for (var i = 0; i < Rounds; i++)
        {
            var cost = Measure(game, action);
            worst = new(Math.Max(worst.Frames, cost.Frames), Math.Max(worst.Sum, cost.Sum), Math.Max(worst.Longest, cost.Longest));
            Measure(game, after);
        }
        return worst;
    }

    /// <summary>
    /// Counts the frames from the action until all cells of the page are filled. The measured times also include the next six frames, in which the
    /// cells must stay filled.
    /// </summary>
    private static Cost Measure(HeadlessGame game, Action action)
    {
        var start = CpuClock.ThreadMilliseconds;
        action();
        // The action itself counts towards the sum and can be the longest frame, but it isn't
        // counted as a frame.
        var (frames, sum, longest) = (0, CpuClock.ThreadMilliseconds - start, 0.0);
        longest = sum;
        for (var filledFrames = 0; filledFrames < 6; frames++)
        {
            start = CpuClock.ThreadMilliseconds;
            game.World.Step(FrameSeconds);
            var time = CpuClock.ThreadMilliseconds - start;
            (sum, longest) = (sum + time, Math.Max(longest, time));
            // Without an open card box the page counts as filled, so the measurement of closing
            // can end. An open box without any items doesn't count as filled, because its list may
            // not have been built yet.
            var isFilled = GUIView.CreatedViews.OfType<CardBoxUIView>().SingleOrDefault()?.CardBoxSubview is not { } list
                || (list.ObjectList.Count > 0 && list.ObjectList.All(static item => item.Transform.Children.Count > 0));
            // A single unfilled frame restarts the count of six.
            filledFrames = isFilled ? filledFrames + 1 : 0;
        }
        // Removes the six final filled frames. If the cells are first filled in the third step and
        // stay so, the loop runs 8 times and the result is 2.
        return new(frames - 6, sum, longest);
    }

    private readonly record struct Cost(int Frames, double Sum, double Longest)
    {
        public override string ToString() => $"{Frames} frames until all cards are there, {Sum:0.0} ms of work, {Longest:0.0} ms in the longest frame";
    }
}
