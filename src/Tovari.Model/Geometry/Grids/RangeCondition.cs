namespace Tovari;

/// <summary>A minimum and a maximum distance around a position, in cells.</summary>
public class RangeCondition
{
    private const int LARGEST_LIMITED_RANGE = 30;

    public VectorFixedPoint2 Position { get; set; }
    public int RangeMin { get; set; }
    public int RangeMax { get; set; }

    /// <summary>Whether the searches of <see cref="Units"/> treat the range as unlimited.</summary>
    public bool IsGlobal => RangeMax > LARGEST_LIMITED_RANGE;

    public override string ToString() => $"[RangeCondition: Position={Position}, RangeMin={RangeMin}, RangeMax={RangeMax}]";
}
