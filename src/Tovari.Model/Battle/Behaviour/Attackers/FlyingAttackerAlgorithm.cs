namespace Tovari;

/// <summary>Attacks the nearest target from the air: an enemy unit or a building, preferably of its favourite kind.</summary>
public class FlyingAttackerAlgorithm(Unit unit, CardFavorite favorite) : AStarOrDirectMoveAlgorithm(unit)
{
    public override CardFavorite FavoriteTargetType => favorite;

    public override bool IsOverridable => true;

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        return GetTargetFieldElements().GetNearest(unit.Position);
    }

    protected IEnumerable<FieldElement> GetTargetFieldElements()
    {
        if (unit.GetNearestMapElement(favorite) is { } building)
            yield return building;
        foreach (var enemy in Enemies.Public)
        {
            if (IsTargetableUnit(enemy))
                yield return enemy;
        }
    }
}

/// <summary>Sends a wind that blows enemies away.</summary>
public class SweeperAlgorithm(Unit unit, CardFavorite favorite) : FavoriteOtherSideUnitsFlyingAttackerAlgorithm(unit, favorite)
{
    public override bool IsOverridable => false;

    public override void DoAbility(FieldElement elem) => unit.SweptUnit(elem);
}
