namespace Tovari;

/// <summary>What the player constructs: units seek it, and its fall counts for the destruction percentage.</summary>
public abstract class Building : MapElement
{
    protected Building()
    {
    }

    protected Building(int level, int subId = 0) : base(level, subId)
    {
    }
}
