namespace Tovari;

/// <summary>Runs straight ahead.</summary>
public abstract partial class BaseStraightMoveAlgorithm(Unit unit) : BaseUnitAlgorithm(unit)
{
    /// <summary>For a unit that storms ahead with its group: where to, and for how many frames at least.</summary>
    public void SetBaseMoveDirection(VectorFixedPoint2 moveDirection, VectorFixedPoint2 targetPos, int forceMoveFrame) =>
        throw new NotImplementedException();
}
