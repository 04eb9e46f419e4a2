namespace Tovari;

/// <summary>A defence building whose weapon can turn.</summary>
public abstract class RotatingDefenceBuilding : DefenceBuilding
{
    /// <summary>Angle to the x axis in radians, between −π and π.</summary>
    protected FixedPoint angle;

    public FixedPoint Angle => angle;

    public virtual bool IsFixedDirection => false;

    public FixedPoint GetAngle(VectorFixedPoint2 targetPos)
    {
        var offset = targetPos - GetCenterPosition();
        return FixedPoint.ATan2(offset.x, offset.y);
    }

    /// <summary>Returns the direction from the castle to this building, despite the name. Returns 0 if there is no castle.</summary>
    public FixedPoint GetAngleToCastle()
    {
        if (Field.Castle is not { } castle)
            return FixedPoint.ZERO;
        var offset = Position - castle.Position;
        return FixedPoint.ATan2(offset.x, offset.y);
    }

    /// <summary>Returns the angle after one frame of turning in the shorter direction.</summary>
    public FixedPoint Rotate(VectorFixedPoint2 targetPos, FixedPoint angle, FixedPoint rotationSpeed)
    {
        var goal = GetAngle(targetPos);
        var difference = Wrap(goal - angle);
        if (difference.Abs() <= rotationSpeed)
            return goal;
        return Wrap(difference < FixedPoint.ZERO ? angle - rotationSpeed : angle + rotationSpeed);
    }

    /// <summary>Returns whether the barrel points at the position, with a tolerance of about 6 degrees.</summary>
    public virtual bool IsAttackableAngle(VectorFixedPoint2 targetPos) => (angle - GetAngle(targetPos)).Abs() < FixedPoint.PI >> 5;

    private static FixedPoint Wrap(FixedPoint angle)
    {
        if (angle > FixedPoint.PI)
            angle -= FixedPoint.TWO_PI;
        return angle < -FixedPoint.PI ? angle + FixedPoint.TWO_PI : angle;
    }
}
