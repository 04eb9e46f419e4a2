/*
 * Chooses what a defending unit goes for: the attackers' headquarters or one of their units.
 * SearchTarget clears goalPos, lets SelectTarget decide, and stores the result in prevTarget for
 * the next search. SelectTarget prefers what the unit can reach. Only if no enemy unit is
 * reachable does a unit with a range of 2 or more use SearchRangedTarget, which looks for a cell
 * to shoot from and passes it back in goalPos. A goalPos of -1 means that no particular cell was
 * chosen.
 */
namespace Tovari;

/// <summary>Defends the base: attacks the attacker's units and headquarters.</summary>
public class DefenderAlgorithm(Unit unit) : AStarOrDirectMoveAlgorithm(unit)
{
    /// <summary>
    /// Result of the last search, or null if it found nothing. It is overwritten only after
    /// SelectTarget returns, so AdjustScore still sees the old target during a search.
    /// </summary>
    private FieldElement? prevTarget;

    protected override Units TargetUnits => Enemies;

    private bool FavorsBuildings => unit.Card.Type.Favorite is not (CardFavorite.Any or CardFavorite.OtherSideUnit);

    private bool FavorsUnits => unit.Card.Type.Favorite == CardFavorite.OtherSideUnit;

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        return prevTarget = SelectTarget(ref goalPos);
    }

    private FieldElement? SelectTarget(ref int goalPos)
    {
        var hq = unit.Field.HQ;
        var canReachHQ = CanReachHQ(hq);
        if (FavorsBuildings && canReachHQ)
            return hq;

        var nearest = unit.Field.Units[BattleSide.Attacker]
            .GetNearestPublic(u => IsReachable(u.MapPosition) && IsTargetableUnit(u), unit.Position, undying: false);
        if (nearest != null)
        {
            if (FavorsUnits || !canReachHQ)
                return nearest;
            // A true canReachHQ implies that hq isn't null. At equal distance the unit wins over
            // the headquarters.
            return (nearest.Position - unit.Position).SqrMagnitude <= (hq!.Position - unit.Position).SqrMagnitude ? nearest : hq;
        }
        return unit.MaxRange < 2 ? hq : SearchRangedTarget(ref goalPos);
    }

    /// <summary>
    /// Tests the cells two steps away from the headquarters' position instead of that position
    /// itself: for a headquarters at (10, 10), the delta (1, 0) leads to (12, 10). One reachable
    /// cell is enough.
    /// </summary>
    private bool CanReachHQ(HQ? hq)
    {
        if (hq == null)
            return false;
        var map = unit.Field.Map;
        var (x, y) = map.GetXY(hq.MapPosition);
        foreach (var delta in Map.NeighborDeltas)
        {
            if (map.IsOnMap(x + 2 * delta.dx, y + 2 * delta.dy) && IsReachable(map.GetPosFromXY(x + 2 * delta.dx, y + 2 * delta.dy)))
                return true;
        }
        return false;
    }

    private bool IsReachable(int pos) => unit.Field.ReachableMap.IsReachable(unit.MapPosition, pos);

    /// <summary>
    /// Returns the target with the nearest reachable cell to shoot from. If no target can be shot at, usually returns the one that
    /// is easiest to approach.
    /// </summary>
    private FieldElement? SearchRangedTarget(ref int goalPos)
    {
        var map = unit.Field.Map;
        var (ownX, ownY) = map.GetXY(unit.MapPosition);
        var own = new VectorInt2(ownX, ownY);
        var best = new VectorInt2(ownX + map.Width, ownY + map.Width);
        var bestScore = int.MaxValue;
        var canShoot = false;
        FieldElement? bestTarget = null;

        foreach (var element in AttackersAndHQ)
        {
            // The headquarters is skipped only once some target can be shot at, so it remains
            // available as a last resort.
            if (canShoot && FavorsUnits && element is HQ)
                continue;
            var (x, y) = map.GetXY(element.MapPosition);
            var centre = new VectorInt2(x, y);
            var approach = FindReachableCellOnLine(centre, own);
            var sqrRange = GetSqrDistance(centre, approach);
            if (IsWithinRange(centre - approach, sqrRange))
            {
                // The first cell to shoot from replaces any approach cell that was merely scored.
                // Later ones must be strictly nearer to the unit.
                if (!canShoot || GetSqrDistance(own, approach) < GetSqrDistance(own, best))
                    (best, bestTarget, goalPos) = (approach, element, map.GetPosFromVectorInt2(approach));
                canShoot = true;
            }
            // No cell in range of this element can be nearer to the unit than the nearest cell of
            // the enclosing square. If even that one doesn't beat the best cell, the costly loop
            // over the offsets is pointless.
            if (canShoot && GetSqrDistance(own, GetNearestCellInRangeSquare(centre, own)) >= GetSqrDistance(own, best))
                continue;

            foreach (var offset in RangeMatrix.Get(unit.MaxRange - 1, unit.MaxRange).GetInRangeXYsArray())
            {
                var cell = centre + offset;
                if (canShoot && GetSqrDistance(own, cell) >= GetSqrDistance(own, best))
                    continue;
                if (!map.IsOnMap(cell.x, cell.y) || !IsReachable(map.GetPosFromVectorInt2(cell)))
                    continue;
                (best, bestTarget, goalPos, canShoot) = (cell, element, map.GetPosFromVectorInt2(cell), true);
            }
            if (canShoot)
                continue;

            // The gap that remains between approach and element counts with its fourth power, so
            // it outweighs the way to walk. A gap of 3 after a walk of 4 scores 16 + 81 = 97, a
            // gap of 2 after a walk of 6 only 36 + 16 = 52. goalPos stays -1 for a target chosen
            // this way.
            var score = AdjustScore(element, GetSqrDistance(own, approach) + sqrRange * sqrRange);
            if (score < bestScore)
                (bestScore, best, bestTarget) = (score, approach, element);
        }
        return bestTarget;
    }

    /// <summary>Follows the line from an element to the unit, and returns the first reachable cell after the element's own.</summary>
    private VectorInt2 FindReachableCellOnLine(VectorInt2 cell, VectorInt2 own)
    {
        var map = unit.Field.Map;
        var (distanceX, distanceY) = (Math.Abs(own.x - cell.x), Math.Abs(own.y - cell.y));
        var (errorX, errorY) = (distanceX, distanceY);
        do
        {
            // Both comparisons need the values from before this step. From (0, 0) to (4, 2) the
            // line visits (1, 0), (2, 1), (3, 1) and (4, 2); with the updated errorY, the first
            // step would already move in y too.
            var (x, y) = (errorX, errorY);
            if (y <= x)
            {
                cell.x += Math.Sign(own.x - cell.x);
                errorY += distanceY;
            }
            if (x <= y)
            {
                cell.y += Math.Sign(own.y - cell.y);
                errorX += distanceX;
            }
        }
        while (cell != own && !IsReachable(map.GetPosFromVectorInt2(cell)));
        return cell;
    }

    private bool IsWithinRange(VectorInt2 offset, int sqrDistance)
    {
        var sqrRange = unit.MaxRange * unit.MaxRange;
        // Exactly at maximum range, the range matrix decides: with a range of 5, the offset (3, 4)
        // gives 25 = 25 and must be in the set.
        return sqrDistance < sqrRange || (sqrDistance == sqrRange && RangeMatrix.Get(unit.MaxRange).GetInRangeXYsSet().Contains(offset));
    }

    /// <summary>Returns the cell nearest to the unit in the square that encloses the range around an element.</summary>
    private VectorInt2 GetNearestCellInRangeSquare(VectorInt2 centre, VectorInt2 own)
    {
        return new VectorInt2(own.x + SubtractRange(centre.x - own.x), own.y + SubtractRange(centre.y - own.y));

        // Shortens a distance by the range, but not past zero: with a range of 5, 8 becomes 3, -8
        // becomes -3, and 4 becomes 0.
        int SubtractRange(int distance) => Math.Sign(distance) * Math.Max(0, Math.Abs(distance) - unit.MaxRange);
    }

    /// <summary>
    /// Adjusts the score of a target; the lowest score wins. Halves it for the previous target, and ranks the headquarters first for units that
    /// prefer buildings and last for those that prefer units.
    /// </summary>
    private int AdjustScore(FieldElement element, int score)
    {
        // Keeps the unit from switching between similar targets: a previous target with 97 counts
        // as 49, so a new one needs 48 or less to win regardless of order.
        if (element == prevTarget)
            score = (score + 1) >> 1;
        if (element is not HQ)
            return score;
        if (FavorsBuildings)
            return -1;
        // One less than the initial bestScore, so the headquarters is still chosen if there is
        // nothing else.
        return FavorsUnits ? int.MaxValue - 1 : score;
    }

    private static int GetSqrDistance(VectorInt2 a, VectorInt2 b) => (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}
