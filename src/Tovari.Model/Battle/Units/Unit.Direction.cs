namespace Tovari;

/// <summary>
/// The direction in which a unit looks: one of eight facings, 0 along +y, 2 along +x, 4 along −y and 6 along −x. Catapults turn
/// slowly while they attack.
/// </summary>
public partial class Unit
{
    private const int TURN_FP = 5;

    /// <summary>
    /// Almost 2.5 facings, in 1/256: 2 because angles are measured from +x but facings from +y, and 0.5 to round to the nearest facing.
    /// </summary>
    private const int FACING_OFFSET = 639;

    /// <summary>
    /// Replaces <see cref="FACING_OFFSET"/> for a turn by +1 back to the previous facing, to prevent frequent changes between two facings.
    /// </summary>
    private const int ANGLE_DIRECTION_MARGIN = 599;

    private static readonly FixedPoint TURN_VECTOR_SQR_LENGTH = FixedPoint.ONE << 2 * TURN_FP;
    private static readonly int[] directionToVectorX = [0, 181, 256, 181, 0, -181, -256, -181];
    private static readonly int[] directionToVectorY = [256, 181, 0, -181, -256, -181, 0, 181];

    private readonly bool needSlowTurn;

    /// <summary>The start value is for behaviours that read the facing before <see cref="FaceFirstTarget"/> sets it.</summary>
    private int direction = 4;

    /// <summary>The facing before the last turn.</summary>
    private int prevDirection = -1;

    /// <summary>Exact direction during a slow turn, otherwise null. Its length is 32 to reduce rounding errors.</summary>
    private VectorFixedPoint2? turnVector;

    /// <summary>Returns the facing for a vector, given the current facing and the one before. Both are −2 if there are none.</summary>
    public static int CalculateDirection(FixedPoint x, FixedPoint y, int prevDir, int prevPrevDir)
    {
        var angle = -((FixedPoint.ATan2(x, y) * FixedPoint.EIGHT_OVER_PI) >> 1).GetRaw();
        var facing = (angle + FACING_OFFSET) >> FixedPoint.FP;
        if ((facing & 7) != prevPrevDir || ((facing - prevDir) & 7) != 1)
            return facing & 7;
        return ((angle + ANGLE_DIRECTION_MARGIN) >> FixedPoint.FP) & 7;
    }

    public static VectorFixedPoint2 GetVectorFromFacingDirection(int direction) =>
        new(FixedPoint.CreateFromRaw(directionToVectorX[direction]), FixedPoint.CreateFromRaw(directionToVectorY[direction]));

    public int GetDirection() => direction;

    /// <summary>Returns the direction to the unit's destination or, close to it, the direction in which the unit looks.</summary>
    public VectorFixedPoint2 GetDirectionVector() =>
        velocityVector.IsZero ? GetVectorFromFacingDirection(direction) : velocityVector.Normalized;

    /// <param name="cancelSlow">Whether to end a slow turn.</param>
    public void SetDirection(FixedPoint x, FixedPoint y, bool cancelSlow)
    {
        if (cancelSlow)
        {
            needDirectionUpdate = false;
            turnVector = null;
        }
        var facing = CalculateDirection(x, y, direction, prevDirection);
        if (facing != direction)
            (prevDirection, direction) = (direction, facing);
    }

    /// <summary>Turns one step toward the vector.</summary>
    public void SetDirectionSlowly(FixedPoint x, FixedPoint y)
    {
        var goal = new VectorFixedPoint2(x, y);
        var turn = turnVector ?? GetVectorFromFacingDirection(direction) << TURN_FP;
        var angle = AbilitySpeedValue.IsBuffed ? TovariMortar.ROTATION_SPEED_QUICKLY : TovariMortar.ROTATION_SPEED;
        var left = ReduceTurnVector(new(turn.x - angle * turn.y, turn.y + angle * turn.x));
        var right = ReduceTurnVector(new(turn.x + angle * turn.y, turn.y - angle * turn.x));
        var better = left.Dot(goal) >= right.Dot(goal) ? left : right;
        if (turn.Dot(goal) < better.Dot(goal))
            turn = goal = better;
        turnVector = turn;
        SetDirection(goal.x, goal.y, false);
    }

    /// <summary>Corrects the length, which grows with each turn, by one step of Newton's method.</summary>
    private static VectorFixedPoint2 ReduceTurnVector(VectorFixedPoint2 vector)
    {
        var surplus = vector.SqrMagnitude - TURN_VECTOR_SQR_LENGTH;
        if (surplus <= FixedPoint.ZERO)
            return vector;
        var half = (surplus + FixedPoint.SMALLEST_FRACTION) >> 1;
        if (vector.x.Abs() > vector.y.Abs())
            vector.x -= half / vector.x;
        else
            vector.y -= half / vector.y;
        return vector;
    }

    private void FaceFirstTarget()
    {
        var offset = algorithm.GetFirstTargetPosition() - position;
        if (offset.IsZero)
        {
            direction = prevDirection = 4;
            return;
        }
        // −2 stands for no previous facing.
        direction = CalculateDirection(offset.x, offset.y, -2, -2);
        // Treats a first turn by +1 like a turn back, which needs a larger change of the angle.
        prevDirection = (direction + 1) & 7;
    }
}
