using System.Numerics;
using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Walkthrough;

internal sealed partial class RandomPlayer
{
    /// <summary>In pixels.</summary>
    private const float LeastWay = 80;

    /// <summary>What he has reached for least.</summary>
    private Touchable? FindLeast(List<Touchable> touchable)
    {
        return touchable.MinBy(it => (uses.GetValueOrDefault(it.Name) + 1) * GetWeight(it.Name) + 3 * random.NextDouble());

        static int GetWeight(string name) => Retreat().IsMatch(name) ? 50 : WayBack().IsMatch(name) ? 5 : 1;
    }

    /// <summary>What no hand does.</summary>
    private string PickErrand(WalkGame game) => random.Next(5) switch
    {
        < 2 => $"type \"{(random.Next(2) == 0 ? "あ a1" : new string('長', 40))}\"",
        2 => $"window {random.Next(16, 40) * 40}x{random.Next(15, 28) * 40}",
        // A server would miss what it is told while something else is on its way.
        _ when game.HasServer => PickTrouble(game),
        _ when FaultFinder.PlayerAtHome is { } player => Luck.Draw(random, player),
        _ => Invariant($"later {random.NextDouble() * 2:F2}"),
    };

    /// <summary>What comes by itself while the hand is at work. On a server only a login tells of the hours that have passed.</summary>
    private string PickHappening(WalkGame game)
    {
        if (!game.HasServer && random.Next(4) == 0 && GameEnvironment.GetGameLogicComponent() is { IsBuildMode: true })
            return Invariant($"later {random.NextDouble() * 12:F2}");
        if (IsInBattle && random.Next(2) == 0)
            return $"happen {(givesMorale && !game.HasServer && random.Next(2) == 0 ? Happening.Morale : Happening.Effect)}";
        // Whoever always sees the end of his battles at once sees nothing else of them.
        return $"happen {(random.Next(30) == 0 ? Happening.End : Pick(Happening.Usual).Name)}";
    }

    /// <summary>What comes between a player and his server. Where others play there, the line alone is his.</summary>
    private string PickTrouble(WalkGame game) => random.Next(game.Server.IsShared ? 2 : 6) switch
    {
        < 2 => $"cut {random.Next(2, 60)}",
        // The line outlives a nap.
        2 => $"sleep 0.{random.Next(1, 6)}",
        3 => $"sleep {random.Next(1, 90)}",
        4 => "reboot",
        _ => "reboot killed",
    };

    /// <summary>Mostly too short for whatever has begun.</summary>
    private float PickPause() => random.Next(6) switch { 0 => 0.02f, 1 => 0.1f, 2 => 0.3f, 3 => 0.8f, 4 => 1.5f, _ => random.Next(8) == 0 ? 20 : 0.5f };

    /// <summary>In a battle mostly one where somebody can stand.</summary>
    private Vector2 PickPoint()
    {
        var point = Vector2.Zero;
        for (var tries = 0; tries < 20; tries++)
        {
            point = new Vector2(random.Next(Screen.Width), random.Next(1, Screen.Height));
            if (GameEnvironment.GetGameLogicComponent() is not { Field: { BattlePlayer: not null } field } || CanStandAt(point, field))
                break;
        }
        return point;
    }

    private static bool CanStandAt(Vector2 point, Field field)
    {
        var place = TouchSystem.ScreenToFixedPoint(point);
        return field.Map.IsFixedPointOnMap(place) && field.IsPlaceable(place.x.ToInt(), place.y.ToInt())
            && Touched.At(point).Ground is Ground.Field or Ground.Placed;
    }

    /// <summary>Too short a way could also be that of a trembling tap.</summary>
    private Vector2 PickEnd(Vector2 from, List<Touchable> touchable)
    {
        while (true)
        {
            var to = random.Next(3) switch
            {
                0 => PickPoint(),
                1 when touchable.Count > 0 => Pick(touchable).Place,
                _ => from + new Vector2(random.Next(-200, 200), random.Next(-200, 200)),
            };
            to = Vector2.Clamp(to, Vector2.One, new Vector2(Screen.Width - 1, Screen.Height - 1));
            if (Vector2.Distance(from, to) > LeastWay)
                return to;
        }
    }

    private T Pick<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

    /// <summary>What comes to the field by hand: the camp, soldiers, spells.</summary>
    [GeneratedRegex(@"/(PutHQButton|Card\(|Spell:)")]
    private static partial Regex Carried();

    /// <summary>The answer that gives a battle up.</summary>
    [GeneratedRegex("StopBattleButtonUIView/OkButton")]
    private static partial Regex Retreat();

    /// <summary>What leads to a battle that is shown again.</summary>
    [GeneratedRegex("Replay")]
    private static partial Regex Replay();

    /// <summary>Whoever always turns back sees the end of nothing.</summary>
    [GeneratedRegex("/(Back|Cancel|Close|StopBattle|SkipTutorial)Button")]
    private static partial Regex WayBack();
}
