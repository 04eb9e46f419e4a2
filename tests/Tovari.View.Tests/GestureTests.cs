using System.Numerics;

namespace Tovari;

/// <summary>
/// Tests that the effect of a gesture doesn't depend on the input device, the frame rate or a trembling hand, and that buttons work up to their edge.
/// </summary>
[Collection("Shared state")]
public sealed partial class GestureTests : SessionTest
{
    /// <summary>
    /// The effect of each gesture at each place. An empty cell means no effect. A question mark means that the effect isn't tested. In a moving tap,
    /// the pointer moves slightly before the release. In the column "free ground", the gestures start beside a selected building.
    /// </summary>
    private const string ExpectedEffects = """
                   | building | selected building | free ground | headquarters | card    | position for a card | position for a spell | row           | page  | button
        tap        | selects  | deselects         | deselects   |              | selects | places              | casts                | clicks        |       | clicks
        moving tap | selects  | deselects         | deselects   |              | selects | places              | casts                | scrolls       | ?     | clicks
        double tap | selects  |                   | deselects   |              | selects | places twice        | casts                | clicks twice  |       | clicks twice
        hold       | selects  | deselects         | deselects   |              | selects | places              | casts                | shows details |       | clicks
        slow drag  | scrolls  | moves             | scrolls     | moves        | places  | scrolls             | scrolls              | scrolls       | turns |
        quick drag | scrolls  | moves             | scrolls     | moves        | places  | scrolls             | scrolls              | scrolls       | turns |
        flick      | scrolls  | moves             | scrolls     | moves        | places  | scrolls             | scrolls              | scrolls       | turns |
        pinch      | zooms    | zooms             | zooms       | zooms        | ?       | zooms               | zooms                |               |       |
        wheel      | zooms    | zooms             | zooms       | zooms        | zooms   | zooms               | zooms                | scrolls       | turns |
        """;

    /// <summary>Approximate duration of each gesture in seconds, without the pause at the end of a drag, and its implementation.</summary>
    private static readonly Dictionary<string, (float Time, Action<InputSimulator, Vector2, Vector2> Make)> Gestures = new()
    {
        ["tap"] = (0.07f, static (input, at, _) => input.Tap(at)),
        // The pointer moves slightly before the release.
        ["moving tap"] = (0.07f, static (input, at, offset) => input.Flick(at, at + Vector2.Normalize(offset) * 30, 0.02f, delayBeforeMovement: 0.07f)),
        ["double tap"] = (0.26f, static (input, at, _) => input.Tap(at, times: 2)),
        ["hold"] = (0.6f, static (input, at, _) => input.Hold(at, 0.6f)),
        ["slow drag"] = (1, static (input, at, offset) => input.Drag(at, at + offset, 1)),
        ["quick drag"] = (0.15f, static (input, at, offset) => input.Drag(at, at + offset, 0.15f)),
        ["flick"] = (0.08f, static (input, at, offset) => input.Flick(at, at + offset, 0.08f)),
        ["pinch"] = (0.4f, static (input, at, _) => input.Pinch(at, 60, 120, 0.4f)),
        ["wheel"] = (0.15f, static (input, at, _) => input.Scroll(at, -3)),
    };

    /// <summary>Frames per second, and the time for which a frame is delayed in the middle of the gesture, in seconds.</summary>
    private static readonly (int Rate, float FrameDelay)[] FrameRates = [(10, 0), (60, 0), (240, 0), (60, 0.3f)];

    private static readonly string[][] Table = [.. ExpectedEffects.Split('\n').Select(static line => line.Split('|', StringSplitOptions.TrimEntries))];

    public static TheoryData<string> PlaceNames => [.. Table[0][1..]];

    [Theory]
    [MemberData(nameof(PlaceNames))]
    public void Gestures_have_the_same_effect_with_every_input_device_and_frame_rate(string place)
    {
        var (openedPlace, column, errors) = (OpenPlace(place), Array.IndexOf(Table[0], place), new List<string>());
        foreach (var row in Table[1..].Where(row => row[column] != "?"))
        {
            var (gesture, expectedEffect) = (row[0], row[column]);
            foreach (var (device, (rate, frameDelay), trembles) in GetInputs(gesture))
            {
                openedPlace.Clear();
                (Input.Device, Input.FrameInterval, Input.Trembles) = (device, 1f / rate, trembles);
                Input.DelayFrame(frameDelay, after: Gestures[gesture].Time / 2);
                Gestures[gesture].Make(Input, openedPlace.Start(), openedPlace.Offset);
                Step(0.3f);
                if (openedPlace.ReadEffects() is var result && result != expectedEffect)
                    errors.Add($"{gesture} by {device} at {rate} frames per second{(frameDelay > 0 ? " with a delayed frame" : "")}{(trembles ? " with a trembling hand" : "")}: {Describe(result)} instead of {Describe(expectedEffect)}");
            }
        }
        ErrorList.AssertEmpty(errors);

        static string Describe(string effect) => effect.Length > 0 ? effect : "nothing";
    }

    /// <summary>A button shrinks while it is pressed, but the area that can be clicked must not shrink.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(0, 1)]
    [InlineData(0, -1)]
    public void A_button_can_be_clicked_up_to_its_edge(int x, int y)
    {
        var button = OpenPlace("button");
        button.Clear();
        Input.Tap(FindButtonEdge(button.Start(), new Vector2(x, y)));
        Assert.Equal("clicks", button.ReadEffects());
    }

    /// <summary>A pressed button shrinks, and grows again when the pointer leaves it. At the edge, this must not repeat endlessly.</summary>
    [Theory]
    [InlineData(0, 3)]
    [InlineData(0, 8)]
    [InlineData(-1, 0)]
    public void Pressed_button_does_not_flicker_while_the_pointer_rests_at_its_edge(int x, int y)
    {
        var (button, touches, direction) = (OpenPlace("button"), World.Module<InterfaceTouchDispatcher>(), new Vector2(x, y));
        Input.Press(button.Start());
        Input.Move(FindButtonEdge(button.Start(), Vector2.Normalize(direction)) + direction, 0.1f);
        Input.Wait(0.3f);
        var over = touches.Current.ObjectUnderFinger;
        for (var i = 0; i < 20; i++)
        {
            Input.Wait(0.02f);
            Assert.Equal(over, touches.Current.ObjectUnderFinger);
        }
    }

    /// <summary>Returns the last pixel in this direction that belongs to the button at <paramref name="from"/>.</summary>
    private Vector2 FindButtonEdge(Vector2 from, Vector2 direction)
    {
        var touches = World.Module<InterfaceTouchDispatcher>();
        for (var button = touches.Find(from); touches.Find(from + direction) == button;)
            from += direction;
        return from;
    }

    /// <summary>Returns the devices to test the gesture with, each at every frame rate, with a steady and with a trembling hand.</summary>
    private static IEnumerable<(PointingDevice Device, (int Rate, float FrameDelay) FrameRate, bool Trembles)> GetInputs(string gesture)
    {
        PointingDevice[] devices = gesture switch
        {
            "pinch" => [PointingDevice.Finger],
            "wheel" => [PointingDevice.Mouse, PointingDevice.Touchpad],
            _ => [PointingDevice.Mouse, PointingDevice.Finger, PointingDevice.Pen],
        };
        return from device in devices from machine in FrameRates from trembles in new[] { false, true } select (device, machine, trembles);
    }
}
