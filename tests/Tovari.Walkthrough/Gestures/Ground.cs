using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>On what a gesture begins.</summary>
internal enum Ground
{
    /// <summary>Meadow and buildings.</summary>
    Town,

    /// <summary>What is chosen at home, and follows the hand.</summary>
    Held,

    /// <summary>That of a battle.</summary>
    Field,

    /// <summary>The camp or a platoon that stands on the field before the assault.</summary>
    Placed,

    /// <summary>In the bar, as long as it can be sent.</summary>
    Waiting,

    /// <summary>The card of a platoon that fights.</summary>
    Sent,
    Spell,
    Horn,

    /// <summary>It floats over the field, and a pull at it pulls that.</summary>
    Bubble,
    Button,
}

/// <summary>What lies below a finger.</summary>
/// <param name="Which">The numbers of the cards that the hand can mean there; empty where that makes no difference.</param>
internal sealed record Touched(Ground Ground, params string[] Which)
{
    public const string Camp = "camp";

    /// <summary>In square cells. So near to a platoon a press takes hold of it.</summary>
    private static readonly FixedPoint reach = FixedPoint.Create(9);

    public static string NameOf(long card, BattlePlayer battle) => battle.Team.CardList.FindIndex(it => it.Id == card).ToString();

    public static Touched At(Vector2 pixel)
    {
        var it = World.Current.Module<InterfaceTouches>().Find(pixel);
        for (var above = it?.Transform; above != null; above = above.Parent)
        {
            if (above.SceneObject.Tag?.StartsWith("HoverView", StringComparison.Ordinal) == true)
                return new(Ground.Bubble);
        }
        var session = GameEnvironment.GetGameLogicComponent();
        if (session is { IsPrebattleMode: true } or { currentMode: GameMode.BATTLE } && session.Field is { BattlePlayer: { } battle } field)
            return AtBattle(field, battle, pixel, it);
        if (it != null || session?.Field == null)
            return new(Ground.Button);
        var isHeld = session.IsBuildMode && GameEnvironment.GetFieldComponent()?.SelectedMapElements.Exists(view => IsOn(view, pixel)) == true;
        return new(isHeld ? Ground.Held : Ground.Town);
    }

    public override string ToString() => string.Join(' ', [Ground.ToString(), .. Which]);

    private static bool IsOn(MapElementComponent view, Vector2 pixel)
    {
        if (!view.Exists() || !view.MapElement!.CanMove())
            return false;
        var place = TouchSystem.ScreenToFixedPoint(pixel);
        var corner = view.FieldComponent!.Field.Map.GetLeftTopFixedPointPositionFromMapPosition(view.TemporaryOrRealPos);
        return place.x >= corner.x && place.y >= corner.y && place.x <= corner.x + view.MapElement!.Width && place.y <= corner.y + view.MapElement.Height
            || view.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.VisiblePicture is { } picture && picture.ShowsAt(pixel);
    }

    /// <summary>What a tap on the field would send, and what the next one would: the first may still be on its way.</summary>
    private static IEnumerable<string> FindChosen(Field field, BattlePlayer battle)
    {
        var waiting = battle.Team.CardList.FindAll(static it => !UnitDragDropCardComponent.DroppedPoses.ContainsKey(it.Id))
            .ConvertAll(it => NameOf(it.Id, battle));
        if (!field.IsHQPurchased(true))
            return [Camp, .. waiting.Take(1)];
        return BattleElementComponent.SelectedElement is Card card ? waiting.Concat(waiting).SkipWhile(it => it != NameOf(card.Id, battle)).Take(2) : [];
    }

    private static Touched AtBattle(Field field, BattlePlayer battle, Vector2 pixel, SceneObject? it)
    {
        // While a skill plays nothing is found, neither the card nor the window that covers it.
        if (GUIViewNGUI.GetFirstView<BattleScreenUIView>() is { IsActiveBoxCollider: false })
            return new(Ground.Button);
        var screen = GameEnvironment.GetUITarget()!;
        var place = screen.GetComponentsInChildren<BattleElementComponent>().Find(IsOver);
        // A window may cover the bar.
        if (place != null && (it == null || it.GetComponentInParent<BattleElementComponent>() != null))
        {
            return place.Element is not Card card ? new(Ground.Spell)
                : new(battle.CanSummon(card) || !field.IsAssaulted ? Ground.Waiting : Ground.Sent, NameOf(card.Id, battle));
        }
        // While a skill plays, the interface takes no touches, but a flick at a horn is meant all the same.
        if (it == null
            ? screen.GetComponentsInChildren<GeneralAbilityButtonComponent>().Exists(IsOver)
            : it.GetComponentInParent<GeneralAbilityButtonComponent>() != null)
            return new(Ground.Horn);
        if (it != null)
            return new(Ground.Button);
        if (!field.IsHQPurchased(true) && screen.GetComponentInChildren<HQDragDropCardComponent>() is { } button && IsOver(button))
            return new(Ground.Waiting, Camp);
        if (field.IsAssaulted)
            return new(Ground.Field);
        // Also beyond the field's rim.
        if (GameEnvironment.GetFieldComponent() is not { } view || GameEnvironment.GetMainCamera() is not { } camera
            || !camera.ScreenRay(pixel).TryHit(new Plane(Vector3.UnitY, 0), out var floor))
            return new(Ground.Field);
        view.GetFixedPointPositionFromWorldPositionWithoutClamp(floor, out var point);
        var near = UnitDragDropCardComponent.DroppedPoses.Where(it => IsNear(it.Value)).Select(it => NameOf(it.Key, battle)).ToList();
        if (field.HQ is { } camp && field.IsHQPurchased(true) && IsNear(camp.Position))
            near.Add(Camp);
        return new(near.Count == 0 ? Ground.Field : Ground.Placed, [.. near, .. FindChosen(field, battle)]);

        bool IsOver(Component part) => DeploymentTouch.IsOver(part.SceneObject.GetComponentInChildren<Widget>(), pixel);

        bool IsNear(VectorFixedPoint2 other) => (other - point).SqrMagnitude < reach;
    }
}
