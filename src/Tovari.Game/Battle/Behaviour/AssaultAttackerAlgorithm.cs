namespace Tovari;

public partial class AssaultAttackerAlgorithm : Algorithm
{
    /// <summary>The cells within reach of the assault as it stands.</summary>
    public virtual LinkedList<VectorInt2> RangePositions => throw new NotImplementedException();
}
