namespace Tovari;

/// <summary>
/// A map element whose destruction counts for the destruction percentage. Walls, traps, obstacles and statues don't belong to this class.
/// </summary>
public abstract class Building : MapElement
{
    protected Building()
    {
    }

    protected Building(int level, int subId = 0) : base(level, subId)
    {
    }
}
