namespace Tovari;

/// <summary>Attacks enemy units on the whole field from the air, and buildings only when it can attack no unit.</summary>
public class FavoriteOtherSideUnitsFlyingAttackerAlgorithm(Unit unit, CardFavorite favorite) : FlyingAttackerAlgorithm(unit, favorite)
{
    // Frames between two searches for enemy units while the target is a building.
    private const int RECHECK_STEPS = 16;

    public override CardFavorite FavoriteTargetType => CardFavorite.OtherSideUnit;

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (FindNearestEnemy() is { } enemy)
            return enemy;
        MapElement? building = unit.BattleSide == BattleSide.Defence
            ? unit.Field.HQ
            : unit.Field.GetNearestMapElement<DefenceBuilding>(unit.Position);
        return building ?? unit.Field.GetNearestMapElement<Building>(unit.Position);
    }

    public override VectorFixedPoint2 GetDestination()
    {
        target ??= SearchTarget(out _);
        if (target == null)
            return unit.Position;
        TryTarget(target);
        return GetFlyingDestination(target);
    }

    /// <summary>Also switches from a building to an enemy unit that has appeared.</summary>
    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (step % RECHECK_STEPS == 0 && target is MapElement && SearchTarget(out _) is Unit enemy)
            target = enemy;
        return base.Step(newPosition, isMoveMapPosition);
    }
}
