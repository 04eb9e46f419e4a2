namespace Tovari;

/// <summary>Turns towards what it shoots at.</summary>
public abstract class RotatingDefenceBuilding : DefenceBuilding
{
    /// <summary>Radians from the x axis, from −π to π.</summary>
    protected FixedPoint angle;

    public FixedPoint Angle => angle;

    public virtual bool IsFixedDirection => false;

    public FixedPoint GetAngle(VectorFixedPoint2 targetPos)
    {
        var way = targetPos - GetCenterPosition();
        return FixedPoint.ATan2(way.x, way.y);
    }

    /// <summary>Away from the castle, where attackers come from.</summary>
    public FixedPoint GetAngleToCastle()
    {
        if (Field.Castle is not { } castle)
            return FixedPoint.ZERO;
        var way = Position - castle.Position;
        return FixedPoint.ATan2(way.x, way.y);
    }

    /// <summary>One frame of turning by the shorter side.</summary>
    public FixedPoint Rotate(VectorFixedPoint2 targetPos, FixedPoint angle, FixedPoint rotationSpeed)
    {
        var goal = GetAngle(targetPos);
        var way = Wrap(goal - angle);
        if (way.Abs() <= rotationSpeed)
            return goal;
        return Wrap(way < FixedPoint.ZERO ? angle - rotationSpeed : angle + rotationSpeed);
    }

    /// <summary>The barrel points at the place, give or take six degrees.</summary>
    public virtual bool IsAttackableAngle(VectorFixedPoint2 targetPos) => (angle - GetAngle(targetPos)).Abs() < FixedPoint.PI >> 5;

    private static FixedPoint Wrap(FixedPoint angle)
    {
        if (angle > FixedPoint.PI)
            angle -= FixedPoint.TWO_PI;
        return angle < -FixedPoint.PI ? angle + FixedPoint.TWO_PI : angle;
    }
}
