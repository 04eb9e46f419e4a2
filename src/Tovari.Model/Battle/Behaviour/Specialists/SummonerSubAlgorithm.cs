namespace Tovari;

/// <summary>Base class for abilities that summon units. Varies the positions of the new units with tables, not with random numbers.</summary>
public abstract class SummonerSubAlgorithm : SubAlgorithm
{
    // Added to the id of the summoner's card type to get that of the summoned units.
    private const int CHILD_ID_OFFSET = 9900000;
    private const int MAX_TRIES = 24;

    protected Card childCard = null!;
    protected uint posCounter;

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        posCounter = (uint)unit.MapPosition;
        childCard = new Card(0, Master<CardType>.Get(unit.Card.Type.Id + CHILD_ID_OFFSET), 0, 0, [], 0);
        // Keeps the path finders of the summoned units registered even while none of these units is on the field.
        unit.Field.AddGridPathFinder(childCard);
    }

    /// <param name="pos">The new unit appears in this cell or nearby. It can walk to this cell unless the cell is blocked.</param>
    /// <param name="randomize">Whether to shift the position by the next values of the tables.</param>
    protected static Unit SummonChild(
        Field field, int pos, Card childCard, BattleSide battleSide, ref uint posCounter, bool randomize, int[] pseudoRandomX, int[] pseudoRandomY)
    {
        var offset = new VectorInt2(0, 0);
        if (randomize)
        {
            offset = new VectorInt2(pseudoRandomX[posCounter % pseudoRandomX.Length], pseudoRandomY[posCounter % pseudoRandomY.Length]);
            posCounter++;
        }
        var cell = field.Map.GetXY(field.ReachableMap[pos] != 0 ? FindCellInRegion(field, pos, offset) : FindNearbyWalkableCell(field, pos, offset));
        return field.CreateUnit(new VectorFixedPoint2(cell.t1, cell.t2), childCard, battleSide, isAssault: false, isSilent: false);
    }

    /// <summary>
    /// Returns the cell at the offset from <paramref name="pos"/> or, if units can't walk there from <paramref name="pos"/>, a nearer one.
    /// </summary>
    private static int FindCellInRegion(Field field, int pos, VectorInt2 offset)
    {
        while (!field.ReachableMap.IsReachable(GetCell(field.Map, pos, offset), pos))
        {
            if (Math.Abs(offset.x) >= Math.Abs(offset.y))
                offset.x += offset.x <= 0 ? 1 : -1;
            else
                offset.y += offset.y <= 0 ? 1 : -1;
        }
        return GetCell(field.Map, pos, offset);
    }

    /// <summary>Returns a walkable cell near a blocked one, searching outwards.</summary>
    private static int FindNearbyWalkableCell(Field field, int pos, VectorInt2 offset)
    {
        for (var tries = 0; tries < MAX_TRIES; tries++)
        {
            var cell = GetCell(field.Map, pos, offset);
            if (field.ReachableMap[cell] != 0)
                return cell;
            if (offset.x >= 1)
                offset.x = -offset.x;
            else if (offset.y >= 1)
                offset.y = -offset.y;
            else if (offset.x < offset.y)
                offset.y = 1 - offset.y;
            else
                offset.x = 1 - offset.x;
        }
        var free = field.FindEmptySpace(1, 1, pos, field.CheckReachability);
        return free == -1 ? pos : free;
    }

    private static int GetCell(Map map, int pos, VectorInt2 offset)
    {
        var (x, y) = map.GetXY(pos);
        return map.GetPosFromXY(Math.Clamp(x + offset.x, 0, map.Width - 1), Math.Clamp(y + offset.y, 0, map.Height - 1));
    }
}
