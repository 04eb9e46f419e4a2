namespace Tovari;

public abstract partial class AssaultAttackerAlgorithm(Unit unit) : BaseUnitAlgorithm(unit)
{
    /// <summary>The run, in cells, after which the unit is stronger.</summary>
    public const int BUFF_DISTANCE = 9;

    public static readonly FixedPoint BUFF_DISTANCE_SQR = FixedPoint.Create(BUFF_DISTANCE * BUFF_DISTANCE);

    /// <summary>The cells within reach of the assault as it stands.</summary>
    public virtual LinkedList<VectorInt2> RangePositions => throw new NotImplementedException();
}
