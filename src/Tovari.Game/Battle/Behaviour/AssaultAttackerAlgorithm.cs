namespace Tovari;

public partial class AssaultAttackerAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    /// <summary>The run, in cells, after which the unit is stronger.</summary>
    public const int BUFF_DISTANCE = 9;

    public static readonly FixedPoint BUFF_DISTANCE_SQR = FixedPoint.Create(BUFF_DISTANCE * BUFF_DISTANCE);

    public override CardFavorite FavoriteTargetType { get; } = favorite;

    /// <summary>The cells within reach of the assault as it stands.</summary>
    public virtual LinkedList<VectorInt2> RangePositions => throw new NotImplementedException();
}
