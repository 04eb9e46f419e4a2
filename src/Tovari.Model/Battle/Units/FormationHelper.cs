namespace Tovari;

/// <summary>The positions that the units of a formation may have.</summary>
public enum FormationAdjustType : byte
{
    OnMap,
    /// <summary>Cells on which units can be placed.</summary>
    Placeable,
    Walkable,
    None,
}

/// <summary>
/// Calculates the positions of units that appear together: the units of a card stand in rows, reinforcements and revived units in a triangle. A
/// formation consists of offsets from a given point: the depth in walking direction, negative behind that point, and the lateral offset.
/// </summary>
public static class FormationHelper
{
    /// <summary>Number of positions in <see cref="Triangle"/>.</summary>
    public const int MAX_UNIT_COUNT = 276;

    /// <summary>Distance between two rows of a card's units, in cells.</summary>
    private const int ROW_SPACING = 2;

    /// <summary>
    /// Maximum number of passes in <see cref="AdjustPosition"/>. Must not change, because clients and servers have to calculate the same positions.
    /// </summary>
    private const int MAX_ADJUST_PASSES = 149;

    /// <summary>Coordinate at which units from outside enter the field if they walk in positive direction.</summary>
    private static readonly FixedPoint NEAR_EDGE = FixedPoint.HALF;

    private static readonly FixedPoint FAR_EDGE = FixedPoint.Create(Field.EXPECTED_WIDTH) - FixedPoint.HALF;

    /// <summary>Offsets as raw fixed-point values, row by row from front to back, each row from the sides to the middle.</summary>
    public static FormationLine Triangle { get; } = CreateTriangle();

    /// <summary>Offsets in cells, from the middle to the sides.</summary>
    public static Formation Horizon { get; } = new(
        new([0, -2, 2, -4, 4, -6, 6, -8, 8, -10, 10, -12, 12, -14, 14, -16, 16, -18, 18, -20, 20], [0], null),
        new([-1, 1, -3, 3, -5, 5, -7, 7, -9, 9, -11, 11, -13, 13, -15, 15, -17, 17, -19, 19, -21, 21], [0], null));

    /// <param name="X">Lateral offsets.</param>
    /// <param name="Y">Offsets in walking direction, negative for units at the back.</param>
    /// <param name="LineNumbers">The row of each unit; null if there is only one row.</param>
    public readonly record struct FormationLine(int[] X, int[] Y, int[]? LineNumbers);

    /// <summary>Offsets for an odd and for an even <see cref="CardType.UnitCountPerLine"/>.</summary>
    public readonly record struct Formation(FormationLine Odd, FormationLine Even);

    public static FormationLine GetFormationLine(int countPerLine) => (countPerLine & 1) == 1 ? Horizon.Odd : Horizon.Even;

    /// <summary>Returns the positions of a card's units.</summary>
    public static VectorFixedPoint2[] GetFormationFixedPositions(
        CardType type, Field field, VectorFixedPoint2 putPos, VectorFixedPoint2 targetPos, FormationAdjustType adjustType)
    {
        var line = GetFormationLine(type.UnitCountPerLine);
        var perLine = Math.Max(type.UnitCountPerLine, 1);
        var orientation = new Orientation(targetPos - putPos);
        var positions = new VectorFixedPoint2[type.UnitTotalCount];
        for (var i = 0; i < positions.Length; i++)
        {
            var (row, place) = (i / perLine, i % perLine);
            var depth = line.Y[place % line.Y.Length] - ROW_SPACING * row;
            var formationPos = putPos + orientation.Rotate(depth, line.X[place % line.X.Length]);
            positions[i] = AdjustPosition(field, putPos, formationPos, adjustType);
        }
        return positions;
    }

    public static VectorFixedPoint2[] GetTriangleFormationFixedPositions(
        Field field, VectorFixedPoint2 putPos, VectorFixedPoint2 targetPos, FormationAdjustType adjustType)
    {
        var orientation = new Orientation(targetPos - putPos);
        var positions = new VectorFixedPoint2[MAX_UNIT_COUNT];
        for (var i = 0; i < positions.Length; i++)
            positions[i] = AdjustPosition(field, putPos, putPos + orientation.GetTriangleOffset(i), adjustType);
        return positions;
    }

    /// <summary>
    /// Calculates when and where the units of a triangle enter the field from their start positions, which may lie outside. Queues each unit for that
    /// frame, with its position and its row.
    /// </summary>
    /// <param name="moveVec">Movement per frame.</param>
    /// <param name="isDelayedByLines">Whether rear rows appear later even if they start on the field.</param>
    public static void GetTriangleFormationFixedPositionsDelayed(Field field, VectorFixedPoint2 putPos, VectorFixedPoint2 moveVec,
        PriorityQueue<int, Pair<VectorFixedPoint2[], int>> queue, int baseTime, int summonCount, FormationAdjustType adjustType,
        bool isDelayedByLines, int moveVelocity)
    {
        var orientation = new Orientation(moveVec);
        for (var i = 0; i < summonCount; i++)
        {
            var start = putPos + orientation.GetTriangleOffset(i);
            var delay = MathUtils.Max(GetFramesToEdge(start.x, moveVec.x), GetFramesToEdge(start.y, moveVec.y));
            var frames = MathUtils.Max(delay, FixedPoint.ZERO).ToInt();
            if (isDelayedByLines)
                frames = Math.Max(Math.Abs(Triangle.Y[i] / moveVelocity), frames);
            var position = start + moveVec * frames;
            if (!field.Map.IsFixedPointOnMap(position))
                position = AdjustOnMap(field, start + moveVec * ++frames);
            queue.Enqueue(baseTime + frames, new([position], Triangle.LineNumbers![i]));
        }
    }

    /// <summary>
    /// Like <see cref="GetTriangleFormationFixedPositionsDelayed"/>, but the units accelerate as in an assault. Also queues the start
    /// position of each unit.
    /// </summary>
    public static void GetTriangleFormationFixedPositionsSimulatedAssaultSkill(Field field, VectorFixedPoint2 putPos,
        VectorFixedPoint2 totalMoveVec, int velocity, PriorityQueue<int, Pair<VectorFixedPoint2[], int>> queue, int baseTime,
        int summonCount, FormationAdjustType adjustType, AssaultSkillLogic assaultSkillLogic)
    {
        var orientation = new Orientation(totalMoveVec);
        for (var i = 0; i < summonCount; i++)
        {
            var start = putPos + orientation.GetTriangleOffset(i);
            var (position, frames) = SimulateRun(start, totalMoveVec, velocity, assaultSkillLogic, out var step);
            if (!field.Map.IsFixedPointOnMap(position))
            {
                // step.y for both axes looks wrong but must stay, because replays of recorded battles depend on it.
                position = AdjustOnMap(field, new(position.x + step.y, position.y + step.y));
                frames++;
            }
            queue.Enqueue(baseTime + frames, new([position, start], Triangle.LineNumbers![i]));
        }
    }

    public static VectorFixedPoint2 AdjustOnMap(Field field, VectorFixedPoint2 fixedPos) =>
        new(fixedPos.x.Clamp(FixedPoint.ZERO, Field.MAX_X), fixedPos.y.Clamp(FixedPoint.ZERO, Field.MAX_Y));

    /// <summary>
    /// Adjusts a unit's position to <paramref name="adjustType"/>. If the straight line from <paramref name="leaderPos"/> enters a forbidden cell,
    /// returns the last point before that cell.
    /// </summary>
    public static VectorFixedPoint2 AdjustPosition(
        Field field, VectorFixedPoint2 leaderPos, VectorFixedPoint2 fixedPos, FormationAdjustType adjustType)
    {
        if (adjustType != FormationAdjustType.None)
            fixedPos = AdjustOnMap(field, fixedPos);
        var map = field.Map;
        if (adjustType == FormationAdjustType.OnMap || map.GetPosFromFixedPointPosition(leaderPos) == map.GetPosFromFixedPointPosition(fixedPos))
            return fixedPos;
        if (adjustType > FormationAdjustType.None)
        {
            LogService.LogWarning("Unknown FormationAdjustType " + adjustType);
            return fixedPos;
        }

        // Halves the distance to the target until the candidate lies in a cell next to the last good one, then continues from there.
        var (good, goodCell) = (leaderPos, map.GetPosFromFixedPointPosition(leaderPos));
        var (candidate, outer, target) = (fixedPos, fixedPos, fixedPos);
        for (var pass = 0; pass < MAX_ADJUST_PASSES; pass++)
        {
            var cell = map.GetPosFromFixedPointPosition(candidate);
            var distance = Math.Abs(cell - goodCell);
            if (distance == 0)
            {
                var middle = (candidate + outer) >> 1;
                if (middle != candidate && middle != outer)
                    (good, candidate) = (candidate, middle);
                else if (outer == target)
                    return IsBlocked(map.GetPosFromFixedPointPosition(middle)) ? candidate : middle;
                else if (IsBlocked(map.GetPosFromFixedPointPosition(outer)))
                    return candidate;
                else
                {
                    (good, goodCell) = (outer, map.GetPosFromFixedPointPosition(outer));
                    (candidate, outer) = ((outer + target) >> 1, target);
                }
            }
            else if (distance != 1 && distance != map.Width)
            {
                outer = candidate;
                var middle = (good + candidate) >> 1;
                candidate = middle == candidate ? good : middle;
            }
            else if (!IsBlocked(cell))
            {
                (good, goodCell) = (candidate, cell);
                (candidate, outer) = ((candidate + target) >> 1, target);
            }
            else
            {
                var middle = (good + candidate) >> 1;
                if (middle == candidate)
                    return good;
                (target, outer, candidate) = (candidate, candidate, middle);
            }
        }
        return good;

        bool IsBlocked(int cell) => adjustType switch
        {
            FormationAdjustType.Placeable => !field.IsPlaceable(cell),
            FormationAdjustType.Walkable => !field.IsWalkable(cell),
            _ => false,
        };
    }

    /// <summary>Returns where a unit enters the field, and after how many frames, if it accelerates as in an assault.</summary>
    private static (VectorFixedPoint2 Position, int Frames) SimulateRun(
        VectorFixedPoint2 start, VectorFixedPoint2 totalMoveVec, int velocity, AssaultSkillLogic assault, out VectorFixedPoint2 step)
    {
        var length = totalMoveVec.Magnitude;
        var span = FixedPoint.Create(assault.UpdateTimeSpan);
        var position = start;
        var (elapsed, arrival, coveredDistance) = (FixedPoint.ZERO, FixedPoint.ZERO, FixedPoint.ZERO);
        var speed = velocity;
        step = (totalMoveVec * velocity / length) >> FixedPoint.FP;
        var (isInX, isInY) = (false, false);
        while (true)
        {
            isInX = isInX || Enters(position.x, step.x);
            isInY = isInY || Enters(position.y, step.y);
            if (isInX && isInY)
                return (position + step * (arrival - elapsed).ToInt(), arrival.ToInt());

            position += step * assault.UpdateTimeSpan;
            elapsed += span;
            coveredDistance += FixedPoint.CreateFromRaw(speed * assault.UpdateTimeSpan);
            var percentage = assault.SpeedUpRateLateMin + assault.SpeedUpRateLate * coveredDistance;
            speed = (velocity * (100 + MathUtils.Min(percentage, FixedPoint.Create(assault.SpeedUpRateLateMax)))).ToInt() / 100;
            step = ((totalMoveVec * speed) >> FixedPoint.FP) / length;
        }

        bool Enters(FixedPoint value, FixedPoint movement)
        {
            if (movement == FixedPoint.ZERO)
                return true;
            var frames = GetFramesToEdge(value, movement);
            if (frames > span)
                return false;
            arrival = MathUtils.Max(arrival, elapsed + frames);
            return true;
        }
    }

    /// <summary>Returns after how many frames a unit enters the field along one axis. Negative if it is past the edge, 0 without movement.</summary>
    private static FixedPoint GetFramesToEdge(FixedPoint start, FixedPoint movement)
    {
        if (movement == FixedPoint.ZERO)
            return FixedPoint.ZERO;
        return ((movement > FixedPoint.ZERO ? NEAR_EDGE : FAR_EDGE) - start) / movement;
    }

    /// <summary>Rows are 2 to 2.5 cells apart. The distance between two units of a row grows from 1.25 to 2.5 cells towards the rear.</summary>
    private static FormationLine CreateTriangle()
    {
        var rows = MathUtils.Sqrt(MAX_UNIT_COUNT);
        var (x, y, lines) = (new int[MAX_UNIT_COUNT], new int[MAX_UNIT_COUNT], new int[MAX_UNIT_COUNT]);
        for (var (i, row, place) = (0, 0, 0); i < MAX_UNIT_COUNT; i++)
        {
            var width = 2 * row + 1;
            var pair = (width - place) >> 1;
            var lateral = pair * FixedPoint.HalfReducedSmoothStepDifference((row << FixedPoint.FP) / rows) * 5 >> 1;
            x[i] = (place & 1) == 1 ? -lateral : lateral;
            y[i] = -(5 * row * FixedPoint.HalfReducedSmoothStepDifference((pair << 7) / rows + 128)) >> 1;
            lines[i] = row;
            if (++place == width)
                (row, place) = (row + 1, 0);
        }
        return new(x, y, lines);
    }

    /// <summary>Rotates the offsets of a formation into its walking direction.</summary>
    private readonly struct Orientation
    {
        private readonly int cos;
        private readonly int sin;

        public Orientation(VectorFixedPoint2 direction)
        {
            var angle = FixedPoint.ATan2(direction.x, direction.y);
            (cos, sin) = (FixedPoint.Cos(angle).GetRaw(), FixedPoint.Sin(angle).GetRaw());
        }

        public VectorFixedPoint2 Rotate(int depth, int lateral) =>
            new(FixedPoint.CreateFromRaw(cos * depth - sin * lateral), FixedPoint.CreateFromRaw(sin * depth + cos * lateral));

        public VectorFixedPoint2 GetTriangleOffset(int i) => Rotate(Triangle.Y[i], Triangle.X[i]) >> FixedPoint.FP;
    }
}
