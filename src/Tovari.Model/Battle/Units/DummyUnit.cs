namespace Tovari;

/// <summary>
/// A placeholder for a unit that the player deploys, until the unit enters the field. The placeholders of a card can have a common parent, another
/// object of this class, which selects the target for all of them and isn't displayed.
/// </summary>
public class DummyUnit : IDestroyable
{
    private static readonly VectorFixedPoint2 fieldCentre = new(Field.EXPECTED_WIDTH / 2, Field.EXPECTED_HEIGHT / 2);

    private readonly DummyUnit? parent;
    private Field? field;
    private bool isInPlaceable = true;
    private FieldElement? targetElem;
    private VectorFixedPoint2 targetPos = fieldCentre;
    private VectorFixedPoint2 tentativeTargetPos = fieldCentre;
    private MapElementGridPathFinder? gridPathFinder;

    /// <summary>−1 if it isn't known yet. <see cref="GetDirection"/> then calculates it.</summary>
    private int direction = -1;

    public DummyUnit(Field field, Card card, BattleSide battleSide, VectorFixedPoint2 position, DummyUnit? parent)
    {
        (this.field, Card, Position, this.parent) = (field, card, position, parent);
        if (parent != null)
            return;
        targetElem = GetTargetElement();
        if (targetElem != null)
            targetPos = tentativeTargetPos = targetElem.Position;
    }

    public event Action<bool>? OnChangePlaceable;

    public event Action? DestroyObservers;

    public Card Card { get; set; }

    public VectorFixedPoint2 Position { get; set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Position of the selected target. Stays the same when the unit moves, until <see cref="SetTargetPosition"/> changes it.</summary>
    public VectorFixedPoint2 TargetPos => parent?.TargetPos ?? targetPos;

    /// <summary>Position of the target that the unit would select at its current position.</summary>
    public VectorFixedPoint2 TentativeTargetPos => parent?.TentativeTargetPos ?? tentativeTargetPos;

    public MapElementGridPathFinder? GridPathFinder
    {
        get => parent == null ? gridPathFinder : parent.GridPathFinder;
        set
        {
            if (parent == null)
                gridPathFinder = value;
            else
                parent.GridPathFinder = value;
        }
    }

    public float FloatAltitude => Card.Type.IsFlyable ? 6 : 0;

    public bool NeedTargetMarker() => Card.IsAssault || Card.Type.CanDealDamage();

    /// <summary>Returns null for a unit with a parent, because only the parent selects a target.</summary>
    public FieldElement? GetTarget() => targetElem;

    public VectorFixedPoint2 GetTargetPosition() => TargetPos;

    public void SetTargetPosition(VectorFixedPoint2 targetPos) => this.targetPos = targetPos;

    public int GetDirection()
    {
        if (direction == -1)
        {
            var offset = TargetPos - Position;
            direction = Unit.CalculateDirection(offset.x, offset.y, -2, -2);
        }
        return direction;
    }

    public void SetDirection(int direction) => this.direction = direction;

    public void RePosition(VectorFixedPoint2 pos, int direction, bool isPlaceable)
    {
        (this.direction, Position) = (direction, pos);
        if (isPlaceable != isInPlaceable)
        {
            OnChangePlaceable?.Invoke(isPlaceable);
            isInPlaceable = isPlaceable;
        }
        if (parent != null)
            return;
        targetElem = GetTargetElement();
        if (targetElem != null)
            tentativeTargetPos = targetElem.Position;
    }

    /// <summary>Returns the element that the unit would probably attack first.</summary>
    public FieldElement? GetTargetElement()
    {
        if (parent != null)
            return parent.targetElem;
        return Card.IsAssault ? GetAssaultTarget() : GetPathTarget();
    }

    public FieldElement? GetCastleOrDefault() =>
        field!.GetBuildingByType(MapType.Castle) is { IsAlive: true } castle ? castle : field.GetNearestMapElement<Building>(Position);

    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        DestroyObservers?.Invoke();
        DestroyObservers = null;
        field = null;
    }

    private FieldElement? GetAssaultTarget()
    {
        var defenders = field!.Units[BattleSide.Defence];
        FieldElement? favorite = Card.Type.Favorite switch
        {
            CardFavorite.DefenceBuilding => field.GetNearestMapElement<DefenceBuilding>(Position),
            CardFavorite.Treasure => field.GetNearestMapElement<ResourceBuilding>(Position),
            CardFavorite.OtherSideUnit => defenders.GetNearestPublic(Position, false),
            CardFavorite.Barracks => (FieldElement?)defenders.GetNearestPublic(Position, false) ?? field.GetNearestMapElement<Barrack>(Position),
            _ => null,
        };
        return favorite is { IsAlive: true } ? favorite : GetCastleOrDefault();
    }

    private MapElement? GetPathTarget()
    {
        if (GridPathFinder is not { HasGoal: true })
            FindGridPathFinder();
        if (GridPathFinder is not { } finder || !field!.Map.IsFixedPointOnMap(Position))
            return null;
        return finder.GetNearestMapElementInRange(finder.GetDestination(field.Map.GetPosFromFixedPointPosition(Position), null));
    }

    private void FindGridPathFinder()
    {
        var type = Card.Type;
        if (RoleData.Get(type.Role) is not { NeedGrid: true })
            return;
        foreach (var target in field!.GetPathFinderTargetMapElementTypes(type, type.Favorite))
        {
            if (!field.TryGetGridPathFinder(out var finder, type.ActualMaxRange(), type.MinRange, target, CardElement.None, false) || !finder.HasGoal)
                continue;
            GridPathFinder = finder;
            return;
        }
    }
}
