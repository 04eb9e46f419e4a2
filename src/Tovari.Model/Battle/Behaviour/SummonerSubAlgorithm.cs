/*
 * Lets a unit bring more units onto the field, either around itself in timed rituals or where an
 * element it infected has fallen. Both ways end in SummonChild, which reads an offset from two
 * tables and turns it into a usable cell before it creates the unit. Initialize has to run first,
 * because it sets the child card and hooks up the events that drive the subclasses.
 */
namespace Tovari;

/// <summary>Brings further units onto the field. Where they appear follows from tables, not from chance.</summary>
public abstract class SummonerSubAlgorithm : SubAlgorithm
{
    private const int ID_OF_CHILDREN = 9900000;
    private const int MAX_TRIES = 24;

    protected Card childCard = null!;
    protected uint posCounter;

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        // Starting from the cell number gives units in different cells different places in the
        // tables, yet the same battle repeats exactly.
        posCounter = (uint)unit.MapPosition;
        childCard = new Card(0, Master<CardType>.Get(unit.Card.Type.Id + ID_OF_CHILDREN), 0, 0, [], 0);
        // Children must be able to walk from the frame in which they appear.
        unit.Field.AddGridPathFinder(childCard);
    }

    /// <param name="pos">The child appears here or nearby, in the same closed region.</param>
    /// <param name="randomize">Moves the place by the tables.</param>
    protected static Unit SummonChild(
        Field field, int pos, Card childCard, BattleSide battleSide, ref uint posCounter, bool randomize, int[] pseudoRandomX, int[] pseudoRandomY)
    {
        var offset = new VectorInt2(0, 0);
        if (randomize)
        {
            // The tables have 7 and 11 entries, so pairs repeat only after 77 values. A counter of
            // 9 reads x[2] and y[9], which is (1, -1) in both subclasses.
            offset = new VectorInt2(pseudoRandomX[posCounter % pseudoRandomX.Length], pseudoRandomY[posCounter % pseudoRandomY.Length]);
            posCounter++;
        }
        var cell = field.Map.GetXY(field.ReachableMap[pos] != 0 ? FindInRegion(field, pos, offset) : FindOutside(field, pos, offset));
        return field.CreateUnit(new VectorFixedPoint2(cell.t1, cell.t2), childCard, battleSide, isAssault: false, isSilent: false);
    }

    private static int FindInRegion(Field field, int pos, VectorInt2 offset)
    {
        // Shortens the longer axis by one until the cell can be reached: (2, -1), (1, -1), (0,
        // -1), (0, 0). The last is pos itself, where the loop must end, so pos may not be a
        // blocked cell.
        while (!field.ReachableMap.IsReachable(GetCell(field.Map, pos, offset), pos))
        {
            if (Math.Abs(offset.x) >= Math.Abs(offset.y))
                offset.x += offset.x <= 0 ? 1 : -1;
            else
                offset.y += offset.y <= 0 ? 1 : -1;
        }
        return GetCell(field.Map, pos, offset);
    }

    /// <summary>From inside a building or a wall: along a spiral to the first open cell.</summary>
    private static int FindOutside(Field field, int pos, VectorInt2 offset)
    {
        for (var tries = 0; tries < MAX_TRIES; tries++)
        {
            var cell = GetCell(field.Map, pos, offset);
            if (field.ReachableMap[cell] != 0)
                return cell;
            // Mirrors a positive x, then a positive y, and otherwise lengthens an axis. From (0,
            // 0) this gives (1, 0), (-1, 0), (-1, 1), (-1, -1), (2, -1), (-2, -1), (-2, 2).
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
        // Clamping keeps the cell on the map, so an offset beyond the edge ends on a border cell.
        return map.GetPosFromXY(Math.Clamp(x + offset.x, 0, map.Width - 1), Math.Clamp(y + offset.y, 0, map.Height - 1));
    }
}

/// <summary>Raises a troop, and fills it up again when half of it has fallen.</summary>
public class NecromancerSubAlgorithm : SummonerSubAlgorithm
{
    private const int FRAMES_OF_RITUAL = 75;
    private const int FRAMES_PER_CHILD = 5;

    private static readonly int[] pseudoRandomX = [-1, 2, 1, -2, 1, 1, -2];
    private static readonly int[] pseudoRandomY = [1, -1, 2, -1, -2, 2, -1, 2, 1, -1, -2];

    private readonly HashSet<Unit> children = [];
    /// <summary>
    /// Above 0 while a ritual runs, and 0 when the troop needs nothing. With a UNIT_COUNT of 3 and
    /// no losses, children appear in updates 75, 80 and 85.
    /// </summary>
    private int timer = FRAMES_OF_RITUAL;

    private int UNIT_COUNT => unit.SubAbilityValue;

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        RegisterOnUnitDead(OnUnitDead);
    }

    /// <summary>The unit stands still during the ritual.</summary>
    public override SubAlgorithmState LogicUpdate()
    {
        if (timer < 1)
            return SubAlgorithmState.None;
        if (--timer == 0)
            TryCreateChild();
        return SubAlgorithmState.Stop;
    }

    private void TryCreateChild()
    {
        // Counted afresh for each child, so losses during a ritual are made up in the same ritual.
        var missing = UNIT_COUNT - children.Count;
        if (missing < 1)
            return;
        children.Add(SummonChild(unit.Field, unit.MapPosition, childCard, unit.BattleSide, ref posCounter, true, pseudoRandomX, pseudoRandomY));
        if (missing > 1)
            timer = FRAMES_PER_CHILD;
    }

    private void OnUnitDead(Unit dead)
    {
        // Remove is false for units that aren't children of this one. With a UNIT_COUNT of 5 the
        // limit is 2, so the third loss starts a new ritual; a running one isn't restarted.
        if (children.Remove(dead) && timer <= 0 && children.Count <= UNIT_COUNT / 2)
            timer = FRAMES_OF_RITUAL;
    }
}

/// <summary>Infects what the unit attacks; units rise from the infected when they fall.</summary>
public class VampireSubAlgorithm : SummonerSubAlgorithm
{
    private const int FRAMES_PER_SUMMON = 5;

    private static readonly int[] pseudoRandomX = [-1, 2, 1, -2, 0, 1, -1];
    private static readonly int[] pseudoRandomY = [1, -1, 2, 0, -2, 1, -1, 2, 1, -1, -2];

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        RegisterOnDealtDamage(OnDealtDamage);
    }

    private void OnDealtDamage(FieldElement elem)
    {
        var count = elem switch
        {
            Unit => 1,
            Building => unit.SubAbilityValue,
            _ => 0,
        };
        if (count >= 1)
            elem.Infect(new ParasiteData(count, this, elem));
    }

    /// <summary>The infection that one element carries.</summary>
    public class ParasiteData(int count, VampireSubAlgorithm parasite, FieldElement target) : IComparable<ParasiteData>
    {
        /// <summary>
        /// Side and card are stored at infection, so the children don't depend on what later
        /// becomes of the infecting unit.
        /// </summary>
        private readonly BattleSide battleSide = parasite.unit.BattleSide;
        private readonly Card summonCard = parasite.childCard;
        private int count = count;
        private int timer;
        private uint posCounter = (uint)target.MapPosition;

        /// <summary>Above 0 when the other one takes this one's place.</summary>
        public int CompareTo(ParasiteData? other)
        {
            // Infections of different sides give 1 whichever is asked, so the newcomer wins.
            // Otherwise the larger count wins, then the higher card type id; a full tie gives 0.
            if (other == null || other.battleSide != battleSide)
                return 1;
            return other.count != count ? other.count - count : other.summonCard.Type.Id - summonCard.Type.Id;
        }

        /// <summary>Runs in every frame after the host's fall, until all children are out.</summary>
        public void LogicUpdate()
        {
            var field = target.Field;
            if (count <= 0)
            {
                field.SafeRemoveTask(LogicUpdate);
                return;
            }
            // The timer starts at 0, so the first call summons at once. A count of 3 summons in
            // calls 1, 6 and 11, and call 12 removes the task.
            if (--timer > 0)
                return;
            (count, timer) = (count - 1, FRAMES_PER_SUMMON);
            var pos = target.GetCenterPositionInt();
            // Also true for any fallen building, whose children are spread by the tables. A fallen
            // unit's child takes its cell unless opponents of the infecting side stand there.
            var isCrowded = target is not Unit || field.Units[battleSide.OtherSide()].GetByPosition(pos).Count > 0;
            SummonChild(field, pos, summonCard, battleSide, ref posCounter, isCrowded, pseudoRandomX, pseudoRandomY);
        }
    }
}
