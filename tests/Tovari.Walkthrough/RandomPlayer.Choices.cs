using System.Numerics;
using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Walkthrough;

internal sealed partial class RandomPlayer
{
    /// <summary>Shortest distance between the two points of a gesture, in pixels.</summary>
    private const float MinGestureLength = 80;

    /// <summary>Returns one of the objects, preferably one that the player has rarely used so far; null if the list is empty.</summary>
    private TappableObject? FindRarelyUsed(List<TappableObject> touchable)
    {
        // An object with weight 5 is used about a fifth as often as one with weight 1. The random number varies the order.
        return touchable.MinBy(it => (useCounts.GetValueOrDefault(it.Name) + 1) * GetWeight(it.Name) + 3 * random.NextDouble());

        static int GetWeight(string name) => RetreatButtonPattern().IsMatch(name) ? 50 : CloseButtonPattern().IsMatch(name) ? 5 : 1;
    }

    /// <summary>Picks a step other than a gesture, such as typing, resizing the window or losing the connection.</summary>
    private string PickNonGestureStep(WalkGame game) => random.Next(5) switch
    {
        < 2 => $"type \"{(random.Next(2) == 0 ? "あ a1" : new string('長', 40))}\"",
        2 => $"window {random.Next(16, 40) * 40}x{random.Next(15, 28) * 40}",
        // No gifts with a server: its record of the player could differ from the game's if a request is still on its way.
        _ when game.HasServer => PickServerProblem(game),
        _ when InvariantChecker.PlayerAtHome is { } player => RandomGifts.PickStep(random, player),
        _ => FormatInvariant($"later {random.NextDouble() * 2:F2}"),
    };

    /// <summary>
    /// Picks an event that happens during the gestures. With a server, no hours are skipped, because the server would report what happened in them
    /// only at the next login.
    /// </summary>
    private string PickEvent(WalkGame game)
    {
        if (!game.HasServer && random.Next(4) == 0 && GameEnvironment.GetGameLogicComponent() is { IsBuildMode: true })
            return FormatInvariant($"later {random.NextDouble() * 12:F2}");
        if (IsInBattle && random.Next(2) == 0)
            return $"happen {(getsExtraMorale && !game.HasServer && random.Next(2) == 0 ? Interruption.MoraleGain : Interruption.SkillEffect)}";
        // The end of the battle is rare, so that most battles go on for a while.
        return $"happen {(random.Next(30) == 0 ? Interruption.BattleEnd : Pick(Interruption.AnytimeInterruptions).Name)}";
    }

    /// <summary>
    /// Picks a lost connection, a sleep of the machine or a restart of the server. If other players use the server, too, always a lost connection.
    /// </summary>
    private string PickServerProblem(WalkGame game) => random.Next(game.Server.IsShared ? 2 : 6) switch
    {
        < 2 => $"cut {random.Next(2, 60)}",
        // At most half a minute, which the connection survives.
        2 => $"sleep 0.{random.Next(1, 6)}",
        3 => $"sleep {random.Next(1, 90)}",
        4 => "reboot",
        _ => "reboot killed",
    };

    /// <summary>Picks a pause, in seconds. Many pauses are so short that the game can't finish the last action before the next one.</summary>
    private float PickPause() => random.Next(6) switch { 0 => 0.02f, 1 => 0.1f, 2 => 0.3f, 3 => 0.8f, 4 => 1.5f, _ => random.Next(8) == 0 ? 20 : 0.5f };

    /// <summary>Picks a point on the screen, in battles mostly one where a platoon can be placed.</summary>
    private Vector2 PickPoint()
    {
        var point = Vector2.Zero;
        for (var tries = 0; tries < 20; tries++)
        {
            point = new Vector2(random.Next(Screen.Width), random.Next(1, Screen.Height));
            if (GameEnvironment.GetGameLogicComponent() is not { Field: { BattlePlayer: not null } field } || CanPlaceAt(point, field))
                break;
        }
        return point;
    }

    private static bool CanPlaceAt(Vector2 point, Field field)
    {
        var place = TouchSystem.ScreenToFixedPoint(point);
        return field.Map.IsFixedPointOnMap(place) && field.IsPlaceable(place.x.ToInt(), place.y.ToInt())
            && TouchHit.At(point).Target is TouchTarget.Field or TouchTarget.PlacedPlatoon;
    }

    /// <summary>Picks the second point of a gesture. It isn't near the first one, because a short movement may count as a tap.</summary>
    private Vector2 PickEndPoint(Vector2 from, List<TappableObject> touchable)
    {
        while (true)
        {
            var to = random.Next(3) switch
            {
                0 => PickPoint(),
                1 when touchable.Count > 0 => Pick(touchable).Position,
                _ => from + new Vector2(random.Next(-200, 200), random.Next(-200, 200)),
            };
            to = Vector2.Clamp(to, Vector2.One, new Vector2(Screen.Width - 1, Screen.Height - 1));
            if (Vector2.Distance(from, to) > MinGestureLength)
                return to;
        }
    }

    private T Pick<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

    /// <summary>Matches the cards, the spells and the button of the headquarters, which the player drags to the battlefield.</summary>
    [GeneratedRegex(@"/(PutHQButton|Card\(|Spell:)")]
    private static partial Regex DraggedToFieldPattern();

    /// <summary>Matches the button that confirms leaving a battle or a replay.</summary>
    [GeneratedRegex("StopBattleButtonUIView/OkButton")]
    private static partial Regex RetreatButtonPattern();

    /// <summary>Matches buttons that show a replay of a battle, and all objects in windows about replays.</summary>
    [GeneratedRegex("Replay")]
    private static partial Regex ReplayButtonPattern();

    /// <summary>Matches buttons that close, cancel or leave something. The player uses them less often, so that he gets further.</summary>
    [GeneratedRegex("/(Back|Cancel|Close|StopBattle|SkipTutorial)Button")]
    private static partial Regex CloseButtonPattern();
}
