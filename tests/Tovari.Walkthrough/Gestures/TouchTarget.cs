using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>The kind of object under the finger when a gesture begins.</summary>
internal enum TouchTarget
{
    /// <summary>The meadow or a building in any player's town, or the field of a replay.</summary>
    Town,

    /// <summary>The selected building in the player's town, which can be dragged.</summary>
    SelectedBuilding,

    /// <summary>The battlefield.</summary>
    Field,

    /// <summary>The headquarters or a platoon that the player has placed on the field before the assault.</summary>
    PlacedPlatoon,

    /// <summary>The card of a platoon that hasn't been sent into the battle yet, or the button of the headquarters.</summary>
    UnsentCard,

    /// <summary>The card of a platoon that was sent into the battle.</summary>
    SentCard,
    Spell,

    /// <summary>The button of a general's ability.</summary>
    Horn,

    /// <summary>A button that floats over the field. Dragging it drags the field.</summary>
    Bubble,
    Button,

    /// <summary>A button that takes no touches because a cut-in is playing. The cut-in may end before the finger touches the button.</summary>
    PausedButton,
}

/// <summary>The target of a touch, and the cards that the touch may change.</summary>
/// <param name="Cards">The only cards that may change: indices in the team, or <see cref="Camp"/> for the headquarters. Empty for no limit.</param>
internal sealed record TouchHit(TouchTarget Target, params string[] Cards)
{
    /// <summary>Used for the headquarters instead of the index of a card.</summary>
    public const string Camp = "camp";

    /// <summary>Square of the distance up to which a touch grabs a platoon or the headquarters. The distance is 3 cells.</summary>
    private static readonly FixedPoint squaredReach = FixedPoint.Create(9);

    public static string GetCardIndex(long cardId, BattlePlayer battle) => battle.Team.CardList.FindIndex(it => it.Id == cardId).ToString();

    public static TouchHit At(Vector2 pixel)
    {
        var it = World.Current.Module<InterfaceTouchDispatcher>().Find(pixel);
        for (var above = it?.Transform; above != null; above = above.Parent)
        {
            if (above.SceneObject.Tag?.StartsWith("HoverView", StringComparison.Ordinal) == true)
                return new(TouchTarget.Bubble);
        }
        // A popup covers everything. During a cut-in, InterfaceTouchDispatcher doesn't find the popup, but the popup still reacts to keys.
        if (GUIViewNGUI.GetFirstView<BattleScreenUIView>() is { IsActiveBoxCollider: false }
            || BattlePause.IsActive && GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return new(TouchTarget.Button);
        var session = GameEnvironment.GetGameLogicComponent();
        if (session is { IsPrebattleMode: true } or { currentMode: GameMode.BATTLE } && session.Field is { BattlePlayer: { } battle } field)
            return FindInBattle(field, battle, pixel, it);
        if (it != null || session?.Field == null)
            return new(TouchTarget.Button);
        var isHeld = session.IsBuildMode && GameEnvironment.GetFieldComponent()?.SelectedMapElements.Exists(view => CanGrab(view, pixel)) == true;
        return new(isHeld ? TouchTarget.SelectedBuilding : TouchTarget.Town);
    }

    public override string ToString() => string.Join(' ', [Target.ToString(), .. Cards]);

    /// <summary>Returns whether a touch grabs the selected building. Until the player has moved it, buildings in front of it take the touch instead.</summary>
    private static bool CanGrab(MapElementComponent view, Vector2 pixel)
        => view.Exists() && view.MapElement!.CanMove() && IsOver(view, pixel)
            && (view.TemporaryPos >= 0 || view.MapElement.IsNotPurchased()
                || !view.FieldComponent!.Field.MapElements.Exists(other => other.Component is MapElementComponent it && it.IsInFrontOf(view) && IsOver(it, pixel)));

    private static bool IsOver(MapElementComponent view, Vector2 pixel)
    {
        var place = TouchSystem.ScreenToFixedPoint(pixel);
        var corner = view.FieldComponent!.Field.Map.GetLeftTopFixedPointPositionFromMapPosition(view.TemporaryOrRealPos);
        return place.x >= corner.x && place.y >= corner.y && place.x <= corner.x + view.MapElement!.Width && place.y <= corner.y + view.MapElement.Height
            || view.SceneObject.GetComponent<BaseBuildingSpriteComponent>()?.VisiblePicture is { } picture && picture.IsVisibleAt(pixel);
    }

    /// <summary>Returns what the next two taps on the field would place, because the game may not have handled the last tap yet.</summary>
    private static IEnumerable<string> FindNextPlacements(Field field, BattlePlayer battle)
    {
        var unplacedCardIndices = battle.Team.CardList.FindAll(static it => !UnitDragDropCardComponent.DroppedPoses.ContainsKey(it.Id))
            .ConvertAll(it => GetCardIndex(it.Id, battle));
        if (!field.IsHQPurchased(true))
            return [Camp, .. unplacedCardIndices.Take(1)];
        // The list is repeated because the game selects the first card again after the last one.
        return BattleElementComponent.SelectedElement is Card card ? unplacedCardIndices.Concat(unplacedCardIndices).SkipWhile(it => it != GetCardIndex(card.Id, battle)).Take(2) : [];
    }

    /// <param name="it">The UI object that would receive the touch; null if there is none.</param>
    private static TouchHit FindInBattle(Field field, BattlePlayer battle, Vector2 pixel, SceneObject? it)
    {
        var screen = GameEnvironment.GetUITarget()!;
        var cardOrSpell = screen.GetComponentsInChildren<BattleElementComponent>().Find(IsOver);
        // Another object in front of the card or spell may take the touch instead.
        if (cardOrSpell != null && (it == null || it.GetComponentInParent<BattleElementComponent>() != null))
        {
            return cardOrSpell.Element is not Card card ? new(TouchTarget.Spell)
                : new(battle.CanSummon(card) || !field.IsAssaulted ? TouchTarget.UnsentCard : TouchTarget.SentCard, GetCardIndex(card.Id, battle));
        }
        // During a cut-in, the UI takes no touches, but a flick on the button of a general's ability still counts.
        if (it == null
            ? screen.GetComponentsInChildren<GeneralAbilityButtonComponent>().Exists(IsOver)
            : it.GetComponentInParent<GeneralAbilityButtonComponent>() != null)
            return new(TouchTarget.Horn);
        if (it != null)
            return new(TouchTarget.Button);
        if (!field.IsHQPurchased(true) && screen.GetComponentInChildren<HQDragDropCardComponent>() is { } button && IsOver(button))
            return new(TouchTarget.UnsentCard, Camp);
        if (BattlePause.IsActive && GameEnvironment.GetVKUICameraComponent()?.UIEventCamera?.Find(pixel) != null)
            return new(TouchTarget.PausedButton);
        if (field.IsAssaulted)
            return new(TouchTarget.Field);
        if (GameEnvironment.GetFieldComponent() is not { } view || GameEnvironment.GetMainCamera() is not { } camera
            || !camera.GetScreenRay(pixel).TryHit(new Plane(Vector3.UnitY, 0), out var groundPoint))
            return new(TouchTarget.Field);
        // Not clamped, because a touch outside the field can also grab a platoon at the edge of the field.
        view.GetFixedPointPositionFromWorldPositionWithoutClamp(groundPoint, out var point);
        var near = UnitDragDropCardComponent.DroppedPoses.Where(it => IsNear(it.Value)).Select(it => GetCardIndex(it.Key, battle)).ToList();
        if (field.HQ is { } camp && field.IsHQPurchased(true) && IsNear(camp.Position))
            near.Add(Camp);
        return new(near.Count == 0 ? TouchTarget.Field : TouchTarget.PlacedPlatoon, [.. near, .. FindNextPlacements(field, battle)]);

        bool IsOver(Component part) => DeploymentTouch.IsOver(part.SceneObject.GetComponentInChildren<Widget>(), pixel);

        bool IsNear(VectorFixedPoint2 other) => (other - point).SqrMagnitude < squaredReach;
    }
}
